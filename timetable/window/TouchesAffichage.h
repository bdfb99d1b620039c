#pragma once

class Pupitre;

// The keys that change how the timetable looks: fonts, grid styles and colours, faces, widths.
void Lier_Touches_Affichage(Pupitre& pupitre);
