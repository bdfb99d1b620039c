#include "timetable/attendance/PartAbsente.h"

PartAbsente::Enseignants PartAbsente::Proposer(const Seine& seance) const
{
    Enseignants proposes;
    for (int i = 0; i < places; ++i)
        if (Contient(i / 3))
            proposes[size_t(i)] = seance.Enseignant(Bloc(i / 3), i % 3);
    return proposes;
}

PartAbsente::Enseignants PartAbsente::Choisir(const Enseignants& proposes, const std::array<bool, places>& choisi)
{
    Enseignants choisis;
    for (size_t groupe = 0; groupe < places; groupe += 3)
        for (size_t i = groupe, libre = groupe; i < groupe + 3; ++i)
            if (choisi[i] && !proposes[i].isEmpty())
                choisis[libre++] = proposes[i];
    return choisis;
}

Seine PartAbsente::Reduire(const Seine& seance, const Enseignants& choisis) const
{
    Seine reduite = seance;
    for (int i = 0; i < places; ++i)
        reduite.Poser_Enseignant(Bloc(i / 3), i % 3, choisis[size_t(i)]);
    for (int groupe = 0; groupe < 3; ++groupe)
        reduite.Poser_Bloc(groupe + (Choix_Sem == 1 ? Seine::premier_bloc_B : 0), {});
    return reduite;
}
