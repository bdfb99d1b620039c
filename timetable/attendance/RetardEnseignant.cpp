#include "timetable/attendance/RetardEnseignant.h"

namespace
{
// That of another session in the same row of the grid stays out.
std::optional<Ligne> Trouver(const Base& base, const QString& enseignant, const SeancePointee& seance)
{
    if (enseignant.isEmpty())
        return {};
    const Lignes notes = base.Lire("SELECT `Ident`, `Apres`, `Avant`, `HeureD` AS `Debut`, 0 AS `Durée`, `Classe` FROM `Retard` "
                                   "WHERE `Nom`=? AND `Jour`=? AND `Seance`=? ORDER BY `Ident`",
        {enseignant, seance.jour, seance.position.Code()});
    for (const SeancePointee& ou : {seance.Sans_Les_Parties(), seance})
        for (const Ligne& ligne : notes)
            if (ou.Concernee(enseignant, Repere::De(ligne)))
                return ligne;
    return {};
}
}

RetardEnseignant RetardEnseignant::Lire(const Base& base, const QString& enseignant, const SeancePointee& seance)
{
    const std::optional<Ligne> note = Trouver(base, enseignant, seance);
    return note ? RetardEnseignant{note->Entier("Apres"), note->Entier("Avant")} : RetardEnseignant{};
}

void RetardEnseignant::Enregistrer(Base& base, const QString& enseignant, const SeancePointee& seance) const
{
    base.Transaction([&] {
        const std::optional<Ligne> note = Trouver(base, enseignant, seance);
        if (note && *this == RetardEnseignant{})
            base.Ecrire("DELETE FROM `Retard` WHERE `Ident`=?", {note->Valeur("Ident")});
        else if (note)
            base.Ecrire("UPDATE `Retard` SET `Apres`=?, `Avant`=? WHERE `Ident`=?", {apres, avant, note->Valeur("Ident")});
        else if (*this != RetardEnseignant{})
            base.Ecrire(Base::Insertion("Retard", {"Nom", "Jour", "Seance", "Tranche", "HeureD", "HeureF", "Apres", "Avant", "Classe"}),
                {enseignant, seance.jour, seance.position.Code(), seance.tranche, seance.Debut(), seance.Fin(), apres, avant,
                    seance.classe});
    });
}
