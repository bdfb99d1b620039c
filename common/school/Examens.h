#pragma once

#include "common/school/Calendrier.h"
#include "common/sessions/AxeTemps.h"
#include "common/sessions/Moment.h"
#include "common/sessions/Semestre.h"

struct Etablissement;

// The exams of a timetable file, and the dates of their weeks.

// The four weeks of a semester, by the number that an exam's row stores.
enum class SemaineExamen { Examen1 = 1, Examen2, Controle1, Controle2 };

inline constexpr std::array semaines_examens{
    SemaineExamen::Examen1, SemaineExamen::Examen2, SemaineExamen::Controle1, SemaineExamen::Controle2};

inline bool Est_Controle(SemaineExamen semaine)
{
    return semaine >= SemaineExamen::Controle1;
}

// The week that counts together with this one: a class sits a subject once in both.
inline SemaineExamen Autre_Semaine(SemaineExamen semaine)
{
    using enum SemaineExamen;
    return std::array{Examen2, Examen1, Controle2, Controle1}[size_t(semaine) - 1];
}

// One row of `EXAMEN`. In its Seine the first block holds subject, first room and invigilators; see also Seine::Responsable.
struct Examen
{
    static constexpr int salles = 4;

    Position position;
    Seine seine;

    const QString& Salle(int rang) const;   // 0 to 3
    void Poser_Salle(int rang, const QString& nom);
    // Its class, rooms, subject or teachers, each once. Those who watch it, or with `OpResp` those who answer for it.
    QStringList Noms(Semestre::Qui qui, bool OpResp = false) const;
    bool Nomme(Semestre::Qui qui, const QString& nom, bool OpResp = false) const;
    bool Occupe_Salle(const QString& salle) const { return Nomme(Semestre::Salle, salle); }
    Position Place_Dite() const;   // that of which its slots hold the number, as those of a row do

    bool operator==(const Examen&) const = default;
};

// First days of the four weeks.
struct DatesExamens
{
    std::array<QDate, 4> debuts;

    QDate& operator[](SemaineExamen semaine) { return debuts[size_t(semaine) - 1]; }
    QDate operator[](SemaineExamen semaine) const { return debuts[size_t(semaine) - 1]; }
};

namespace Examens
{
inline constexpr int rangees = 7;   // most sessions of a day

// In stored order.
std::vector<Examen> Lire(const Base& base, int tranche, SemaineExamen semaine);
// Of a result that holds all columns of the table.
std::vector<Examen> De_Lignes(const Lignes& lignes);

// The exam with the slots that it has when its row is read: those that follow from week and position filled, the unused ones empty.
// It keeps its type, which no column stores.
Seine Comme_Lu(const Examen& examen, SemaineExamen semaine);
// What its row stores, for these columns.
QVariantList Valeurs(const Examen& examen, int tranche, SemaineExamen semaine);
QStringList Colonnes();

// As `Dat_Exam` tells them. Without a row there: exams in the two weeks after the semester, controls in those after its fourth week.
DatesExamens Charger_Dates_Examen(const Base& base, const Calendrier::Tranche& tranche);
bool Meme_Semaine(const QDate& debut, const QDate& autre);   // weeks with these first days share a day

// Day of the grid's first column (1 Monday to 7 Sunday): that of the school's week, unless the day that its grid lacks holds exams. Those
// of an older file may stand there, and nobody is called to an exam that no grid shows.
int Premiere_Colonne(const Base& base, int tranche, SemaineExamen semaine, int premier_jour);
int Premiere_Colonne(const std::array<bool, 8>& pris, int premier_jour);   // for exams on these days
// How many sessions the days of such a week have, and the hours of its rows.
void Charger_Horaires(const Base& base, int tranche, SemaineExamen laquelle, Semaine& semaine, Grille& grille);
// What an exam does not tell itself, its row tells.
Creneau Horaire(const Examen& examen, const Grille& grille);
// … in the week that begins on `debut`.
Moment Quand(const Examen& examen, const Grille& grille, const QDate& debut);

// Several classes sit it together, with a row each: one subject, from one moment on. Both rows are marked as shared, or one cell shows
// both.
bool Ensemble(const Examen& un, const Moment& quand, const Examen& autre, const Moment& alors, bool une_case = false);
}
