#include "report/viewer/Exportation.h"

#include "platform/Classeur.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

namespace Rapports
{
namespace
{
constexpr int lignes_par_paquet = 500;

QStringList Ligne_Entete(const GrilleRapport& grille)
{
    QStringList titres;
    for (const GrilleRapport::Colonne& colonne : grille.Colonnes())
        titres << colonne.titre;
    return titres;
}

// The band, each piece over its first column, and the headings.
Classeur::Lignes Entetes_Classeur(const GrilleRapport& grille)
{
    const QVariantList titres = QVariant(Ligne_Entete(grille)).toList();
    const std::vector<GrilleRapport::Morceau> bande = grille.Bande();
    if (bande.empty())
        return {titres};
    QVariantList dessus(std::max<qsizetype>(1, titres.size()));
    for (const GrilleRapport::Morceau& morceau : bande)
        dessus[std::max(0, morceau.premiere)] = morceau.texte.trimmed();
    return {dessus, titres};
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
bool Exporter_Classeur(const GrilleRapport& grille, const QString& chemin, const Suivi& suivi)
{
    // The steps: the office starts, it gets the rows by packets, it saves.
    const int nombre = grille.Nbr_Lignes(), etapes = (nombre + lignes_par_paquet - 1) / lignes_par_paquet + 2;
    int etape = 0;
    const auto avancer = [&](const QString& texte) { return !suivi || suivi(++etape, etapes, texte); };
    if (!avancer(Traduit("Ouverture du classeur")))
        return false;
    Classeur classeur;
    const Classeur::Lignes entetes = Entetes_Classeur(grille);
    classeur.Ecrire("A1", entetes);

    const std::vector<GrilleRapport::Colonne> colonnes = grille.Colonnes();
    const Classeur::Lignes lignes = grille.Valeurs(1, nombre + 1, GrilleRapport::Export);
    for (int faites = 0; faites < nombre; faites += lignes_par_paquet) {
        if (!avancer(Traduit("Lignes exportées : %1 sur %2").arg(faites).arg(nombre)))
            return false;
        Classeur::Lignes paquet(lignes.begin() + faites, lignes.begin() + std::min(nombre, faites + lignes_par_paquet));
        for (QVariantList& ligne : paquet)
            for (size_t c = 0; c < colonnes.size(); ++c)
                if (QVariant& valeur = ligne[qsizetype(c)]; valeur.typeId() == QMetaType::Bool)
                    valeur = grille.Texte(colonnes[c], valeur);
                else if (valeur.typeId() == QMetaType::Double)
                    valeur = Nombres::Valeur(grille.Texte(colonnes[c], valeur));   // rounded as on the page
        classeur.Ecrire('A' + QString::number(std::ssize(entetes) + faites + 1), paquet);
    }

    const Rapport& rapport = grille.Source();
    const QStringList titre{rapport.Titre, rapport.Sous_Titre, rapport.Texte_Periode, rapport.Calcul};
    const QString fin_entetes = Cellules::Nom(int(entetes.size()), int(colonnes.size()));
    classeur.Presenter_Liste((grille.Etablissement() + '\n' + titre.join("  ").simplified()).trimmed(), fin_entetes, grille.Arabe());
    Classeur::Lignes note;   // after the widths are set: its lines run over the columns beside, and paper ends with the last one
    for (const QString& ligne : grille.Note().split('\n', Qt::SkipEmptyParts)) {
        const QString liee = ligne.simplified().replace(" : ", "\u00a0:\u00a0");   // a figure alone would begin at the other side in Arabic
        for (QString& partie : classeur.Lignes_Dans("A1:" + fin_entetes, liee))
            note.push_back({partie.replace(QChar::Nbsp, ' ')});
    }
    if (!note.empty())
        classeur.Ecrire('A' + QString::number(std::ssize(entetes) + nombre + 2), note);
    if (!avancer(Traduit("Enregistrement du classeur")))
        return false;
    classeur.Enregistrer(chemin);
    return true;
}
}
