#pragma once

#include "common/sessions/AxeTemps.h"
#include "common/sessions/Semaine.h"
#include "platform/Base.h"

// The hours of a session row as they are typed: "08h30".
struct Horaire
{
    QString debut, fin;
    bool operator==(const Horaire&) const = default;
};

// The six sets of hours, for who edits them: they are stored under "Lundi" to "Samedi".
namespace Seances
{
// A row that is not stored keeps what `horaires` held.
void Lire_Horaires(const Base& base, int jour, std::vector<Horaire>& horaires);
void Enregistrer_Horaires(Base& base, int jour, const std::vector<Horaire>& horaires);

// The set of a semester: its own up to the sixth, then the first.
int Horaire_Du_Semestre(int tranche);

QString Heure_Ecrite(const QString& tapee);   // "8:30" becomes "08h30"; what is no time stays as it is
}

// The hours of the week grid, as the parameters of the institution tell them.
namespace Horaires
{
// Exam and control weeks have rows of their own. A file that does not tell them yet has those of the ordinary weeks.
enum Semaines { Ordinaires, Examens, Controles };

// Day of the grid's first column (1 Monday to 7 Sunday), from the first day of the institution's week.
int Premiere_Colonne(int premier_jour);
// The day that the grid lacks.
int Jour_Absent(int premier_jour);

// How many sessions each shown day has. Days and columns of the record are matched by name; Sunday, which has none, takes
// that of the day that is not shown.
void Charger_Grille(const Base& base, Semaine& semaine, Semaines semaines = Ordinaires);

// The rows of the time axis, with the hours of a semester, whichever day begins the week. What its set lacks comes from the first; rows
// without hours follow one another.
void Charger_Horaires(
    const Base& base, const Semaine& semaine, int horaire, const QString& debut_apres_midi, Grille& grille, Semaines semaines = Ordinaires);
}
