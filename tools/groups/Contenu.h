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

// Words the box of a session: "Analyse / Haddad(S 1 ) | Droit / Mrad(S 2 )". Week B has a second line.
class Redaction
{
public:
    // It looks each name up once, so it serves one sheet.
    Redaction(const Noms& noms, const Libelles& libelles) : noms(noms), libelles(libelles) {}

    QString Contenu_Case(const Seine& seine, const Details& details, bool examen);

private:
    QString Libelle_Matiere(const QString& nom, bool court);
    QString Nom_Enseignant_Arabe(const QString& nom);   // in Arabic only

    const Noms& noms;
    const Libelles& libelles;
    QHash<QString, QString> longs, courts, enseignants;
};

QString Couper_Lignes(QString texte);   // subject, teachers and room one under the other
}
