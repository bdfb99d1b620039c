#include "timetable/proposals/Regles.h"

#include <algorithm>
#include <span>

namespace
{
constexpr int minutes_par_jour = 6 * 60;   // of one subject, for one teacher
constexpr int minutes_de_pause = 60;       // at least, from one half-day to the next
constexpr int midi = 12 * 60, fin_de_midi = 14 * 60;
constexpr int minutes_en_trop = 30;   // less is a plan that rounds its lengths
constexpr int vendredi = 5, samedi = 6;

bool Fin_De_Semaine(const Position& position)
{
    return position.jour == vendredi || position.jour == samedi;
}

bool Precede_Une_Pause(const Creneau& rangee, const Creneau& suivante)
{
    return suivante.debut - rangee.fin() >= minutes_de_pause;
}

std::span<const Cellule> Journee(const Semaine& semaine, int jour)
{
    const size_t colonne = size_t(semaine.Colonne(jour));
    return std::span(semaine.cellules[colonne]).first(size_t(semaine.Nb_Seances[colonne]));
}
}

bool Regles::Creneau_Interdit(const Position& position, const LigneDido& ligne, int duree_standard)
{
    const bool fin = Fin_De_Semaine(position), quinzaine = !ligne.etude.TSemaine, longue = ligne.Duree() > duree_standard;
    const struct
    {
        bool vaut;
        std::array<int, 3> rangees;
    } regles[] = {
        {quinzaine && fin, {2, 3, 4}},
        {quinzaine && !fin, {2, 3, 8}},
        {longue, {4, 9}},
        {longue && fin, {5}},
        {ligne.Duree() > 2 * duree_standard, {3, 8}},
        {ligne.etude.Module == "Edu_physique", {8, 9, 10}},
    };
    return std::ranges::any_of(
        regles, [&](const auto& regle) { return regle.vaut && std::ranges::count(regle.rangees, position.rangee) > 0; });
}

bool Regles::Midi_Libre(const Grille& grille)
{
    const auto a_midi = [](const Creneau& rangee, const Creneau& suivante) {
        return Precede_Une_Pause(rangee, suivante) && rangee.fin() < fin_de_midi && suivante.debut > midi;
    };
    return std::ranges::adjacent_find(grille.lignes, a_midi) != grille.lignes.end();
}

bool Regles::Laisse_Un_Trou(const Position& position, int fin, const Grille& grille)
{
    const int rangee = position.rangee;
    const int libres = rangee > 1 && Precede_Une_Pause(grille.Rangee(rangee - 1), grille.Rangee(rangee)) ? 2 : 1;
    return fin > 0 && rangee > libres && fin <= grille.Rangee(rangee - libres).debut;
}

bool Regles::Pause_Scolaire(const Position& position, const Grille& grille)
{
    return position.jour < vendredi && (position.rangee == 5 || position.rangee == 6) && !Midi_Libre(grille);
}

bool Regles::Deborde(const Position& position, const Creneau& creneau, const Grille& grille, int rangees)
{
    int derniere = position.rangee;   // of the half-day
    while (derniere < rangees && !Precede_Une_Pause(grille.Rangee(derniere), grille.Rangee(derniere + 1)))
        ++derniere;
    return creneau.fin() >= grille.Rangee(derniere).fin() + minutes_en_trop && Midi_Libre(grille);
}

bool Regles::Matiere_Dans_Journee(const Semaine& semaine, int jour, const QString& matiere)
{
    const std::span<const Cellule> cellules = Journee(semaine, jour);
    return !cellules.empty()
        && std::any_of(cellules.begin(), cellules.end() - 1, [&](const Cellule& cellule) { return cellule.Matiere == matiere; });
}

// A cell that joins several classes names none of them: its stored rows do.
bool Regles::Classe_Matiere_Dans_Journee(const Semaine& semaine, int jour, const QString& classe, const QString& matiere)
{
    const auto pareille = [&](const Seine& seine) { return seine.Matiere() == matiere && Base::Egaux(seine.Nom_Classe(), classe); };
    return std::ranges::any_of(Journee(semaine, jour), pareille, &Cellule::seine)
        || std::ranges::any_of(semaine.lues, [&](const auto& lue) { return lue.first.position.jour == jour && pareille(lue.second); });
}

bool Regles::Heures_Matiere_Journee(const Semaine& semaine, int jour, const QString& matiere, int duree)
{
    for (const Cellule& cellule : Journee(semaine, jour))
        if (cellule.Matiere == matiere)
            duree += cellule.Duree;
    return duree > minutes_par_jour;
}
