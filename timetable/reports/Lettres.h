#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/Semestre.h"

// The lines that go to the letter program.
namespace Lettres
{
// A report goes page by page: the lines of the next letter, and the list that is left, its head included.
struct Extrait
{
    QStringList page, reste;
};

// Of the notes: absences and make-up sessions together.
Extrait Extraire_Page_Rapport(const QStringList& notes, int lignes_par_page);
// Of a summary whose days have `rangees` rows. The Arabic templates take the six figures from right to left; they and those of
// the presences name the rows themselves.
Extrait Extraire_Page_Bilan(const QStringList& bilan, int rangees, bool presences, bool arabe);

// The sessions of the types from 8 on, of all classes of a category.
QStringList Cours_Optionnels(const Contexte& contexte, const Semestre& semestre, const QString& categorie);
}
