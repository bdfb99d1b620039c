#include "exam/assignment/Placement.h"
#include "exam/assignment/VerificationTotale.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/exam/PetiteEcole.h"
#include "tests/school/Epreuves.h"

using namespace Vodura;

namespace
{
struct Ecole : Banc
{
    Ecole()
    {
        Ouvrir(contexte);
        Petite_Ecole(contexte.base);
    }
    void Poser(const ExamenEssai& examen) { Poser_Examen(contexte.base, examen); }

    // The first exam week of class 1A.
    Placement& Placer()
    {
        emploi.emplace(contexte).vue.nom = "1A";
        emploi->Relire();
        return placement.emplace(contexte, *emploi);
    }
    // "Lundi1 Analyse S1 Haddad" for each of its exams.
    QStringList Semaine() const
    {
        QStringList lignes;
        for (const Position& place : emploi->Places())
            for (const auto& [position, seine] : emploi->Examens_De(place))
                lignes << QStringList{position.Code(), seine.Matiere(), seine.Salle(), seine.Texte_Enseignants(0)}.join(' ').simplified();
        return lignes;
    }

    Contexte contexte;
    std::optional<ExamensMontres> emploi;
    std::optional<Placement> placement;
};
}

class TestPlacementExamens : public QObject
{
    Q_OBJECT

private slots:
    void Les_Matieres_Prennent_Les_Cases_Libres()
    {
        Ecole e;
        e.Poser({.classe = "1A", .place = "Lundi2", .matiere = "Chimie", .duree = 180});   // it runs over Lundi3
        Placement& placement = e.Placer();
        QCOMPARE(placement.Lister_Matieres(false), QStringList({"Analyse", "Droit"}));
        QStringList matieres = placement.Lister_Matieres(true);
        QCOMPARE(placement.Placer_Matieres(matieres, true).faits, 3);
        QVERIFY(matieres.isEmpty());
        QCOMPARE(e.Semaine(), QStringList({"Lundi1 Analyse", "Lundi2 Chimie", "Lundi4 Droit", "Lundi5 Gestion"}));
        QCOMPARE(Compter(e.contexte.base, "EXAMEN"), 1);

        e.emploi->brouillon.Enregistrer(e.contexte);
        QCOMPARE(
            Compter(e.contexte.base, "EXAMEN WHERE Classe='1A' AND Resp1='Haddad' AND Resp2='Mrad' AND Debut='08:00' AND Durée=90"), 1);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN WHERE Matière='Gestion' AND Resp1='Mrad'"), 1);
    }

    void Les_Deux_Semaines_D_Examens_Comptent_Ensemble()
    {
        Ecole e;
        e.Poser({.classe = "1A", .place = "Lundi1", .matiere = "DROIT", .semaine = SemaineExamen::Examen2});
        e.Poser({.classe = "1A", .place = "Lundi1", .matiere = "Chimie", .semaine = SemaineExamen::Controle1});
        QCOMPARE(e.Placer().Lister_Matieres(false), QStringList({"Analyse", "Chimie"}));
        QCOMPARE(e.Placer().Lister_Matieres(false, true), QStringList({"Analyse", "Chimie", "Droit"}));   // in a second sitting
    }

    // Haddad is free on Monday at 08:00 only, N'Diaye never.
    void Personne_N_Est_Appele_Deux_Fois_Si_Un_Autre_Ordre_L_Evite()
    {
        Ecole e;
        e.contexte.base.Ecrire("UPDATE Heure_Exam SET Lundi=3, Mardi=0, Mercredi=0, Jeudi=0, Vendredi=0, Samedi=0");
        e.Poser({"2B", "Lundi1", "Gestion", {}, {"N'Diaye"}});
        e.Poser({"2B", "Lundi2", "Latin", {}, {"Haddad", "N'Diaye"}});
        e.Poser({"2B", "Lundi3", "Sport", {}, {"Haddad", "N'Diaye"}});
        QStringList matieres{"Chimie", "Analyse", "Droit"};
        const BilanPlacement bilan = e.Placer().Placer_Matieres(matieres, false);
        QCOMPARE(e.Semaine(), QStringList({"Lundi1 Analyse", "Lundi2 Chimie", "Lundi3 Droit"}));
        QVERIFY(bilan.remarques.size() == 1
            && bilan.remarques[0].startsWith("N'Diaye répond d'un examen au moment où il est pris ailleurs : 2B, Sport"));
    }

    void Ce_Qui_Ne_Tient_Pas_Reste_Dans_La_Liste()
    {
        Ecole e;
        e.contexte.base.Ecrire("UPDATE Heure_Exam SET Lundi=1, Mardi=0, Mercredi=0, Jeudi=0, Vendredi=0, Samedi=1");
        QStringList matieres{"Analyse", "Chimie", "Droit"};
        e.Placer().Placer_Matieres(matieres, false);
        QCOMPARE(e.Semaine(), QStringList({"Lundi1 Analyse", "Samedi1 Chimie"}));
        QCOMPARE(matieres, QStringList{"Droit"});
    }

    void Un_Jour_Ferie_Reste_Libre()
    {
        Ecole e;
        e.Placer();
        e.contexte.base.Ecrire("INSERT INTO `Conges` VALUES (?, 'Fête')", {e.emploi->Date(SemaineExamen::Examen1, 1).toString("dd/MM")});
        QStringList matieres{"Analyse"};
        e.Placer().Placer_Matieres(matieres, false);
        QCOMPARE(e.Semaine(), QStringList{"Mardi1 Analyse"});
    }

    void Effacer_Laisse_Salles_Et_Surveillants_A_La_Matiere_Suivante()
    {
        Ecole e;
        e.Poser({"1A", "Lundi1", "Droit", {"S2"}, {"Mrad"}});
        e.Poser({.classe = "1A", .place = "Lundi2", .matiere = "Chimie", .salles = {"S1"}, .surveillants = {"Haddad"}, .commune = true});
        e.Poser({.classe = "2B", .place = "Lundi2", .matiere = "Chimie", .salles = {"S1"}, .surveillants = {"Haddad"}, .commune = true});
        Placement& placement = e.Placer();
        QCOMPARE(placement.Effacer_Matieres(), 2);
        QCOMPARE(e.Semaine(), QStringList());
        QStringList matieres{"Analyse", "Droit"};
        placement.Placer_Matieres(matieres, false);
        QCOMPARE(e.Semaine(), QStringList({"Lundi1 Analyse S2 Mrad", "Lundi2 Droit"}));
        e.emploi->brouillon.Enregistrer(e.contexte);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN"), 3);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN WHERE Classe='2B' AND Matière='Chimie'"), 1);
    }

    void Les_Enseignants_De_La_Premiere_Seance_Repondent_De_L_Examen()
    {
        Ecole e;
        ::Poser(e.contexte.base, "1A", "Jeudi1",
            Seance_De("01/02/03", {{"Latin", "S1", "Zouari"}, {"Latin", "S2", "Zouari"}, {"Latin", "S3", "Mrad"}}, "08:00"));
        ::Poser(e.contexte.base, "1A", "Jeudi2", Seance_De("10/20", {{"Droit", "S1", "Triki"}, {"Latin", "S1", "Haddad"}}, "10:00"));
        ::Poser(e.contexte.base, "1A", "Jeudi3", Seance_De("Latin", "S1", "Jaziri", "12:00"));
        QStringList matieres{"Latin"};
        e.Placer().Placer_Matieres(matieres, false);
        const Seine examen = e.emploi->Examens_De(Position::De_Code("Lundi1"))[0].seine;
        QCOMPARE(QStringList({examen.Responsable(0), examen.Responsable(1), examen.Responsable(2)}), QStringList({"Zouari", "Mrad", ""}));
    }

    void Un_Examen_Sans_Matiere_Garde_Heure_Salle_Et_Surveillant()
    {
        Ecole e;
        e.Poser({.classe = "1A", .place = "Lundi1", .matiere = "X", .salles = {"S2"}, .surveillants = {"Mrad"}, .debut = "08:15"});
        e.contexte.base.Ecrire("UPDATE EXAMEN SET `Matière`=NULL");
        QStringList matieres{"Droit"};
        QCOMPARE(e.Placer().Placer_Matieres(matieres, false).faits, 1);
        QCOMPARE(e.Semaine(), QStringList{"Lundi1 Droit S2 Mrad"});
        e.emploi->brouillon.Enregistrer(e.contexte);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN"), 1);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN WHERE Matière='Droit' AND Salle='S2' AND Debut='08:15' AND Resp1=\"N'Diaye\""), 1);
    }

    void Lit_Le_Coefficient()
    {
        for (const char* texte : {"0.48", "0,48", " .48 "})
            QCOMPARE(Lire_Coefficient(texte), std::optional(0.48));
        for (const char* texte : {"", "abc", "-1", "0.4.8", "1e9", "101", "0.48x"})
            QVERIFY2(!Lire_Coefficient(texte), texte);
    }

    void Les_Dix_Huit_Premiers_Grades_Ont_Leur_Quota()
    {
        Ecole e;
        Base& base = e.contexte.base;
        base.Ecrire("DELETE FROM Grade");
        for (int rang = 20; rang >= 1; --rang)
            base.Ecrire("INSERT INTO Grade (Titre, ChargeH, Surveillance) VALUES (?, ?, 99)",
                {QString::asprintf("G%02d", rang), rang == 1 ? QVariant() : QVariant(rang == 2 ? 0 : 12)});
        QCOMPARE(Appliquer_Coefficient(base, 0.48), 17);
        QCOMPARE(Compter(base, "Grade WHERE Surveillance=99 AND Titre IN ('G01', 'G19', 'G20')"), 3);
        QCOMPARE(Compter(base, "Grade WHERE Surveillance=1 AND Titre='G02'"), 1);
        QCOMPARE(Compter(base, "Grade WHERE Surveillance=6"), 16);
    }

    void Compte_Les_Surveillances_De_La_Semaine()
    {
        Ecole e;
        e.Poser({"2B", "Lundi1", "Droit", {}, {"Haddad", "Haddad", "Zouari"}, {"Mrad"}});
        e.Poser({.classe = "2B", .place = "Lundi1", .matiere = "Droit", .surveillants = {"Mrad"}, .semaine = SemaineExamen::Examen2});
        e.contexte.base.Ecrire("INSERT INTO Enseignant (Nom, Grade) VALUES ('Élloumi', 'PES')");
        e.Placer();
        std::vector<Surveillant> liste = Compter_Surveillances(e.contexte.base, e.emploi->brouillon.Examens());
        QCOMPARE(liste, std::vector<Surveillant>({{"Élloumi", -1}, {"Haddad", -2}, {"Mrad", -3}, {"N'Diaye", -3}, {"Zouari", 0}}));
        Filtrer_Enseignants_Libres(liste);
        QCOMPARE(liste.back().nom, "N'Diaye");
    }

    void Un_Surveillant_Prend_Les_Premieres_Seances_Ou_Il_Est_Libre()
    {
        Ecole e;
        for (const char* place : {"Lundi1", "Lundi2", "Lundi3", "Lundi4", "Mardi1", "Mardi2"})
            e.Poser({"1A", place, "X"});
        e.Poser({"1A", "Jeudi1", "X", {}, {"Zouari"}});
        e.Poser({"1A", "Vendredi1", "X", {}, {"", "N'Diaye"}});   // whoever was its first supervisor is ill
        e.Poser({"2B", "Lundi2", "X", {}, {"Zouari", "Mrad"}});
        e.Poser({.classe = "2B", .place = "Lundi1", .matiere = "X", .surveillants = {"Mrad"}, .tranche = 2});
        e.Poser({"2B", "Lundi3", "Y", {}, {}, {"Mrad"}});   // he is called there
        e.Poser({"1A", "Samedi1", "X"});
        e.contexte.base.Ecrire("INSERT INTO Refus_Ex (Nom, Tranche, Samedi) VALUES (\"N'Diaye\", 1, 1)");   // the only one who is left
        std::vector<Surveillant> liste{{"Haddad", -9}, {"Mrad", -3}, {"Zouari", 0}, {"N'Diaye", -5}};
        QCOMPARE(e.Placer().Affecter_Surveillants(liste, 1).faits, 6);
        QCOMPARE(e.Semaine(),
            QStringList({"Lundi1 X Mrad", "Lundi2 X N'Diaye", "Lundi3 X N'Diaye", "Lundi4 X Mrad", "Mardi1 X Mrad", "Mardi2 X N'Diaye",
                "Jeudi1 X Zouari", "Vendredi1 X /N'Diaye", "Samedi1 X"}));
        QCOMPARE(liste, std::vector<Surveillant>({{"Haddad", -9}, {"Mrad", 0}, {"Zouari", 0}, {"N'Diaye", -2}}));
    }

    void Un_Surveillant_Reste_Dans_Sa_Salle()
    {
        Ecole e;
        for (const auto& [classe, salle] : {std::pair{"1A", "S1"}, {"1A/G2", "S1"}, {"2B", "S2"}})
            e.Poser({.classe = classe, .place = "Lundi1", .matiere = "X", .salles = {salle}, .commune = true});
        e.Poser({.classe = "3C", .place = "Lundi1", .matiere = "X", .salles = {"S1"}, .surveillants = {"", "Haddad"}, .commune = true});
        std::vector<Surveillant> liste{{"Haddad", -9}};
        QCOMPARE(e.Placer().Affecter_Surveillants(liste, 0).faits, 1);
        e.emploi->brouillon.Enregistrer(e.contexte);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN WHERE Enseignant1='Haddad' AND Salle='S1'"), 2);
        QCOMPARE(Compter(e.contexte.base, "EXAMEN WHERE Enseignant1='' AND Salle='S2'"), 1);
        const QStringList manques = OccupationExamens::Verifier_Stockes(e.contexte, 1).manques;
        QCOMPARE(manques.filter("sans surveillant"), QStringList{"Examen sans surveillant : 2B, X, S2, Lundi 04/01/2027, 08:00 - 09:30"});
    }

    void Une_Salle_Est_Donnee_Ou_Elle_Est_Libre()
    {
        Ecole e;
        e.Poser({"1A", "Lundi1", "X"});
        e.Poser({"1A", "Lundi2", "X"});
        e.Poser({"1A", "Lundi3", "X", {"S2"}});
        e.Poser({"1A", "Lundi4", "X", {"", "S1"}});
        e.Poser({"2B", "Lundi1", "X", {"S1", "S3"}});
        Placement& placement = e.Placer();
        QCOMPARE(placement.Filtrer_Salles_Libres({"S0", "S1", "S2", "S3"}), QStringList{"S0"});
        e.contexte.base.Ecrire("UPDATE `Classe` SET `Capacite`=98");
        e.contexte.base.Ecrire("UPDATE `Salle` SET `Places`=46");   // the first of two
        const BilanPlacement bilan = placement.Affecter_Salle("S1");
        QCOMPARE(bilan.faits, 1);
        QCOMPARE(bilan.remarques, QStringList({"Salle trop petite :", "Lundi 2 : X"}));
        QCOMPARE(e.Semaine(), QStringList({"Lundi1 X", "Lundi2 X S1", "Lundi3 X S2", "Lundi4 X"}));
    }

    void La_Verification_Totale_Lit_L_Emploi_Des_Cours()
    {
        Ecole e;
        ::Poser(e.contexte.base, "2B", "Lundi2", Seance_De("Chimie", "S1", "Zouari", "09:45"));
        ::Poser(e.contexte.base, "2B", "Mardi2", Seance_De("Latin", "S1", "", "09:45"), 2);
        ::Poser(e.contexte.base, "3C", "Samedi1", Seance_De("Chimie", "S1", "Zouari", "08:00"));
        e.contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=1");
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('3C')");
        e.Poser({"1A", "Mercredi1", "Droit", {"S1"}, {"Mrad"}, {}, "08:00", 120});
        e.Poser({"2B", "Mercredi2", "Chimie", {"S2"}, {"Mrad"}, {}, "09:45"});
        e.Poser({"1A", "Jeudi1", "Latin", {"S2"}, {"Mrad"}, {}, "08:00", 90, true});
        e.Poser({"2B", "Jeudi1", "Latin", {}, {}, {}, "08:00", 90, true});   // together with the other class
        e.Poser({"2B", "Vendredi1", "Latin", {}, {}, {}, "08:00"});
        e.contexte.base.Ecrire("INSERT INTO `Conges` VALUES ('08/01', 'Fête')");
        e.Placer();
        QCOMPARE(Verification_Totale(e.contexte, *e.emploi, {"S1", "S2"}, {"Haddad", "Zouari"}),
            QStringList({
                "Exactitude des données",
                " Matière Latin Non Identifiée pour 2B  Mardi2  En Semestre  2",
                " pas d'Enseignant pour 2B  Mardi2  En Semestre  2",
                "Vérification des conflits de Salles",
                "Attention Conflit de salle S1 : 1A, 2B à la Séance S2 de Lundi",
                "Vérification des conflits d'Enseignants",
                "Attention Conflit d'enseignant Zouari : 1A, 2B à la Séance S2 de Lundi",
                "Vérification des conflits de Classes",
                "Vérification des conflits d'examens",
                "Enseignant Mrad occupé par : 1A, Droit, S1, Mercredi 06/01/2027, 08:00 - 10:00  /  "
                "2B, Chimie, S2, Mercredi 06/01/2027, 09:45 - 11:15",
                "Examen un jour de congé : 2B, Latin, Vendredi 08/01/2027, 08:00 - 09:30",
                "Examen sans surveillant : 2B, Latin, Vendredi 08/01/2027, 08:00 - 09:30",
                "Examen sans salle : 2B, Latin, Vendredi 08/01/2027, 08:00 - 09:30",
                "Deux examens pour 2B : Latin",
                "Pas d'examen pour 1A : Analyse, Chimie",
                "Classes sans aucun examen : 3C",
                "     Vérification Terminée : 3 conflit(s), 11 remarque(s) en tout",
            }));
    }
};

ESSAI(TestPlacementExamens)
#include "test_placement_examens.moc"
