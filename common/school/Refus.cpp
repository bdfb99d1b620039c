#include "common/school/Refus.h"

void Refus::Marquer(Semaine& semaine, const Masques& masques, Icone marque)
{
    for (const Position& position : semaine.Places())
        if (masques.Contient(position))
            semaine.Marque(position) = marque;
}

bool Refus::Basculer(Semaine& semaine, const Position& position, Icone mode)
{
    Icone& icone = semaine.Marque(position);
    if (icone == Icone::Journee_Ped || !semaine.Lue)
        return false;
    icone = icone == Icone::Aucune ? mode : Icone::Aucune;
    return true;
}

bool Refus::Basculer_Tout(Semaine& semaine, Icone mode)
{
    bool change = false;
    for (const Position& position : semaine.Places())
        change |= Basculer(semaine, position, mode);
    return change;
}

void Refus::Basculer_Refus_Fixes(Semaine& semaine)
{
    for (int jour = 1; jour <= 6; ++jour)
        for (int rangee = jour <= 4 ? 5 : 6; rangee <= (jour <= 4 ? 6 : 10); ++rangee)
            if (semaine.Contient({jour, rangee}))
                Basculer(semaine, {jour, rangee}, Icone::Refus);
}

Masques Refus::Relever(const Semaine& semaine, const Masques& stockes)
{
    Masques masques;
    for (int jour = 1; jour <= Masques::dimanche; ++jour)
        if (!semaine.Contient({jour, 1}))
            masques.jours[size_t(jour)] = stockes.jours[size_t(jour)];
    for (const Position& position : semaine.Places()) {
        const Icone icone = semaine.Marque(position);
        const Icone lue = semaine.icones_lues[size_t(semaine.Colonne(position.jour))][size_t(position.rangee - 1)];
        const bool intacte = icone == lue || icone == Icone::Journee_Ped;
        masques.Mettre(position, intacte ? stockes.Contient(position) : icone != Icone::Aucune);
    }
    return masques;
}

void Refus::Sauver_Refus(Base& base, const Vue& vue, const Semaine& semaine, Icone mode)
{
    if (vue.genre != Vue::Enseignant || vue.Mode_Rattrapage || !semaine.Lue)
        return;
    Masques::Changer(base, mode == Icone::Souhait ? "Souhaits" : "Refus", vue.nom, vue.tranche, semaine.Jour(Semaine::jours),
        [&](const Masques& stockes) { return Relever(semaine, stockes); });
}
