#pragma once

#include "common/school/Libelles.h"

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

// Words the box of a session: "Analyse / Haddad(S 1 ) | Droit / Mrad(S 2 )". Week B has a second line; a third group is not told.
class Redaction
{
public:
    explicit Redaction(const Contexte& contexte) : noms(contexte.noms), libelles(contexte) {}

    QString Contenu_Case(const Seine& seine, const Details& details, bool examen) const;

private:
    QString Libelle_Matiere(const QString& nom) const;
    QString Nom_Enseignant_Arabe(const QString& nom) const;   // in Arabic only

    const Noms& noms;
    Libelles libelles;
};

QString Couper_Lignes(QString texte);   // subject, teachers and room one under the other
}
