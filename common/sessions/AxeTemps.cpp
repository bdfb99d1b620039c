#include "common/sessions/AxeTemps.h"

#include "platform/Nombres.h"

#include <cmath>

Creneau Grille::Rangee(int rangee) const
{
    if (size_t(rangee) <= lignes.size())
        return lignes[size_t(rangee) - 1];
    const int apres = rangee - int(lignes.size()) - 1;
    return {(lignes.empty() ? 480 : lignes.back().fin()) + apres * Duree_Seance, Duree_Seance};
}

int Grille::Position_Heure(int minutes) const
{
    const int ecart = lignes.empty() ? 0 : minutes - lignes[0].debut;
    const double seance = Mode_Horizontal ? Largeur_Seance_H : Largeur_Seance;
    double pause = 0;
    if (Espace_Fixe && Ligne_Apres_Midi > 0 && size_t(Ligne_Apres_Midi) < lignes.size()) {
        const int reprise = lignes[size_t(Ligne_Apres_Midi)].debut;
        const int arret = lignes[size_t(Ligne_Apres_Midi) - 1].fin();
        if (minutes >= reprise)
            pause = seance * (reprise - arret - 15) / 90;
    }
    for (size_t r = 1; Sans_Pauses && r < lignes.size() && lignes[r].debut <= minutes; ++r)
        pause += seance * (lignes[r].debut - lignes[r - 1].fin() - (int(r) == Ligne_Apres_Midi ? 15 : 0)) / 90;
    if (!Mode_Horizontal)
        return Nombres::Arrondir(1350 + seance * ecart / 90 - pause);
    const double x = 799 + std::floor(seance * ecart / 90);
    return Nombres::Arrondir(Mode_Arabe ? 20220 - x + pause : x - pause);
}

int Grille::Duree_Montree(int duree) const
{
    return Espace_Fixe && Duree_Seance > 0 && duree > Duree_Seance ? duree / Duree_Seance * Duree_Seance : duree;
}

int Grille::Etendue(int duree) const
{
    const int minutes = Duree_Montree(duree);
    return Mode_Horizontal ? minutes * Largeur_Seance_H / 90 + 15 : minutes * Largeur_Seance / 90 + (Sans_Pauses ? 0 : 20);
}
