#pragma once

#include "common/sessions/Vue.h"
#include "exam/editing/Brouillon.h"

// Who and what is taken by an exam. Unsaved edits count as stored.
namespace Vodura
{
// He supervises an exam of this week there, of whichever class.
bool Enseignant_Occupe(const Brouillon& semaine, const QString& enseignant, const Position& position);

// Why an exam cannot be dropped at its position: a line on a supervisor, then one on a room or the class; either may be empty.
// The file is asked anew, for all four weeks of the semester. Who or what the view shows is not checked against itself.
std::optional<QString> Verifier_Deplacement(const Contexte& contexte, const Brouillon& semaine, const Vue& vue, const Examen& examen);

QString Classe_Occupee(const Textes& textes, const QString& classe);
}
