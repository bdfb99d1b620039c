#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The four lists of teachers.
namespace Rapports
{
struct ChoixEnseignants
{
    enum Lesquels { Tous, Actifs, De_Categorie, De_Classe, De_Matiere };

    QString statut = {};   // "" for all
    Lesquels lesquels = Tous;
    QString nom = {};                    // of the category, the class or the subject; no class stands for all classes
    QString grade = {};                  // its code, "" for all
    std::optional<bool> masculin = {};   // with "Sexe"
    bool Seances_Groupees = true;        // the sessions of a subject in one class and of one type count once

    // The rows have the columns `Classe` and `Type`, and a teacher may have several.
    bool Avec_Classes() const { return lesquels == De_Matiere || (lesquels > Actifs && !statut.isEmpty()); }
};

// `Enseignant` by name; with Avec_Classes followed by the columns of `maens2`.
Rangees Liste_Enseignants(const Contexte& contexte, const Generales& generales, const ChoixEnseignants& choix);

// The folded names of the teachers who have a session in a semester, or for 0 in any.
QSet<QString> Construire_Xmatable(const Contexte& contexte, int tranche);
}
