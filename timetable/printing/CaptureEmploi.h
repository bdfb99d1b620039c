#pragma once

#include <QImage>
#include <QWidget>

class EmploiMontre;
class GrilleSemaine;
class Pupitre;
class TitreEmploi;

// Pictures of timetables as the window would show them, titles and the whole grid, without its commands. They are drawn out of
// sight: nothing that covers the window gets into them, and the window stays as it is.
class CaptureEmploi
{
public:
    explicit CaptureEmploi(Pupitre& pupitre);

    QImage Capturer(EmploiMontre& emploi);

private:
    Pupitre& pupitre;
    QWidget feuille;
    TitreEmploi* titre;
    GrilleSemaine* grille;
};

// The picture of the shown timetable, which is also left on the clipboard.
QImage Capturer_Fenetre(Pupitre& pupitre);
