#pragma once

#include "tests/Banc.h"
#include "tests/Seances.h"

// A school small enough to work its reports out by hand, with its director logged in. Semester 1 has 20 weeks, semester 2 has 22.
// GI1 and GI2 share their lectures; L'Atelier has no category; Zied has no title and no session; Fares teaches in semester 2 only.
struct PetiteEcole
{
    PetiteEcole()
    {
        banc.Ouvrir(contexte);
        contexte.Connecter({.User = "Directeur", .domaine = Utilisateur::Etendu, .Niveau_Privilege = 1, .Classe = {}});
        contexte.base.Transaction([this] {
            Inscrire();
            Planifier();
            Pointer();
        });
        contexte.Relire_Etablissement();
    }

    void Ecrire(const char* sql) { contexte.base.Ecrire(QString::fromUtf8(sql)); }

    static Seine Typee(int type, Seine seine)
    {
        seine.Poser_Type(type);
        return seine;
    }

    Banc banc;
    Contexte contexte;

private:
    void Inscrire()
    {
        Ecrire("UPDATE Etablissement SET Nom='Institut des Essais', Nom_Arabe='معهد التجارب', Année=2026, Durée=90");
        Ecrire("UPDATE Grade SET TauxHC=20, TauxHTD=15, TauxHTP=10");
        Ecrire("INSERT INTO Département (Ident, Nom, Nom_Ar) VALUES ('INF', 'Informatique', 'إعلامية'), ('CIV', 'Génie civil', NULL)");
        Ecrire("INSERT INTO CatClasse (Nom, Département) VALUES ('GI', 'INF'), ('GC', 'CIV')");
        Ecrire("INSERT INTO Classe (Nom, Chaire, Année, NGroupe, Département, Categorie) VALUES ('GI1', 'Info', 1, 2, 'INF', 'GI'), "
               "('GI2', 'Info', 1, 1, 'INF', 'GI'), ('GC1', 'Civil', 2, 3, 'CIV', 'GC'), ('L''Atelier', NULL, 3, 1, 'CIV', NULL)");
        Ecrire("INSERT INTO Salle (Nom, Zone, Nom_Ar) VALUES ('A1', 1, 'مدرج'), ('S1', 1, NULL), ('S2', 2, 'قاعة 2'), ('Labo', 2, '')");
        Ecrire(
            "INSERT INTO Enseignant (Nom, Situa, Département, Grade, Nature, Nom_Ar, Email, motpasse) VALUES "
            "('Zied', NULL, 'INF', 'A', 'PERmanent', NULL, NULL, NULL), ('Ben Amor', 'Mr', 'INF', 'PES', 'VACataire', NULL, NULL, NULL), "
            "('Ben', 'Mr', 'INF', 'A', 'PERmanent', 'بن', 'ben@essais.test', 'secret'), "
            "('Fares', 'Mr', 'CIV', 'PES', 'VACataire', NULL, NULL, NULL), ('Élise', 'Mme', 'INF', 'PES', 'PERmanent', NULL, NULL, NULL), "
            "('D''Arc', 'Mme', 'CIV', 'A', 'CONtractuel', NULL, NULL, NULL)");
        Ecrire(
            "INSERT INTO Matière (Nom, Département, Catégorie, Type, Période, Coefficient, Nom_Ar) VALUES "
            "('Analyse', 'INF', 'GI', 1, '1', 1.5, 'تحليل'), ('Analyse', 'INF', 'GI', 2, '1', 1, 'تحليل'), "
            "('Analyse', 'INF', 'GC', 2, '1', 1, 'تحليل'), ('Algo', 'INF', 'GI', 3, '1', 2, ''), ('Réseaux', 'INF', 'GI', 3, '1', NULL, NULL), "
            "('Droit', 'INF', 'GI', NULL, '1', 1, NULL), ('Béton', 'CIV', 'GC', 1, '1', 3, NULL), ('Anglais', 'CIV', 'GC', 2, '1', 1, NULL), "
            "('Sport', 'CIV', 'GC', 2, '1', 1, NULL)");
        Ecrire("INSERT INTO pl_etude (Catégorie, Type, Tranche, Module) VALUES ('GI', 1, 1, 'Analyse'), ('GI', 1, 0, 'Droit'), "
               "('GI', 1, 2, 'Logique'), ('GI', 3, 1, 'Algo')");
        Ecrire(
            "INSERT INTO Etudiant (Nom, Prénom, Classe, CIN_Passeport, Professionnel, MotPasse) VALUES "
            "('Zouari', NULL, 'GI1', '003', 0, NULL), ('Ali', 'Sami', 'GI1', '001', NULL, 'secret'), ('Ali', 'Rim', 'GI1', '002', 1, NULL), "
            "('Ali', 'Sami', 'GI2', '004', 0, NULL)");
    }

    void Planifier()
    {
        Base& base = contexte.base;
        for (const int tranche : {1, 2})
            for (const char* classe : {"GI2", "GI1"})
                Poser(base, classe, "Lundi1", Commune(), tranche);
        Poser(base, "GI1", "Lundi2", Typee(3, Seance_De("01/02", {{"Algo", "Labo", "Élise"}, {"Réseaux", "S2", "Ben Amor"}}, "09:45")));
        Poser(base, "GI1", "Mardi1", Exercices("08:00"));
        Poser(base, "GI1", "Jeudi1", Exercices("08:00"));
        Poser(base, "GI2", "Lundi3", Typee(2, Seance_De("10/20", {{"Anglais", "S1", "D'Arc"}, {"Algo", "S1", "Élise"}}, "11:30")));
        Seine a_deux = Typee(1, Seance_De("Béton", "S2", "D'Arc", "08:00"));
        a_deux.Poser_Enseignant(0, 1, "Ben Amor");
        Poser(base, "GC1", "Lundi1", a_deux);
        Poser(base, "GC1", "Lundi10", Typee(2, Seance_De("Sport", "", "", "19:00", 60)));
        Poser(base, "GC1", "Mardi1", Typee(2, Seance_De("Anglais", "S2", "D'Arc", "08:00")));
        Poser(base, "L'Atelier", "Lundi4", Typee(1, Seance_De("Béton", "A1", "D'Arc", "13:30")));
        Poser(base, "GC1", "Mercredi1", Typee(1, Seance_De("Béton", "S2", "Fares", "08:00")), 2);
    }

    // An absence names only the teachers who were away, as the main program stores it.
    void Pointer()
    {
        const auto noter = [&](const char* table, const char* marque, const QVariant& valeur, const QStringList& classes, const char* code,
                               const QDate& jour, const Seine& seine) {
            for (const QString& classe : classes)
                contexte.base.Ecrire(ColonnesSeance::Insertion(table, {"DateX", marque}),
                    ColonnesSeance::Valeurs(seine, classe, Position::De_Code(code), jour.year() == 2026 ? 1 : 2) << jour << valeur);
        };
        const auto absence = [&](const QVariant& choix, auto... suite) { noter("Abscence", "Choix", choix, suite...); };
        const auto rattrapage = [&](bool devoir, auto... suite) { noter("Ratrap", "ControlC", devoir, suite...); };
        const QStringList GI{"GI1", "GI2"}, GI1{"GI1"}, GI2{"GI2"};
        absence(1, GI1, "Mardi1", QDate(2026, 10, 13), Exercices("08:00"));
        absence({}, GI, "Lundi1", QDate(2026, 10, 5), Commune());
        absence(1, GI1, "Mardi1", QDate(2026, 10, 6), Exercices("08:00"));
        absence(7, GI1, "Lundi2", QDate(2026, 10, 12), Seance_De("01/02", {{"Algo", "Labo", ""}, {"Réseaux", "S2", "Ben Amor"}}, "09:45"));
        absence(8, GI2, "Lundi3", QDate(2026, 10, 12), Seance_De("10/20", {{"Anglais", "S1", ""}, {"Algo", "S1", "Élise"}}, "11:30"));
        absence(1, GI, "Lundi1", QDate(2027, 2, 8), Commune());
        rattrapage(false, GI, "Samedi1", QDate(2026, 10, 10), Commune());
        rattrapage(false, QStringList{"GC1", "L'Atelier"}, "Samedi1", QDate(2026, 10, 17), Commune());
        rattrapage(false, GI1, "Lundi5", QDate(2026, 10, 19), Exercices("15:15"));
        rattrapage(true, GI2, "Lundi4", QDate(2026, 10, 19), Typee(2, Seance_De("Analyse", "S1", "Ben", "13:30", 60)));

        Ecrire("INSERT INTO Etud_Abs (Nom, Prénom, Classe, Jour, HeureD, HeureF, Matière, Tranche, Seance) VALUES "
               "('Ali', 'Sami', 'GI2', '2026-10-19', '08:00', '09:30', 'Analyse', 1, 'Lundi1'), "
               "('Ali', 'Rim', 'GI1', '2026-10-20', '08:00', '09:30', 'Analyse', 1, 'Mardi1'), "
               "('Ali', 'Rim', 'GI1', '2026-10-19', '09:45', '11:15', 'Algo', 1, 'Lundi2'), "
               "('Ali', 'Sami', 'GI1', '2026-10-19', '08:00', '09:30', 'Analyse', 1, 'Lundi1'), "
               "('Zouari', NULL, 'GI1', '2027-02-15', '08:00', '09:30', 'Analyse', 2, 'Lundi1')");
    }

    static Seine Commune()
    {
        Seine cours = Typee(1, Seance_De("Analyse", "A1", "Ben", "08:00"));
        cours.Poser_Commune(true);
        return cours;
    }
    static Seine Exercices(const QString& debut) { return Typee(2, Seance_De("Analyse", "S1", "Ben", debut)); }
};
