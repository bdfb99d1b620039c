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
        reduite.Poser_Enseignant(Bloc(i / 3), i % 3, choisis[size_t(i)]);
    for (int groupe = 0; groupe < 3; ++groupe)
        reduite.Poser_Bloc(groupe + (Choix_Sem == 1 ? 3 : 0), {});
    return reduite;
}
