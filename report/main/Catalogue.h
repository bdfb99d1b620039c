#pragma once

#include "common/run/Contexte.h"

// The 28 reports: their names, who may see them, and what the chooser offers with each.
namespace Rapports
{
// The numbers are kept in Rapports2.ini: they never change.
enum class Code {
    Tous_Enseignants = 0,
    Permanents = 1,
    Vacataires = 2,
    Contractuels = 3,
    Classes = 4,
    Matieres = 5,
    Salles = 6,
    Charges = 7,
    Charges_Vacataires = 8,
    Charges_Permanents = 9,
    Charges_Contractuels = 10,
    Charge_Enseignant = 11,
    Charge_Vacataire = 12,
    Charge_Permanent = 13,
    Charge_Contractuel = 14,
    Absences_Classe = 15,
    Absences_Enseignant = 16,
    Paires_Classe = 17,
    Paires_Enseignant = 18,
    Plan_Jour = 19,
    Plan_Total = 20,
    Etudiants = 21,
    Absences_Etudiants = 22,
    Absences_Etudiant = 23,
    Bilan_Etudiants = 24,
    Notes_Classe = 25,
    Feuille_Presence = 26,
    Bilan_Enseignant = 27,
};

enum class Acces {
    Tous,
    Etendu,      // privileged users only
    Direction,   // listed for all of those, and opened only where Droits::Voit_Les_Charges
};

// What the list of a report offers.
enum class Liste { Sans_Liste, Classes, Classes_Ou_Toutes, Enseignants, Enseignants_Ou_Tous, Plans };

// The parts of the option panel. Which of the last ones show depends on what is chosen in the others.
namespace Option
{
enum : unsigned {
    Filtres_Enseignants = 1 << 0,   // which teachers, their sex, "Séances Groupées"
    Grade = 1 << 1,
    Choix_Matieres = 1 << 2,
    Type = 1 << 3,   // of session
    Noms_Seuls = 1 << 4,
    Supplementaires = 1 << 5,
    Cases_Absences = 1 << 6,
    Condense = 1 << 7,
    Dates = 1 << 8,
    Jour = 1 << 9,
    Filtres_Jour = 1 << 10,
    Etudiant = 1 << 11,
    Seuils = 1 << 12,        // of the summary of students' absences
    Tournee = 1 << 13,       // "Tous" and "Avec EMail"
    Un_Semestre = 1 << 14,   // no control: choosing the report unticks "Toute l'Année"

    Entree = 1 << 15,   // the report's list
    Categorie = 1 << 16,
    Classe = 1 << 17,
    Matiere = 1 << 18,
    Distribution = 1 << 19,
    Departement_Distribue = 1 << 20,
    Plan_Groupe = 1 << 21,
    Adresse = 1 << 22,
};
}

struct Fiche
{
    Code code;
    const char* francais;   // its name
    Acces acces;
    QString statut;   // of the teachers that it is about, "" for all
    Liste liste;
    unsigned options;

    QString Nom() const;
    bool Offre(unsigned option) const { return options & option; }
    bool Par_Enseignant() const { return liste == Liste::Enseignants || liste == Liste::Enseignants_Ou_Tous; }
    bool Est_Classeur() const { return code == Code::Notes_Classe || code == Code::Feuille_Presence; }
};

const Fiche& Fiche_De(Code code);

// The reports that are listed for who works here, in the order of the list.
std::vector<Code> Catalogue(const Contexte& contexte);

// Throws Erreur when who works here may not see this report.
void Verifier_Droit(const Contexte& contexte, Code code);
}
