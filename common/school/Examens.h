#pragma once

#include "common/school/Calendrier.h"

// The exams of a timetable file, and the dates of their weeks. The exam program makes these tables: a file without them has no exams.

// The four weeks of a semester, by the number that an exam's row stores.
enum class SemaineExamen { Examen1 = 1, Examen2, Controle1, Controle2 };

inline bool Est_Controle(SemaineExamen semaine)
{
    return semaine >= SemaineExamen::Controle1;
}

// One row of `EXAMEN`. In its Seine the first block holds subject, first room and invigilators; see also Seine::Responsable.
struct Examen
{
    static constexpr int salles = 4;

    Position position;
    Seine seine;

    const QString& Salle(int rang) const;   // 0 to 3
    bool Surveille_Par(const QString& enseignant) const;
    bool A_Pour_Responsable(const QString& enseignant) const;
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
// In stored order.
std::vector<Examen> Lire(const Base& base, int tranche, SemaineExamen semaine);

// As `Dat_Exam` tells them. Without a row there: exams in the two weeks after the semester, controls after its fourth week.
DatesExamens Charger_Dates_Examen(const Base& base, const Calendrier::Tranche& tranche);
}
