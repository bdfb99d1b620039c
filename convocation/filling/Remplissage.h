#pragma once

#include "convocation/filling/Donnees.h"
#include "convocation/filling/Marques.h"

namespace Convocation
{
// A filled letter, and where its markers stood. A questionnaire is cut into pages by them.
struct LettreRemplie
{
    Lettre lettre;
    std::vector<size_t> Debuts_Tableaux = {};   // the blocks that held [DTab]
    std::vector<size_t> Debuts_Pages = {};      // those that held [FTab]
    std::vector<Place> seances = {};            // where each line was written
    std::optional<Place> Position_Commentaire = {};

    int Nbr_Tableaux() const { return int(Debuts_Tableaux.size()); }
    // The last row that took a line, counted from 3; 0 when there is none.
    int Ligne_Derniere_Seance() const { return seances.empty() ? 0 : int(seances.back().bloc) + 3; }
};

// No line is ever dropped: when a template has too few places for a kind of line, the row of the last one is repeated.
LettreRemplie Remplir_Modele(Lettre modele, const Donnees& donnees);

// Whether a letter can still serve as a template: it has a place for the name and one for the lines.
bool Est_Un_Modele(const Lettre& lettre);
// Whether it is meant to take lines, but has no field that does. One without any trace of them is a letter that has none.
bool Perd_Les_Lignes(const Lettre& modele);
QStringList Champs_Inconnus(const Lettre& lettre);   // what it has in brackets and nothing takes the place of
}
