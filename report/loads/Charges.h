#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The loads of teachers, as the main program has computed them: those of all from its table, that of one from its exported list.
namespace Rapports
{
struct ChoixCharges
{
    QString statut = {};            // "" for all
    QString grade = {};             // its code, "" for all
    bool Supplementaires = false;   // only who is owed something
};

// `Charges`, by name. Part-time teachers are listed only when they have a session in the chosen semester.
Rangees Liste_Charges(const Contexte& contexte, const Generales& generales, const ChoixCharges& choix);
// For which periods these were computed: "Semestre 1". "" for none, and where an earlier version computed some: it did not tell.
QString Periodes_Calcul(const Contexte& contexte, const Rangees& charges);
// When these were computed, for which period, and which semesters a figure of the year still lacks.
QString Note_Calcul(const Contexte& contexte, const Rangees& charges);
// Who had no grade then, as they are shown: nothing was due, done or paid.
QStringList Sans_Grade(const Contexte& contexte, const Rangees& charges);

struct ChargeIndividuelle
{
    Rangees rangees;   // `chargeu`
    QString Sous_Titre;
    QString Note_Rapport;   // the sums; without them, what to do to get them
    QString periode;        // of the exported list; "" for the whole year
};

// A file that is missing, lacks the teacher or is that of another timetable is no Erreur: the note tells it.
ChargeIndividuelle Lire_Contenu(const Contexte& contexte, const QString& enseignant);

// The note of a report that found no load, after the reason if there is one.
QString Note_Sans_Charge(const QString& raison);
}
