#include "timetable/window/ActesSeances.h"

#include "controls/Messages.h"
#include "timetable/grid/GrilleSemaine.h"
#include "timetable/window/Emploi2.h"

ActesSeances::ActesSeances(Emploi2& fenetre, GrilleSemaine& grille, Conflits& conflits) : QObject(&grille), fenetre(fenetre), grille(grille), conflits(conflits)
{
    Relier(&grille, &GrilleSemaine::Duree_Pressee, &fenetre, [this](Position place, bool memes_debuts) { Indiquer_Placements(place, memes_debuts); });
    Relier(&grille, &GrilleSemaine::Duree_Relachee, &fenetre, [this] { this->grille.Marquer(this->fenetre.Montre().semaine.icones); });
}

void ActesSeances::Indiquer_Placements(const Position& place, bool memes_debuts)
{
    const EmploiMontre& emploi = fenetre.Montre();
    grille.Marquer(conflits.Ouvrir(emploi.vue, emploi.semaine).Indiquer_Placements(emploi.semaine, place, memes_debuts));
}

bool ActesSeances::Valider()
{
    if (fenetre.Montre().vue.genre == Vue::Enseignant)
        Messages::Dire(&fenetre, "La Modification n'est possible que sur les Classes");
    Annuler();
    return true;
}

void ActesSeances::Annuler()
{
    fenetre.funLock();
    fenetre.Raf_Memoire();
}
