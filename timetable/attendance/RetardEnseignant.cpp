#include "timetable/attendance/RetardEnseignant.h"

namespace
{
const QString cle = QStringLiteral("`Nom`=? AND `Jour`=? AND `Seance`=?");

QVariantList Valeurs_Cle(const QString& enseignant, const SeancePointee& seance)
{
    return {enseignant, seance.jour, seance.position.Code()};
}
}

RetardEnseignant RetardEnseignant::Lire(const Base& base, const QString& enseignant, const SeancePointee& seance)
{
    const Lignes lignes = base.Lire("SELECT `Apres`, `Avant` FROM `Retard` WHERE " + cle, Valeurs_Cle(enseignant, seance));
    return lignes.Vide() ? RetardEnseignant{} : RetardEnseignant{lignes[0].Entier(0), lignes[0].Entier(1)};
}

QString RetardEnseignant::Nom_Stocke(const Base& base, const QString& tape)
{
    const QString nom = tape.trimmed();
    if (nom.isEmpty())
        return {};
    for (const char* colonne : {"Nom", "Nom_Ar"})
        if (const Lignes lignes = base.Lire("SELECT `Nom` FROM `Enseignant` WHERE " + Base::Nom(colonne) + "=?", {nom});
            lignes.Nombre() == 1)
            return lignes[0].Texte(0);
    return nom;
}

void RetardEnseignant::Enregistrer(Base& base, const QString& enseignant, const SeancePointee& seance) const
{
    const QVariantList valeurs = QVariantList{apres, avant, seance.tranche, seance.Debut(), seance.Fin()} + Valeurs_Cle(enseignant, seance);
    base.Transaction([&] {
        if (base.Ecrire("UPDATE `Retard` SET `Apres`=?, `Avant`=?, `Tranche`=?, `HeureD`=?, `HeureF`=? WHERE " + cle, valeurs) == 0)
            base.Ecrire(
                "INSERT INTO `Retard` (`Apres`, `Avant`, `Tranche`, `HeureD`, `HeureF`, `Nom`, `Jour`, `Seance`) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                valeurs);
    });
}

void RetardEnseignant::Effacer(Base& base, const QString& enseignant, const SeancePointee& seance)
{
    base.Ecrire("DELETE FROM `Retard` WHERE " + cle, Valeurs_Cle(enseignant, seance));
}
