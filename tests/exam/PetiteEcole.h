#pragma once

#include "exam/main/TablesExamens.h"
#include "tests/Seances.h"

// Replaces the school of a file by one that a test can hold in its head. Class "1A" is taught Analyse by Haddad and Mrad, Chimie
// and Droit; in semester 2, Gestion. A teacher of grade "A" owes three supervisions, Zouari (grade "PES") one.
// The exam weeks of semester 1 begin on 4 and 11 January 2027, those of semester 2 on 24 and 31 May.
inline void Petite_Ecole(Base& base)
{
    Vodura::Mettre_A_Jour_Examen(base);
    base.Transaction([&] {
        for (const char* table : {"Emplois", "Classe", "Enseignant", "Salle", "Matière", "Tranche", "Dat_Exam"})
            base.Ecrire("DELETE FROM " + Base::Nom(table));
        base.Ecrire_Tout("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (?, ?, ?, ?)",
            {{1, "Semestre 1", QDate(2026, 9, 14), QDate(2026, 12, 26)}, {2, "Semestre 2", QDate(2027, 1, 25), QDate(2027, 5, 15)}});
        base.Ecrire_Tout("INSERT INTO `Dat_Exam` (`Tranche`, `Semaine1`, `Semaine2`) VALUES (?, ?, ?)",
            {{1, QDate(2027, 1, 4), QDate(2027, 1, 11)}, {2, QDate(2027, 5, 24), QDate(2027, 5, 31)}});
        base.Ecrire_Tout("INSERT INTO `Classe` (`Nom`, `Categorie`, `Département`) VALUES (?, ?, ?)",
            {{"1A", "Première", "INF"}, {"1A/G2", "Première", "INF"}, {"2B", "Seconde", "MAT"}});
        base.Ecrire_Tout("INSERT INTO `Enseignant` (`Nom`, `Prénom`, `Situa`, `Grade`, `Nature`, `Email`, `Département`) "
                         "VALUES (?, ?, ?, ?, 'PERmanent', ?, ?)",
            {{"Haddad", "Amel", "Mme", "A", "amel@ecole.tn", "INF"}, {"Mrad", "Sami", "Mr", "A", "", "INF"},
                {"N'Diaye", "Omar", "Mr", QVariant(), "omar@ecole.tn", "MAT"}, {"Zouari", "Rym", "Mme", "PES", "rym@ecole.tn", "MAT"}});
        base.Ecrire_Tout("INSERT INTO `Salle` (`Nom`) VALUES (?)", {{"S1"}, {"S2"}, {"S3"}});
        base.Ecrire_Tout("INSERT INTO `Matière` (`Nom`, `Libellélong`) VALUES (?, ?)",
            {{"Analyse", "Analyse réelle"}, {"Chimie", ""}, {"Droit", ""}, {"Gestion", ""}});
        base.Ecrire("UPDATE `Grade` SET `Surveillance` = CASE `Titre` WHEN 'A' THEN 3 ELSE 1 END");
        Poser(base, "1A", "Lundi1", Seance_De("01/02", {{"Analyse", "S1", "Haddad"}, {"Analyse", "S2", "Mrad"}}, "08:00"));
        Poser(base, "1A", "Lundi2", Seance_De("Chimie", "S1", "Zouari", "09:45"));
        Poser(base, "1A", "Mardi1", Seance_De("Droit", "S1", "N'Diaye", "08:00"));
        Poser(base, "1A", "Mardi1", Seance_De("Gestion", "S1", "Mrad", "08:00"), 2);
    });
}
