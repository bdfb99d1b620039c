#pragma once

#include "common/sessions/Seine.h"

// Sessions for tests: as values, and stored for a class of semester 1.
// `parties`: subject, room and teacher of each part that the code tells.
inline Seine Seance_De(const QString& code, const std::vector<QStringList>& parties, const QString& debut, int duree = 90)
{
    Seine seine;
    seine.Set_Seine(Seine::Code, code);
    for (size_t i = 0; i < parties.size(); ++i)
        seine.Poser_Bloc(Forme(code).parties[i].bloc, {parties[i][0], parties[i][1], {parties[i][2]}});
    seine.Poser_Duree(duree);
    seine.Set_Seine(Seine::Debut, debut);
    return seine;
}

inline Seine Seance_De(const QString& matiere, const QString& salle, const QString& enseignant, const QString& debut, int duree = 90)
{
    return Seance_De("00", {{matiere, salle, enseignant}}, debut, duree);
}

// What has a date is near the present one, whatever that is: it lies in the semester of the tests' sessions.
inline void Dater(Base& base)
{
    const QDate jour = QDate::currentDate();
    base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=1", {jour.addDays(-30), jour.addDays(30)});
    base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=2", {jour.addDays(31), jour.addDays(120)});
}

inline void Poser(Base& base, const QString& classe, const QString& code, const Seine& seine, int tranche = 1)
{
    base.Ecrire(ColonnesSeance::Insertion("Emplois"), ColonnesSeance::Valeurs(seine, classe, Position::De_Code(code), tranche));
}
