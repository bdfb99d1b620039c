#pragma once

#include "common/run/Contexte.h"
#include "timetable/reports/PeriodeNotes.h"

// The absences of teachers over a period, and then the make-up sessions: a title, an empty line, and a line for each.
struct NotesAbsences
{
    static constexpr int lignes_de_tete = 2;

    PeriodeNotes periode;
    bool deux_colonnes = false;   // each absence stands beside the session that made up for it; supervised tests are left out
    bool grouper = false;         // a common session stands once: in the notes on a teacher, and in two columns
    bool titres = false;          // "Mr", "Mme" before the names of teachers

    // A line for each group that missed its session. Without a class: those of all classes.
    QStringList Notes_Classe(const Contexte& contexte, const std::optional<QString>& classe) const;
    QStringList Notes_Enseignant(const Contexte& contexte, const QString& enseignant, const QString& titre) const;
};
