#pragma once

namespace Vodura
{
class Pupitre;

// The keys that change how the exams look: size of the texts (F2, F3, F4), font (F8), rows that slide aside (F10, held).
void Lier_Touches_Affichage(Pupitre& pupitre);

// Asks for another zoom, stores it and lays the grid out with it.
void ZoomX_Click(Pupitre& pupitre);
}
