#include "exam/printing/PageExamens.h"

#include "platform/Fichiers.h"
#include "platform/Traduction.h"

namespace Vodura
{
namespace
{
// Of subject, teachers and room. The cell darkens one that could not be read on its ground.
constexpr QRgb couleurs_lignes[] = {qRgb(255, 0, 0), qRgb(0, 255, 0), qRgb(0, 0, 255)};

TextesPage Lire_Textes(const Contexte& contexte, const ExamensMontres& emploi, const Titres& titres, const TourExamens& tour)
{
    const Textes& textes = contexte.textes;
    const Vue& vue = emploi.vue;
    const Entete entete = Entete::Lire(contexte);
    const Libelles libelles(contexte);
    const QString departement = vue.genre == Vue::Salle
        ? QString()
        : libelles.Obtenir_Departement(vue.nom.trimmed(), vue.genre == Vue::Classe ? "Classe" : "Enseignant");
    const auto nommer = [&](const QString& nom) { return Traduit("Département:") + ' ' + nom; };
    const auto dater = [&](const QString& phrase, const QDate& date) {
        return Traduit(phrase) + ' ' + Date_Imprimee(date, textes.langue) + date.toString(" yyyy");
    };

    TextesPage page;
    page.langue = textes.langue;
    page.institution = {entete.Universite, entete.Etablissement};
    if (!departement.isEmpty())
        page.institution << nommer(departement);
    page.logo = entete.logo;
    page.annee = entete.Annee;
    page.periode = Noms_Semaines().value(vue.Semn - 1);
    page.imprime_le = Date_Impression(tour.maintenant, textes.langue);
    if (const QDate debut = emploi.dates[emploi.Semn()]; debut.isValid())
        page.validite = {dater("valable du :", debut), dater("au :", std::ranges::max(emploi.semaine.dates))};
    if (tour.departement)
        page.departement = nommer(vue.genre == Vue::Classe ? departement : libelles.Nom_Departement(*tour.departement));
    page.annonce = titres.Annonce;
    page.titre = tour.titre.isEmpty() ? titres.Titre : tour.titre;
    page.detail = titres.Detail;
    page.message = tour.message.trimmed();
    page.notice = entete.Etablissement + " · " + titres.Titre;
    page.legende << Legende_Examens(vue);
    if (vue.genre == Vue::Enseignant) {
        page.signatures = Signatures_Enseignant(contexte);
        page.signatures.removeAt(2);   // the Secretary General signs weekly timetables only
    }
    return page;
}

MiseEnPage Mettre_En_Page(const ExamensMontres& emploi, const Affichage& affichage)
{
    MiseEnPage mise;
    mise.seances = emploi.Seances(affichage);
    mise.seances.Type = mise.seances.Teinte = false;
    mise.seances.Taille_Fonte = Affichage().Taille_Fonte;   // the small ones are for a small screen
    std::ranges::copy(couleurs_lignes, &mise.seances.style.Couleurs_Lab[StyleSeance::Papier]);
    if (const QString fond = Fichiers::Trouver("Plavorinde.bmp"); !fond.isEmpty())   // a school's own ground for the printed exams
        mise.papier.fond_seance.load(fond);
    mise.Grille = affichage.Grille_Visible;
    mise.Zoom = affichage.Zoom;
    mise.Marques = affichage.Montrer_Refus;
    return mise;
}

// Subjects stand under their long labels, but for a cell that joins several.
Semaine Avec_Libelles(const Contexte& contexte, Semaine semaine)
{
    const Libelles libelles(contexte);
    for (auto& jour : semaine.cellules)
        for (Cellule& cellule : jour) {
            const QString& matiere = cellule.seine.Matiere();
            if (cellule.Vide() || cellule.Matiere != contexte.noms.Traduire_Nom(matiere, Noms::Matiere))
                continue;
            if (const QString libelle = libelles.Libelle_Long_Matiere(matiere, cellule.seine.Nom_Classe()); !libelle.isEmpty())
                cellule.Matiere = libelle;
        }
    return semaine;
}
}

Page Imprimer_Examens(const Contexte& contexte, const ExamensMontres& emploi, const Affichage& affichage, const TourExamens& tour)
{
    Grille grille = emploi.grille;
    grille.Espace_Fixe = affichage.Espace_Fixe;
    grille.Duree_Seance = 0;   // exams have no standard length: stacked rows keep their own
    return Imprimer_Emploi(Lire_Textes(contexte, emploi, emploi.Lire_Titres(affichage), tour), grille,
        Avec_Libelles(contexte, emploi.semaine), Mettre_En_Page(emploi, affichage), nullptr);
}
}
