#include "tools/import/Export.h"

#include "platform/Classeur.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "tools/import/Source.h"

#include <QRegularExpression>

namespace Import
{
namespace
{
QVariant Cellule(const QString& champ)
{
    // A longer row of digits is a bank account: a spreadsheet would round it.
    static const QRegularExpression nombre(R"(^-?(0|[1-9][0-9]{0,9})([.,][0-9]{1,5})?$)");
    if (champ.isEmpty())
        return {};
    return nombre.match(champ).hasMatch() ? QVariant(Nombres::Valeur(champ)) : QVariant(champ);
}
}

void Texte_Vers_Classeur(const QString& texte, const QString& classeur)
{
    Classeur::Lignes lignes;
    for (const Rangee& rangee : Decouper(Fichiers::Lire_Texte(texte), "\t", false))
        std::ranges::transform(rangee.champs, std::back_inserter(lignes.emplace_back()), Cellule);
    Classeur feuille;
    if (!lignes.empty())
        feuille.Ecrire("A1", lignes);
    feuille.Ajuster_Largeurs();
    feuille.Enregistrer(classeur);
}
}
