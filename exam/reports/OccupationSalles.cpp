#include "exam/reports/OccupationSalles.h"

#include "common/look/Couleurs.h"
#include "common/output/Entete.h"
#include "common/output/Modeles.h"
#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/Listes.h"
#include "common/sessions/Temps.h"
#include "exam/editing/Responsables.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QCollator>
#include <QRegularExpression>

#include <algorithm>

namespace Vodura
{
namespace
{
// Of the template: data/modeles/dido_occupation.modele
constexpr int premiere_ligne = 9, colonnes = 12, hauteur_logo = 40, largeur_logo = 70;
constexpr QRgb fond_seance = Couleurs::Toile;

// Lists take a run of tabs for one: an empty column would pull the next one into its place.
QString Ou_Blanc(const QString& texte)
{
    return texte.isEmpty() ? QStringLiteral(" ") : texte;
}

// Each session is a block: its heading on a band, a line around its exams, and no page ends within.
void Marquer_Seances(Classeur& classeur, const QStringList& lignes)
{
    for (int debut = 0, fin = 0; debut < lignes.size(); debut = fin + 1) {
        for (fin = debut; fin < lignes.size() && !lignes[fin].isEmpty();)
            ++fin;
        const QString tete = Cellules::Nom(QRect(1, premiere_ligne + debut, colonnes, 1));
        classeur.Colorer(tete, fond_seance);
        classeur.Fixer_Police(tete, {.couleur = Couleurs::Marine, .gras = true});
        classeur.Encadrer(Cellules::Nom(QRect(1, premiere_ligne + debut, colonnes, fin - debut)), Couleurs::Filet);
        classeur.Garder_Ensemble(premiere_ligne + debut, premiere_ligne + fin - 1);
    }
}
}

QString OccupationSalles::Mot_Seance()
{
    return Traduit("Séance S%1").left(6);
}

QString OccupationSalles::Titre(const Textes& textes) const
{
    const QString titre = Traduit("Occupation des Salles de %1").arg(Nom_Jour(textes.langue));
    return seule ? titre + ", " + Traduit("Séance S%1").arg(seule) : titre;
}

QString OccupationSalles::Qui() const
{
    QStringList qui;
    if (Chk_Sur)
        qui << Traduit("SURVEILLANTS");
    if (Chk_Res)
        qui << Traduit("RESPONSABLES");
    return qui.isEmpty() ? QString() : "  ( " + qui.join(" - ") + " )";
}

std::vector<Examen> OccupationSalles::Lire_Examens(const Base& base) const
{
    std::vector<Examen> examens;
    for (const SemaineExamen lue : semaines_examens)
        for (const Examen& examen : ChkDeuxS || lue == semaine ? Examens::Lire(base, tranche, lue) : std::vector<Examen>())
            if (examen.position.jour == jour && !examen.seine.Vide()) {
                const QStringList salles = examen.Noms(Semestre::Salle);
                for (const QString& salle : salles.isEmpty() ? QStringList{QString()} : salles)
                    examens.emplace_back(examen).Poser_Salle(0, salle);
            }
    QCollator ordre(QLocale{QLocale::French});
    ordre.setCaseSensitivity(Qt::CaseInsensitive);
    std::ranges::stable_sort(examens, ordre, [](const Examen& examen) { return examen.Salle(0); });
    return examens;
}

QString OccupationSalles::Ligne_Examen(const Contexte& contexte, const Examen& examen, int debut_seance) const
{
    const Noms& noms = contexte.noms;
    const Seine& seine = examen.seine;
    const auto nommer = [&](const QString& nom) { return noms.Traduire_Nom(nom, Noms::Enseignant); };
    QStringList enseignants;
    if (Chk_Sur)
        enseignants << seine.Texte_Enseignants(0, nommer);
    if (Chk_Sur && Chk_Res)
        enseignants[0] = Ou_Blanc(enseignants[0]);
    if (Chk_Res) {
        QStringList responsables = seine.Responsables();   // who is summoned for it
        if (responsables.isEmpty())
            responsables = Enseignants_Matiere(contexte.base, seine.Matiere(), seine.Nom_Classe(), tranche).split('\\');
        std::ranges::transform(responsables, responsables.begin(), nommer);
        enseignants << responsables.join('/');
    }

    const int debut = Minutes(seine[Seine::Debut]).value_or(debut_seance);
    const QString categorie = noms.Categorie_Classe(seine.Nom_Classe());
    const QStringList champs{
        noms.Traduire_Nom(seine.Salle(), Noms::Salle),
        Ou_Blanc(noms.Traduire_Nom(categorie, Noms::Categorie)),
        noms.Traduire_Nom(seine.Nom_Classe(), Noms::Classe),
        (debut == debut_seance ? QString() : Texte_Minutes(debut)) + ' '
            + Traduit("%1h").arg(Nombres::Montrer(Nombres::Valeur(seine[Seine::Duree]) / 60)),
        noms.Traduire_Nom(seine.Matiere(), Noms::Matiere),
    };
    return champs.join('\t') + QString(6, '\t') + enseignants.join('\t');
}

QStringList OccupationSalles::Occupation_Salles(const Contexte& contexte, const Grille& grille) const
{
    std::vector<Examen> examens = Lire_Examens(contexte.base);
    Listes::Ranger(contexte, examens, Noms::Salle, [](const Examen& examen) { return examen.Salle(0); });
    int fin = derniere;
    for (const Examen& examen : examens)
        fin = std::max(fin, examen.position.rangee);
    QStringList lignes;
    for (int rangee = seule ? seule : 1; rangee <= (seule ? seule : fin); ++rangee) {
        const int debut = grille.Rangee(rangee).debut;
        const QString heure = contexte.textes.langue == Langue::Francais ? Texte_Heure(debut) : Texte_Minutes(debut);
        lignes << QString() << Traduit("Séance S%1").arg(rangee) + '\t' + heure;
        for (const Examen& examen : examens)
            if (examen.position.rangee == rangee)
                lignes << Ligne_Examen(contexte, examen, debut);
    }
    return lignes;
}

void OccupationSalles::Ecrire_Tete(Classeur& classeur, const Contexte& contexte, const Tete& tete) const
{
    const Textes& textes = contexte.textes;
    const Etablissement& etablissement = contexte.etablissement;
    const QString seuls = Chk_Sur == Chk_Res ? QString() : Traduit(Chk_Sur ? "SURVEILLANTS" : "RESPONSABLES");
    classeur.Ecrire(
        "B1", contexte.reglages.Lire(Cles::Titre(Cles::Annee_Univ, textes.langue)) + "  " + etablissement.Annee_Universitaire());
    classeur.Ecrire("B2", Traduit("CALENDRIER DES EXAMENS") + ' ' + tete.periode + (seuls.isEmpty() ? " " : " ( " + seuls + " )"));
    classeur.Ecrire("B3", tete.semaine);
    classeur.Ecrire("A4", Entete::Lire(contexte).Etablissement);
    classeur.Ecrire("C5", Nom_Jour(textes.langue) + ' ' + tete.date.toString("dd/MM/yyyy"));
    if (textes.langue == Langue::Anglais) {   // the template has French and Arabic words
        classeur.Ecrire("A5", Traduit("Jour"));
        classeur.Ecrire(
            "A7", Classeur::Lignes{{Traduit("Salle"), Traduit("Catégorie"), Traduit("Classe"), Traduit("Durée"), Traduit("Matière")}});
        classeur.Ecrire(
            "K7", Classeur::Lignes{{Traduit("Enseignants"), Traduit("Enseignants")}, {Traduit("SURVEILLANTS"), Traduit("RESPONSABLES")}});
    }
    if (!seuls.isEmpty()) {
        classeur.Ecrire("K8", Classeur::Lignes{{seuls, QVariant()}});
        classeur.Ecrire("L7", QStringLiteral(" "));
    } else if (Chk_Res) {
        classeur.Ecrire("L8", Traduit("RESPONSABLES"));
    }
}

QString OccupationSalles::Dido_Occupation_Excel(
    const Contexte& contexte, const QStringList& lignes, const Tete& tete, const QString& dossier) const
{
    Classeur classeur = Modeles::Ouvrir("dido_occupation", contexte, Classeur::Place{.largeur = largeur_logo, .hauteur = hauteur_logo});
    Ecrire_Tete(classeur, contexte, tete);
    // A line ends between two names, not within one.
    if (const QStringList corps = lignes.mid(1).replaceInStrings(QRegularExpression("/(?=\\S)"), "/ "); !corps.isEmpty()) {
        classeur.Coller(Cellules::Nom(premiere_ligne, 1), corps);
        Marquer_Seances(classeur, corps);
    }
    const QString suffixe = Chk_Sur == Chk_Res ? "" : Chk_Sur ? "S" : "R", seance = seule ? QStringLiteral(" S%1").arg(seule) : QString();
    return Modeles::Enregistrer(classeur, contexte, dossier, Nom_Jour(Langue::Francais) + suffixe + seance);
}
}
