#include "tools/import/Export.h"

#include "controls/forms/Collage.h"
#include "platform/Classeur.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"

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
    for (const QStringList& champs : Collage::Lire(Fichiers::Lire_Texte(texte)))
        std::ranges::transform(champs, std::back_inserter(lignes.emplace_back()), Cellule);
    Classeur feuille;
    feuille.Ecrire("A1", lignes);
    feuille.Ajuster_Largeurs();
    feuille.Enregistrer(classeur);
}
}
