#include "timetable/attendance/PartAbsente.h"

PartAbsente::Enseignants PartAbsente::Proposer(const Seine& seance) const
{
    Enseignants proposes;
    for (int i = 0; i < 9; ++i)
        if (Contient(i / 3))
            proposes[size_t(i)] = seance.Enseignant(Bloc(i / 3), i % 3);
    return proposes;
}

PartAbsente::Enseignants PartAbsente::Choisir(const Enseignants& proposes, const std::array<bool, 9>& choisi)
{
    Enseignants choisis;
    for (size_t groupe = 0; groupe < 9; groupe += 3)
        for (size_t i = groupe, libre = groupe; i < groupe + 3; ++i)
            if (choisi[i] && !proposes[i].isEmpty())
                choisis[libre++] = proposes[i];
    return choisis;
}

Seine PartAbsente::Reduire(const Seine& seance, const Enseignants& choisis) const
{
    Seine reduite = seance;
    for (int i = 0; i < 9; ++i)
        reduite.Set_Seine(5 * Bloc(i / 3) + 3 + i % 3, choisis[size_t(i)]);
    const int autre = Choix_Sem == 1 ? 16 : 1;
    for (int i = autre; i < autre + 15; ++i)
        reduite.Set_Seine(i, {});
    return reduite;
}
