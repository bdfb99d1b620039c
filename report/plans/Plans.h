#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The sessions of a day or of the week, as rows of `planjour`: one for each group and week of a session.
namespace Rapports
{
struct ChoixJour
{
    QDate jour = {};
    std::optional<int> zone = {};   // of the rooms
    bool Masquer_Sans_Enseignant = false, Masquer_Classes = false;
    bool Par_Salle = false;   // ordered by hours, then by room
};

// The sessions of that day of the week whose place no make-up session has taken, then the make-up sessions of that date.
Rangees Plan_Du_Jour(const Contexte& contexte, const Generales& generales, const ChoixJour& choix);

struct ChoixSemaine
{
    // In the order of the chooser's list, where the classes follow.
    enum Lesquelles { Par_Classe, Par_Enseignant, De_Categorie, De_Classe };

    Lesquelles lesquelles = Par_Classe;
    QString nom = {};       // of the category or the class
    int type = 0;           // of a category only: the type of session, 0 for all …
    QString matiere = {};   // … and the subject, "" for all
    bool Afficher_Enseignant = true;
    QDate rattrapages = {};   // a day whose make-up sessions are added
};

Rangees Plan_Total(const Contexte& contexte, const Generales& generales, const ChoixSemaine& choix);
}
