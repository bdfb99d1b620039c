#pragma once

// A list that is typed into a grid: a text, a key that leads on, the next text. It knows no widget. It says whether a text is taken, and
// whether a key leads on from it. A click, a free arrow or other rows begin anew: `= {}`.
struct ListeTapee
{
    enum {
        Libre,
        En_Cours,
        Due,     // a button has ended the text: its Down or Enter is still to come
        Finie,   // behind the last cell
    } etat
        = Libre;
    // What was typed last is written nowhere: no arrow behind it may lead to other cells, while a click is awaited none at all.
    bool sourde = false;

    bool Attend_Un_Clic() const { return etat >= Due; }
    bool Touche_Due() const { return etat == Due && !sourde; }

    bool Prendre() { return !(sourde = Attend_Un_Clic()); }   // a text that is typed on a closed cell

    bool Descendre(bool tapee, bool derniere)   // `tapee`: from an open cell; `derniere`: in the last row
    {
        if (sourde) {
            sourde = Attend_Un_Clic();
            return false;
        }
        if (tapee || etat == En_Cours || etat == Due)
            etat = derniere ? Finie : En_Cours;
        else if (!derniere)
            etat = Libre;
        return !derniere;
    }

    bool Remonter()   // whether the cell above is meant: from behind the last one, Up leads back to it
    {
        if (etat != Finie)
            return true;
        *this = {};
        return false;
    }

    bool Entrer(bool derniere)   // behind a text
    {
        if (etat != Libre)
            etat = derniere ? Finie : En_Cours;
        return etat != Finie;
    }
};
