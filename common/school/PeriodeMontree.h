#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"

// What a sheet is about: the teaching of a semester, or one of its exam weeks.
struct PeriodeMontree
{
    Calendrier::Tranche tranche;
    std::optional<SemaineExamen> Semn = {};   // nothing: the teaching
    QDate du = {}, au = {};                   // the whole semester, or the exam week until its last shown day
    int premier_jour = 1;                     // of the six shown ones: 1 Monday to 7 Sunday

    static PeriodeMontree Lire(const Contexte& contexte, const Calendrier::Tranche& tranche, std::optional<SemaineExamen> semaine = {});

    bool Mode_Examen() const { return Semn.has_value(); }
    // When a stored session is held. One of an older file tells no hours: it begins at 08:00 in the first row, at 09:00 in the second …
    static Creneau Horaire(const Seine& seine, const Position& position);
};

// The exams of the week that was asked for last, read again only when somebody has changed them.
class ExamensLus
{
public:
    const std::vector<Examen>& De(const Base& base, const PeriodeMontree& periode);

private:
    std::pair<int, std::optional<SemaineExamen>> semaine;
    Fraiche<std::vector<Examen>> examens;
};
