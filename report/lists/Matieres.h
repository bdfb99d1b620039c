#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The lists of subjects: those of their table, those that the timetable teaches, and how it spreads them over classes and days.
namespace Rapports
{
struct ChoixMatieres
{
    // In the order of the chooser's list, where the teachers follow.
    enum Lesquelles {
        Toutes,
        Enseignees,
        Non_Enseignees,
        Affectees,
        Non_Affectees,
        De_Categorie,
        De_Classe,
        Distribuees,
        Une_Matiere,
        D_Enseignant
    };
    enum Source { Emplois, Plan_Etudes, Table_Matieres };

    Lesquelles lesquelles = Toutes;
    QString nom = {};          // of the category, the class, the subject or the teacher; no class stands for all classes
    int type = 0;              // of session, 0 for all
    bool Noms_Seuls = false;   // "Nom Matière Uniquement"

    // Of the distribution only.
    int type_distribue = 1;
    std::optional<QString> selon_departement = {};   // nothing: by the category `nom`
    Source source = Emplois;

    // The rows are those of `Une_Colonne`. Subjects that are not taught have nothing but their names.
    bool Une_Colonne() const { return lesquelles == Non_Enseignees || (Noms_Seuls && lesquelles <= Non_Affectees); }
    // The rows are those of `mamat` or `mamat2`, with the columns `Classe` and `Type`.
    bool Avec_Classes() const { return lesquelles != Toutes && lesquelles != Une_Matiere && !Une_Colonne(); }
};

// Toutes: `Matière`, unless it is `Une_Colonne`; Une_Matiere: `unemat`; else as the choice tells.
Rangees Liste_Matieres(const Contexte& contexte, const Generales& generales, const ChoixMatieres& choix);
}
