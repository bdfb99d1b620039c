#pragma once

#include "tests/Banc.h"
#include "tests/Seances.h"

// Two teachers whose loads are worked out by hand. Their grade owes 6 hours of lecture, weighs a tutorial 2/3 and a practical 1/2,
// and pays 2800, 1400 and 700. Triki, of zone 2 (coefficient 1.5), gives:
//
//     semester 1   Monday 1, common to two classes   3 C       semester 2   Monday 1    4 C
//                  Tuesday 1, week A only            0.75 TD                Friday 10   4.5 TD
//                  Tuesday 2, both groups at once    6 TP
//                  Wednesday 1, week A, week B       1 C, 1 TD
//                  Thursday 1, both groups, week A   0.75 TD
//                  = 4 C, 2.5 TD, 6 TP                          year: 4 C, 3.5 TD, 3 TP
//
// N'Diaye is paid by the hour, and gives week B of Tuesday 1: 0.75 TD in semester 1.
inline void Remplir_Faculte(Base& base)
{
    base.Ecrire("DELETE FROM `Tranche`");
    base.Ecrire(
        "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (1, 'S1', '2026-09-16', '2026-10-14'), (2, 'S2', '2027-02-01', '2027-05-30')");
    base.Ecrire(
        "UPDATE `Grade` SET `ChargeH`=6, `Conversion`='1 / 0.66 / 0.5', `Type4`='0.33/0/0.5', `TauxHC`=2800, `TauxHTD`=1400, `TauxHTP`=700 "
        "WHERE `Titre`='A'");
    base.Ecrire("UPDATE `zone` SET `coefficient`=1.5 WHERE `ref`=2");
    base.Ecrire(
        "INSERT INTO `Enseignant` (`Nom`, `Situa`, `Prénom`, `Département`, `Grade`, `Nature`, `Zone`, `Nom_Ar`, `Prénom_Ar`, `Banque`, `RIB`, `CIN`) "
        "VALUES ('Triki', 'Mr', 'Sami', 'INF', 'A', 'PERmanent', 2, 'التريكي', 'سامي', 'Banque du Sud', '01234567890123456789', '00123456'), "
        "('N''Diaye', 'Mme', 'Awa', NULL, 'A', 'Vacataire', NULL, NULL, NULL, NULL, NULL, NULL)");
    base.Ecrire("INSERT INTO `Classe` (`Nom`, `Categorie`) VALUES ('GL1 A', 'GL1'), ('GL1 B', 'GL1')");

    const auto poser = [&](const char* classe, const char* place, Seine seine, int type, int type_B = 0, int tranche = 1) {
        seine.Poser_Type(type);
        seine.Poser_Type_B(type_B);
        Poser(base, classe, place, seine, tranche);
    };
    const auto de = [](const char* matiere, const char* enseignant = "Triki") { return QStringList{matiere, "S1", enseignant}; };
    Seine commune = Seance_De("Algèbre", "Amphi", "Triki", "08:00", 180);
    commune.Poser_Commune(true);
    poser("GL1 A", "Lundi1", commune, 1);
    poser("GL1 A", "Mardi1", Seance_De("10/20", {de("Logique"), de("Droit", "N'Diaye")}, "08:00"), 2);
    poser("GL1 A", "Mardi2", Seance_De("01/02", {de("Réseaux"), de("Systèmes")}, "09:45", 360), 3);
    poser("GL1 B", "Mercredi1", Seance_De("10/20", {de("Analyse"), de("Analyse")}, "08:00", 120), 1, 2);
    poser("GL1 B", "Jeudi1", Seance_De("11/12/21/22", {de("Web"), de("Web"), de("Web", ""), de("Web", "")}, "08:00"), 2);
    poser("GL1 B", "Lundi1", commune, 1);   // stored far from its twin
    poser("GL1 A", "Lundi1", Seance_De("Algèbre", "S1", "Triki", "08:00", 240), 1, 0, 2);
    poser("GL1 A", "Vendredi10", Seance_De("Logique", "S1", "Triki", "14:00", 270), 2, 0, 2);
}

struct Faculte
{
    Faculte()
    {
        banc.Ouvrir(contexte);
        Remplir_Faculte(contexte.base);
    }

    Banc banc;
    Contexte contexte;
};
