#pragma once

#include "common/sessions/Seine.h"
#include "common/sessions/Vue.h"

// What the rows of several classes at one place have in common, part by part. No column links them: their contents do.
namespace Partage
{
enum Semaines { Aucune = 0, Semaine_A = 1, Semaine_B = 2, Toutes = 3 };

// The blocks of a session that hold a subject.
std::vector<Seine::Bloc> Parties(const Seine& seine);

bool Sans_Enseignant(const Seine::Bloc& partie);
bool Meme_Enseignant(const Seine::Bloc& a, const Seine::Bloc& b);   // one at least gives both

// The same subject in the same room; until they have rooms, teachers tell two sections apart. `communes`: of two common sessions one may
// not have got its room yet.
bool Meme_Cours(const Seine::Bloc& a, const Seine::Bloc& b, bool communes = false);

// Whether a block is of what is shown: a teacher and a room have their own.
bool Est_Montre(const Vue& vue, const Seine& seine, int bloc);

// In which weeks a session holds this subject in this room.
Semaines Semaines_De(const Seine& seine, const Seine::Bloc& partie);

// All their parts are the same: one entry stands for both.
bool Pareilles(const Seine& a, const Seine& b);
}
