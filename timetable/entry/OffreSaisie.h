#pragma once

#include "common/school/ChargeEnseignant.h"
#include "common/school/Listes.h"
#include "common/sessions/AxeTemps.h"
#include "timetable/conflicts/Conflits.h"
#include "timetable/entry/CriteresSaisie.h"
#include "timetable/entry/Saisie.h"

#include <QSet>

// For which cell the entry dialog is opened, and what the timetable window's panel says at that moment.
struct DemandeSaisie
{
    Vue vue = {};
    std::optional<Position> position = {};   // nothing: the floating cell
    std::optional<int> bloc = {};            // of the part that was clicked
    Grille grille = {};
    bool Nouveau_Rattrapage = false;   // a session that becomes a make-up session where it stands
    QString Categorie_Courante = {};   // of the class shown last: subjects of its study plan
    Listes::Filtre filtre = {};        // its department
};

// What the lists of the entry dialog offer, in the order of the alphabet.
struct Offre
{
    QStringList matieres, enseignants, salles;
    QSet<QString> enseignants_pris = {}, salles_prises = {};   // folded: who isn't free then
};

// Classes that can share a session.
struct ClassesCommunes
{
    QStringList partagent;   // hold it already
    QStringList libres;      // hold nothing at that place, nor at that time, or have left it
};

// What the criteria can be chosen from, as it is stored and shown; other texts can be typed.
struct CriteresOfferts
{
    std::vector<Listes::Nom> departements, grades, statuts, categories, periodes, capacites, natures_salles, zones;
    std::vector<Listes::Nom> paniers = {};   // none is listed
};

// Everything that the entry dialog looks up. The timetable window keeps one, so that the tables are read once.
class OffreSaisie
{
public:
    OffreSaisie(Contexte& contexte, Conflits& conflits)
        : choix(CriteresSaisie::Lire(contexte.reglages)), contexte(contexte), conflits(conflits)
    {
    }

    CriteresSaisie choix;

    // Subjects, teachers and rooms that fit the criteria and are free at the time of the cell, or at `horaire` once the dialog has
    // changed it: every week (0), or in week A (1) or B (2). `selon_dido`: the subject criteria choose from the study plan.
    Offre Chercher(
        const DemandeSaisie& demande, const Semaine& semaine, int alternance, bool selon_dido, const std::optional<Creneau>& horaire = {});

    // Teachers that the study plan names for a subject, then those who declare it as theirs.
    QStringList Specialistes(const DemandeSaisie& demande, const QString& matiere);

    ClassesCommunes Chercher_Communes(const DemandeSaisie& demande, const Semaine& semaine, const Saisie& saisie);

    CriteresOfferts Criteres();
    ChargeEnseignant Charge();
    const TablesSaisie& Tables() { return *conflits.Tables(); }   // until they are asked for again
    const TypesSeance& Types();
    Conflits& Verifications() { return conflits; }

private:
    QStringList Matieres(const TablesSaisie& tables, const DemandeSaisie& demande, bool selon_dido);

    Contexte& contexte;
    Conflits& conflits;
    Fraiche<TypesSeance> types;
};
