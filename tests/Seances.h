#pragma once

#include "common/Seine.h"

// Sessions for tests: as values, and stored for a class of semester 1.
inline Seine Seance_De(const QString& matiere, const QString& salle, const QString& enseignant, const QString& debut, int duree = 90)
{
    Seine seine;
    seine.Set_Seine(Seine::Code, "00");
    seine.Set_Seine(1, matiere);
    seine.Set_Seine(2, salle);
    seine.Set_Seine(3, enseignant);
    seine.Set_Seine(Seine::Duree, QString::number(duree));
    seine.Set_Seine(Seine::Debut, debut);
    return seine;
}

inline void Poser(Base& base, const QString& classe, const QString& code, const Seine& seine, int tranche = 1)
{
    const QVariantList valeurs = ColonnesSeance::Valeurs(seine, classe, Position::De_Code(code), tranche);
    base.Ecrire("INSERT INTO `Emplois` (" + ColonnesSeance::Liste() + ") VALUES (" + QStringList(valeurs.size(), "?").join(',') + ')', valeurs);
}
