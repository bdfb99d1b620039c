#include "report/viewer/Exportation.h"

#include "platform/Classeur.h"
#include "platform/Fichiers.h"

#include <QFileInfo>
#include <QLocale>

namespace Rapports
{
namespace
{
QStringList Ligne_Entete(const GrilleRapport& grille)
{
    QStringList titres;
    for (const GrilleRapport::Colonne& colonne : grille.Colonnes())
        titres << colonne.titre;
    return titres;
}
}

void Exporter_Texte(const GrilleRapport& grille, const QString& chemin)
{
    QString texte;
    if (!grille.Bande().empty())
        texte = grille.Mise().Super + "\r\n";
    texte += Ligne_Entete(grille).join('\t') + "\t\r\n";

    const std::vector<GrilleRapport::Colonne> colonnes = grille.Colonnes();
    const QString avant = !colonnes.empty() && colonnes.front().tete ? " " : "";   // where the sign of the number would stand
    const QString apres = grille.Source().Avec_Classes ? "\r\n" : "\t\r\n";
    for (const QStringList& ligne : grille.Remplir_Grille(1, grille.Nbr_Lignes() + 1, GrilleRapport::Export))
        texte += avant + ligne.join('\t') + apres;
    Fichiers::Ecrire_Texte(chemin, texte);
}

// Written from the values, so that amounts stay numbers and "00123" or "=A1" stay texts.
void Exporter_Classeur(const GrilleRapport& grille, const QString& chemin)
{
    const QStringList titres = Ligne_Entete(grille);
    Classeur::Lignes lignes = grille.Valeurs(1, grille.Nbr_Lignes() + 1, GrilleRapport::Export);
    const std::vector<QStringList> textes = grille.Remplir_Grille(1, grille.Nbr_Lignes() + 1, GrilleRapport::Export);
    for (size_t n = 0; n < lignes.size(); ++n)
        for (qsizetype c = 0; c < titres.size(); ++c)
            if (QVariant& valeur = lignes[n][c]; valeur.typeId() == QMetaType::Bool)
                valeur = textes[n][c];
            else if (valeur.typeId() == QMetaType::Double)
                valeur = QLocale().toDouble(textes[n][c]);   // rounded as on the page
    lignes.insert(lignes.begin(), QVariant(titres).toList());

    if (const std::vector<GrilleRapport::Morceau> bande = grille.Bande(); !bande.empty()) {
        QVariantList dessus(std::max<qsizetype>(1, titres.size()));
        for (const GrilleRapport::Morceau& morceau : bande)
            dessus[std::max(0, morceau.premiere)] = morceau.texte.trimmed();
        lignes.insert(lignes.begin(), dessus);
    }
    Classeur classeur;
    if (!titres.isEmpty())
        classeur.Ecrire("A1", lignes);
    classeur.Ajuster_Largeurs();
    classeur.Enregistrer(chemin);
}

QString Chemin_Classeur(const QString& texte, const Reglages& reglages)
{
    const QString fin = reglages.Lire(Cles::Office2007) ? ".xlsx" : ".xls", sienne = QFileInfo(texte).suffix();
    const bool garde = sienne.isEmpty() || texte.endsWith(fin, Qt::CaseInsensitive);
    return (garde ? texte : texte.chopped(sienne.size() + 1)) + fin;
}
}
