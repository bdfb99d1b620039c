#pragma once

#include "common/school/Pointages.h"
#include "tools/occupation/Occupation.h"

namespace Zedara
{
// Notes the absences of the classes of a box, or takes back those that it shows: a record that another station has made since stays. The
// rights are those of the main program's attendance mode.
class Absences
{
public:
    Absences(Contexte& contexte, const Planche& planche);

    void Verifier_Droit() const;   // an Erreur for those who record no absences

    // All or nothing. An Erreur tells why nothing was written.
    void Clic_Absence(const Case& une, bool classes, bool etudiants);

private:
    void Noter_Absence_Classe(const Occupant& occupant, const QString& salle);
    void Oublier_Absence_Classe(const Occupant& occupant);
    SeancePointee Seance(const Occupant& occupant) const;

    Contexte& contexte;
    Pointages pointages;
    QDate date;
    int tranche;
};
}
