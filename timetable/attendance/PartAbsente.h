#pragma once

#include "common/sessions/Seine.h"

// The part of a session that an absence or a presence is about: one half of the week cycle, some groups, some teachers.
struct PartAbsente
{
    // Three teachers for each of three groups.
    static constexpr int places = 9;
    using Enseignants = std::array<QString, places>;

    int Choix_Sem = 1;   // 1 week A, 2 week B
    int Choix_Abs = 7;   // groups: 1, 2, 4 of week A, 8, 16, 32 of week B; 7 or 56 the whole class

    bool Contient(int groupe) const { return Choix_Abs & (0b001001 << groupe); }   // 0 to 2, in either week
    int Bloc(int groupe) const { return groupe + (Choix_Sem == 1 ? 0 : Seine::premier_bloc_B); }

    // Teachers who may be concerned; those of other groups are left empty.
    Enseignants Proposer(const Seine& seance) const;

    // Only those that `choisi` tells, moved up within their groups.
    static Enseignants Choisir(const Enseignants& proposes, const std::array<bool, places>& choisi);

    // What the attendance row holds: the chosen teachers of this half, and nothing of the other half. The session itself stays as it is.
    Seine Reduire(const Seine& seance, const Enseignants& choisis) const;
};
