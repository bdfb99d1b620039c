#pragma once

#include "common/look/StyleSeance.h"
#include "common/school/Noms.h"
#include "common/sessions/TypesSeance.h"
#include "common/sessions/Vue.h"

// How a grid shows its cells: one value for all of them.
struct AffichageSeance
{
    Vue vue;
    const Noms* noms = nullptr;   // names in the language of the interface; without it they stand as stored
    Langue langue = Langue::Francais;
    StyleSeance style = StyleSeance::Defaut();
    TypesSeance types;

    // The lines and marks that are shown
    bool Matieres = true, Enseignants = true, Salles = true;
    bool Heure = true;              // start, length and end
    bool Type = true;               // mark of the session type
    bool Commune = true;            // mark of a session of several classes
    bool Teinte = true;             // faces take the colour of the type
    bool Noir_Blanc = false;        // hatches instead of colours
    bool Rectangle_Transp = true;   // faces are painted; else they show the pictures of the style as they are

    bool Mode_Examen = false;            // cells are exams, and show their three lines as they stand
    bool Epreuves = false;               // … in the exam program, where all can be stretched
    bool Mode_Horizontal = false;        // time runs across
    bool Semaines_Superposees = false;   // the parts of a cell stand one above the other, also those of two weeks
    bool Concordance_Couleurs = false;   // faces take the colour of the subject

    QString Style_Fonte;    // font of the texts, "" for the suite's own
    int Taille_Fonte = 8;   // size code: 1 small, 2 smallest, else points
    int Taille_90 = 1050;   // 90 minutes on the time axis, in twips
    double twips_par_pixel = 15;

    bool Mode_Arabe() const { return langue == Langue::Arabe; }
};
