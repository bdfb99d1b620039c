#include "report/chooser/Panneau.h"

#include "common/school/Etablissement.h"
#include "common/sessions/Semestre.h"
#include "controls/windows/Intervalle.h"

namespace Rapports
{
namespace
{
unsigned Options_Des_Matieres(const ChoixMatieres& choix)
{
    switch (choix.lesquelles) {
    case ChoixMatieres::De_Categorie: return Option::Categorie;
    case ChoixMatieres::De_Classe: return Option::Classe;
    case ChoixMatieres::Une_Matiere: return Option::Matiere;
    case ChoixMatieres::Distribuees:
        if (!choix.selon_departement)
            return Option::Distribution | Option::Categorie;
        // A study plan is that of a category.
        return Option::Distribution | Option::Departement_Distribue | (choix.source == ChoixMatieres::Plan_Etudes ? Option::Categorie : 0u);
    default: return 0;
    }
}
}

unsigned Options_Montrees(const Demande& demande)
{
    const Fiche& fiche = Fiche_De(demande.code);
    unsigned options = fiche.options;
    if (fiche.liste != Liste::Sans_Liste)
        options |= Option::Entree;
    if (fiche.Offre(Option::Filtres_Enseignants) && demande.enseignants.lesquels == ChoixEnseignants::De_Categorie)
        options |= Option::Categorie;
    if (fiche.Offre(Option::Filtres_Enseignants) && demande.enseignants.lesquels == ChoixEnseignants::De_Classe)
        options |= Option::Classe;
    if (fiche.Offre(Option::Choix_Matieres))
        options |= Options_Des_Matieres(demande.matieres);
    if (fiche.liste == Liste::Plans && demande.semaine.lesquelles == ChoixSemaine::De_Categorie)
        options |= Option::Categorie | Option::Type | Option::Plan_Groupe;
    if (fiche.Offre(Option::Tournee) && demande.acheminement.Avec_EMail)
        options |= Option::Adresse;
    return options;
}

std::vector<Demande> Tournee(const Contexte& contexte, const Demande& demande)
{
    std::vector<Demande> demandes;
    for (const Destinataire& entree : Entrees(contexte, demande)) {
        Demande sienne = demande;
        sienne.nom = entree.Nom;
        // An address that was typed for one teacher must never get the reports of the others.
        if (Fiche_De(demande.code).Par_Enseignant() && entree.Nom != demande.nom)
            sienne.acheminement.De_La_Fiche = true;
        demandes.insert(entree.Nom == demande.nom ? demandes.begin() : demandes.end(), sienne);
    }
    return demandes;
}

Periode Dates_Periode(const Contexte& contexte, SortePeriode sorte, const Periode& avant, int tranche)
{
    const int annee = contexte.etablissement.Annee_Scolaire;
    switch (sorte) {
    case SortePeriode::Semaine: {
        const QDate premier = Debut_Semaine(avant.debut, contexte.etablissement.Premier_Jour);
        return {premier, premier.addDays(6)};
    }
    case SortePeriode::Mois: return {Debut_Mois(avant.debut), Fin_Mois(avant.debut)};
    case SortePeriode::Semestre: return Dates_Tranche(contexte, tranche).value_or(avant);
    case SortePeriode::Annee: return {QDate(annee, 9, 1), QDate(annee + 1, 7, 15)};
    case SortePeriode::Tout_Temps: return {QDate(2000, 9, 1), QDate(2999, 12, 31)};
    case SortePeriode::Ce_Jour: break;
    }
    return {avant.debut, avant.debut};
}

SortePeriode Premiere_Periode(Code code)
{
    if (code == Code::Absences_Etudiants || code == Code::Absences_Etudiant)
        return SortePeriode::Ce_Jour;
    if (code == Code::Bilan_Etudiants || code == Code::Bilan_Enseignant)   // the second knows whole semesters only
        return SortePeriode::Semestre;
    return SortePeriode::Semaine;
}

bool Meme_Genre(Code un, Code autre)
{
    // Which only some of a kind have.
    constexpr unsigned details = Option::Cases_Absences | Option::Condense | Option::Etudiant | Option::Filtres_Jour | Option::Tournee;
    const Fiche &a = Fiche_De(un), &b = Fiche_De(autre);
    return a.acces == b.acces && (a.options | details) == (b.options | details) && Premiere_Periode(un) == Premiere_Periode(autre);
}
}
