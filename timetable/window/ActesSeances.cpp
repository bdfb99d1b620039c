#include "timetable/window/ActesSeances.h"

#include "controls/EtudiantDialog.h"
#include "controls/Messages.h"
#include "controls/RetardDialog.h"
#include "timetable/grid/GrilleSemaine.h"
#include "timetable/window/Emploi2.h"

namespace
{
QStringList Enseignants(const Seine& seine)
{
    QStringList noms;
    for (int bloc = 0; bloc < 6; ++bloc)
        for (int rang = 0; rang < 3; ++rang)
            noms << seine.Enseignant(bloc, rang);
    noms.removeAll("");
    noms.removeDuplicates();
    return noms;
}
}

ActesSeances::ActesSeances(Contexte& contexte, Emploi2& fenetre, GrilleSemaine& grille, Conflits& conflits)
    : QObject(&grille), contexte(contexte), fenetre(fenetre), grille(grille), conflits(conflits)
{
    Relier(&grille, &GrilleSemaine::Duree_Pressee, &fenetre, [this](Position place, bool memes_debuts) { Indiquer_Placements(place, memes_debuts); });
    Relier(&grille, &GrilleSemaine::Demandee, &fenetre, [this](Position place, Seance::Demande demande) { Repondre(place, demande); });
    Relier(&grille, &GrilleSemaine::Duree_Relachee, &fenetre, [this] { this->grille.Marquer(this->fenetre.Montre().semaine.icones); });
}

void ActesSeances::Indiquer_Placements(const Position& place, bool memes_debuts)
{
    const EmploiMontre& emploi = fenetre.Montre();
    grille.Marquer(conflits.Ouvrir(emploi.vue, emploi.semaine).Indiquer_Placements(emploi.semaine, place, memes_debuts));
}

void ActesSeances::Repondre(const Position& place, Seance::Demande demande)
{
    const EmploiMontre& emploi = fenetre.Montre();
    const Cellule& cellule = emploi.semaine[place];
    const SeancePointee seance{cellule.seine.Nom_Classe(), cellule.Matiere, place, emploi.semaine.dates[size_t(emploi.semaine.Colonne(place.jour))],
        cellule.Horaire(), emploi.vue.tranche};
    if (demande == Seance::Absence_Etudiants)
        EtudiantDialog::Ouvrir(contexte, seance, &fenetre);
    if (demande == Seance::Retard)
        RetardDialog::Ouvrir(contexte, seance, Enseignants(cellule.seine), &fenetre);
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
