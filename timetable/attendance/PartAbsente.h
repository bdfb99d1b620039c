#pragma once

// The part of a session that an absence or a make-up session is about: one half of the week cycle, some groups.
struct PartAbsente
{
    int Choix_Sem = 1;   // 1 week A, 2 week B
    int Choix_Abs = 7;   // blocks of a session, a bit each: 1, 2, 4 groups of week A, 8, 16, 32 of week B; 7 or 56 the whole class
};
