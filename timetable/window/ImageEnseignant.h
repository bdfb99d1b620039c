#pragma once

#include "controls/week/GrilleSemaine.h"
#include "timetable/window/EmploiMontre.h"
#include "timetable/window/Frm_Img_Ens.h"

// The picture of one teacher's week, in a small window beside the timetable of a class.
class ImageEnseignant
{
public:
    ImageEnseignant(Contexte& contexte, QWidget* emplois) : contexte(contexte), fenetre(contexte.reglages, emplois) {}

    // Drawn on a grid of its own: the shown timetable stays as it is, edits included.
    void Montrer(const Vue& vue, const OptionsVue& options, EmploiMontre& emploi, const Disposition& disposition);
    void Copier() const { fenetre.Copier(); }
    bool Visible() const { return fenetre.isVisible(); }
    const QString& Enseignant() const { return enseignant; }

private:
    Contexte& contexte;
    Frm_Img_Ens fenetre;
    QString enseignant;
};
