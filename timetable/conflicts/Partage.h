#pragma once

#include "common/sessions/Seine.h"

// What the rows of several classes at one place have in common. No column links them: their contents do.
namespace Partage
{
enum Semaines { Aucune = 0, Semaine_A = 1, Semaine_B = 2, Toutes = 3 };

// The blocks of a session that hold a subject.
std::vector<Seine::Bloc> Parties(const Seine& seine);

// In which weeks a session holds this subject in this room.
Semaines Semaines_De(const Seine& seine, const Seine::Bloc& partie);

// The same subjects in the same rooms, block by block: one entry stands for both.
bool Pareilles(const Seine& a, const Seine& b);

// The same first subject in the same room; or two common sessions that meet in one room for one of their parts.
bool Ensemble(const Seine& a, const Seine& b);
}
