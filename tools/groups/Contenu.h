#pragma once

#include "common/school/Libelles.h"
#include "common/sessions/Seine.h"

namespace Quindor
{
// What the boxes tell.
struct Details
{
    bool matiere = true, enseignant = false, salle = false;
    bool surveillant = false;   // the teachers of an exam are its invigilators, else those who answer for it
    bool noms_courts = false;   // subjects stand under their names, not their long labels

    int Nombre() const { return matiere + enseignant + salle; }
};

// Words the box of a session: "Analyse / Haddad (S1) | Droit / Mrad (S2)". Week B has a second line.
QString Contenu_Case(const Noms& noms, const Libelles& libelles, const Seine& seine, const Details& details, bool examen);
QString Couper_Lignes(QString texte);   // subject, teachers and room one under the other
}
