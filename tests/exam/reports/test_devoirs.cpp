#include "common/school/Titres.h"
#include "exam/reports/Devoirs.h"
#include "exam/reports/OccupationSalles.h"
#include "platform/Classeur.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Modeles.h"
#include "tests/Pdf.h"
#include "tests/exam/PetiteEcole.h"
#include "tests/school/Epreuves.h"

using namespace Vodura;
using enum SemaineExamen;

namespace
{
struct Ecole : Banc
{
    Ecole()
    {
        Ouvrir(contexte);
        Petite_Ecole(contexte.base);
        contexte.base.Ecrire(   // letters call to nothing that is over
            "UPDATE `Dat_Exam` SET `Semaine1`=replace(`Semaine1`, 2027, 2083), `Semaine2`=replace(`Semaine2`, 2027, 2083)");
        grille.lignes = {{480, 90}, {585, 90}};
    }
    void Poser(const ExamenEssai& examen) { Poser_Examen(contexte.base, examen); }
    Convocation Convoquer(const QString& nom, const ChoixDevoirs& choix = {1}) const
    {
        return Devoirs(contexte, choix).Construire_Texte_Convocation(nom);
    }

    Contexte contexte;
    Grille grille;
};
}

class TestDevoirs : public QObject
{
    Q_OBJECT

private slots:
    void Les_Taches_Se_Suivent_Dans_Le_Temps()
    {
        Ecole e;
        e.Poser({"1A", "Mercredi1", "Droit", {"S2", "S3"}, {"Mrad", "N'Diaye", "N'Diaye"}, {}, "08:30", 100, false, 1, Examen2});
        e.Poser({"2B", "Jeudi2", "Chimie", {"S1"}, {"N'Diaye"}, {}, "09:45", 120});
        e.Poser({"1A", "Lundi1", "Analyse", {"S1"}, {"n'diaye"}, {"Haddad", "Mrad", "Zouari\\N'Diaye"}, "08:00"});
        const Convocation convocation = e.Convoquer(" N'Diaye ");
        QCOMPARE(convocation.Titre_Enseignant, "Mr N'Diaye Omar");
        QCOMPARE(convocation.courriel, "omar@ecole.tn");
        QCOMPARE(convocation.lignes,
            QStringList({
                "Surveillance\tLundi  04/01/2083\t08:00\t1A\tAnalyse\t1,5 H\tS1",
                "Responsabilité\tLundi  04/01/2083\t08:00\t1A\tAnalyse\t1,5 H\tS1",
                "Surveillance\tJeudi  07/01/2083\t09:45\t2B\tChimie\t2 H\tS1",
                "Surveillance\tMercredi  13/01/2083\t08:30\t1A\tDroit\t1,67 H\tS2, S3",
            }));

        e.contexte.textes.langue = Langue::Anglais;
        const Devoirs lettre(e.contexte, {}, Devoirs::Lettre);
        QCOMPARE(lettre.Construire_Texte_Convocation("N'Diaye").lignes, convocation.lignes);
        e.contexte.textes.langue = Langue::Francais;

        const auto nombre = [&](const ChoixDevoirs& choix) { return e.Convoquer("N'Diaye", choix).lignes.size(); };
        QCOMPARE(nombre({.Chk_Sur = false}), 1);
        QCOMPARE(nombre({.Chk_Sur = false, .Chk_Res = false}), 0);
        QCOMPARE(nombre({.Chk_SS = {false, true, false, false}}), 1);
        QCOMPARE(nombre({.Chk_SS = {}}), 4);
        QCOMPARE(nombre({.tranche = 2}), 0);
        QCOMPARE(e.Convoquer("N'Diaye", {.Chk_Classe = false, .Chk_Matiere = false, .Chk_indH = false, .Chk_Salle = false}).lignes[1],
            "Responsabilité\tLundi  04/01/2083\t08:00\t\t \t \t. ");

        // From an English window a letter stays French, a list does not.
        e.contexte.textes.langue = Langue::Anglais;
        for (const auto& [support, mot] : {std::pair{Devoirs::Lettre, "Surveillance"}, {Devoirs::Liste, "Invigilation"}})
            QCOMPARE(Devoirs(e.contexte, {1}, support).Construire_Texte_Convocation("N'Diaye").lignes[0].section('\t', 0, 0), mot);
    }

    void Une_Lettre_Appelle_Une_Fois_A_Chaque_Examen_A_Venir()
    {
        Ecole e;
        const QDate lundi = Debut_Semaine(QDate::currentDate(), 0);
        e.contexte.base.Ecrire("UPDATE `Dat_Exam` SET `Semaine1`=?, `Semaine2`=?", {lundi.addDays(-7), lundi.addDays(7)});
        e.Poser({"1A", "Lundi1", "Droit", {"S1"}, {"Mrad"}});
        for (const auto& [classe, salle] : {std::pair{"1A", "S1"}, {"2B", "S2"}})
            e.Poser({classe, "Mardi1", "Chimie", {salle}, {"Mrad"}, {}, "08:00", 90, true, 1, Examen2});
        const QStringList lignes = Devoirs(e.contexte, {1}, Devoirs::Lettre).Construire_Texte_Convocation("Mrad").lignes;
        QCOMPARE(
            lignes, QStringList{lundi.addDays(8).toString("'Surveillance\tMardi  'dd/MM/yyyy'\t08:00\t1A/2B\tChimie\t1,5 H\tS1, S2'")});
        QCOMPARE(e.Convoquer("Mrad").lignes.size(), 2);   // lists tell all
        e.contexte.textes.langue = Langue::Arabe;
        e.contexte.base.Ecrire("UPDATE `Classe` SET `Nom_Ar`='قسم'");
        QCOMPARE(e.Convoquer("Mrad").lignes.size(), 2);   // both classes sit the second exam: it is one duty
    }

    void Chaque_Semestre_A_Ses_Dates_Et_Un_Trou_Ne_Coupe_Rien()
    {
        Ecole e;
        e.Poser({"1A", "Mardi1", "Droit", {"S1"}, {"Haddad"}, {}, "08:00"});
        e.Poser({"1A", "Mardi1", "Gestion", {"S1"}, {"Haddad"}, {}, "08:00", 90, false, 2});
        e.Poser({"1A", "Mardi1", "Chimie", {"S1"}, {"Haddad"}, {}, "08:00", 90, false, 3});   // of a semester that was deleted
        e.contexte.base.Ecrire("UPDATE EXAMEN SET Durée=NULL, Salle=NULL WHERE Tranche=1");
        QCOMPARE(e.Convoquer("Haddad", {0}).lignes,
            QStringList({
                "Surveillance\tMardi  05/01/2083\t08:00\t1A\tDroit\t \t",
                "Surveillance\tMardi  25/05/2083\t08:00\t1A\tGestion\t1,5 H\tS1",
            }));
    }

    void Un_Inconnu_N_Herite_De_Personne()
    {
        Ecole e;
        const Devoirs devoirs(e.contexte, {.Chk_GR = true});
        QCOMPARE(devoirs.Construire_Texte_Convocation("Haddad").Titre_Enseignant, "Mme Haddad Amel\r\n (Assistant   permanent   )");
        const Convocation inconnu = devoirs.Construire_Texte_Convocation("Keller A.");
        QCOMPARE(inconnu.Titre_Enseignant.section('\r', 0, 0).trimmed(), "Keller A.");
        QCOMPARE(inconnu.courriel, "");
    }

    // An office that types no first names tells namesakes by their initials.
    void Deux_Homonymes_Gardent_L_Initiale_Qui_Les_Distingue()
    {
        Ecole e;
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`, `Prénom`) VALUES ('Triki M.', 'Mr', NULL), ('Triki S.', 'Mr', "
                               "'Sami'), ('Triki Ali B.', 'Mr', 'Ali')");
        for (const auto& [nom, titre] :
            {std::pair("Triki M.", "Mr Triki M."), {"Triki S.", "Mr Triki Sami"}, {"Triki Ali B.", "Mr Triki Ali B."}}) {
            QCOMPARE(Titres::Lire(e.contexte, Libelles(e.contexte), {.genre = Vue::Enseignant, .nom = nom}).Titre, titre);
            QCOMPARE(e.Convoquer(nom).Titre_Enseignant.simplified(), titre);
        }
    }

    void Le_Fichier_Des_Charges_Tait_Qui_N_En_A_Pas()
    {
        Ecole e;
        e.Poser({"1A", "Lundi1", "Droit", {"S1"}, {"Mrad"}, {}, "08:00"});
        e.Poser({"1A", "Lundi1", "Droit", {"S2"}, {"Mrad"}, {}, "08:00"});
        const auto charges = ChargesExamens::Generer_Charges_Examens(e.contexte.textes, Devoirs(e.contexte, {1}), {"Haddad", "Mrad"});
        const QString debut = "Surveillance\tLundi  04/01/2083\t08:00\t1A\tDroit\t1,5 H\t";
        QCOMPARE(charges.liste,
            QStringList({"\t\t\t Charge des Enseignants", "", "Mme Haddad Amel", "", "Mr Mrad Sami", debut + "S1", debut + "S2"}));
        charges.Ecrire();
        QCOMPARE(Fichiers::Lire_Texte(e.Chemin("ChargesEx.txt")),
            "Mr Mrad Sami\r\n" + debut + "S1\r\n" + QString(debut.size(), ' ') + "\\S2\r\n");
    }

    void Les_Salles_D_Un_Jour_Vont_Seance_Par_Seance()
    {
        Ecole e;
        e.Poser({"1A", "Mardi2", "Analyse", {"S2"}, {"Zouari", "N'Diaye"}});
        e.Poser({"1A", "Mardi1", "Droit", {"S5", "S4"}, {"Zouari"}, {"Mrad"}, "08:30"});   // who is summoned, to each room, at its hour
        e.Poser({"2B", "Mardi1", "", {"S4"}});                                             // its subject was deleted
        e.Poser({.classe = "2B", .place = "Mardi2", .matiere = "Droit", .salles = {"S1"}, .duree = 120});
        e.Poser({.classe = "2B", .place = "Mardi1", .matiere = "Chimie", .salles = {"S3"}, .semaine = Controle1});
        OccupationSalles occupation{.jour = 2, .derniere = 2};
        QCOMPARE(occupation.Occupation_Salles(e.contexte, e.grille),
            QStringList({"", "Séance S1\t08h00", "S4\tPremière\t1A\t08:30 1,5h\tDroit\t\t\t\t\t\tZouari\tMrad",
                "S5\tPremière\t1A\t08:30 1,5h\tDroit\t\t\t\t\t\tZouari\tMrad", "", "Séance S2\t09h45",
                "S1\tSeconde\t2B\t 2h\tDroit\t\t\t\t\t\t \t", "S2\tPremière\t1A\t 1,5h\tAnalyse\t\t\t\t\t\tZouari/N'Diaye\tHaddad/Mrad"}));
        occupation = {.ChkDeuxS = true, .jour = 2, .Chk_Sur = false, .Chk_Res = false};
        QCOMPARE(occupation.Occupation_Salles(e.contexte, e.grille)[2], "S3\tSeconde\t2B\t 1,5h\tChimie\t\t\t\t\t\t");
    }

    void Le_Calendrier_Suit_Les_Enseignants_Montres_data()
    {
        QTest::addColumn<bool>("surveillants");
        QTest::addColumn<QString>("fichier");
        QTest::addColumn<QString>("titre");
        QTest::addColumn<QString>("colonnes");
        // clang-format off
        QTest::newRow("both") << true << "Mardi.xlsx" << "CALENDRIER DES EXAMENS Semestre 1" << "SURVEILLANTS|RESPONSABLES|Zouari|Haddad/ Mrad";
        QTest::newRow("responsible") << false << "MardiR.xlsx" << "CALENDRIER DES EXAMENS Semestre 1 ( RESPONSABLES )" << "RESPONSABLES||Haddad/ Mrad|";
        // clang-format on
    }

    void Le_Calendrier_Suit_Les_Enseignants_Montres()
    {
        QFETCH(bool, surveillants);
        Ecole e;
        Installer_Modeles();
        const auto bureautique = Classeur::Garder_Ouvert();
        e.Poser({"1A", "Mardi1", "Analyse", {"S2"}, {"Zouari"}});
        const OccupationSalles occupation{.jour = 2, .derniere = 2, .Chk_Sur = surveillants};
        const QString chemin = occupation.Dido_Occupation_Excel(
            e.contexte, occupation.Occupation_Salles(e.contexte, e.grille), {"Semestre 1", "Semaine", {2083, 1, 5}}, e.Chemin("Dido"));
        QTEST(QFileInfo(chemin).fileName(), "fichier");

        const Classeur classeur(chemin);
        const auto lire = [&](const QStringList& cellules) {
            QStringList textes;
            for (const QString& cellule : cellules)
                textes << classeur.Lire(cellule)[0][0].toString().trimmed();
            return textes.join('|');
        };
        QTEST(lire({"B2"}), "titre");
        QTEST(lire({"K8", "L8", "K10", "L10"}), "colonnes");
        QCOMPARE(lire({"C5", "A9", "B9", "A10", "D10", "E10", "A12"}), "Mardi 05/01/2083|Séance S1|08h00|S2|1,5h|Analyse|Séance S2");
    }

    void Aucune_Page_Du_Calendrier_Ne_Coupe_Une_Seance()
    {
        Ecole e;
        Installer_Modeles();
        const auto bureautique = Classeur::Garder_Ouvert();
        for (const auto& [place, matiere, nombre] :
            {std::tuple{"Mardi1", "Droit", 20}, {"Mardi2", "Chimie", 20}, {"Mardi3", "Analyse", 60}})
            for (int rang = 0; rang < nombre; ++rang)
                e.Poser({QString::number(rang), place, matiere, {"S1"}});
        const OccupationSalles occupation{.jour = 2, .derniere = 3};
        const QStringList lignes = occupation.Occupation_Salles(e.contexte, e.grille);
        const Classeur classeur(
            occupation.Dido_Occupation_Excel(e.contexte, lignes, {"Semestre 1", "Semaine", {2083, 1, 5}}, e.Chemin("Dido")));
        const QStringList pages = Lire_Pdf(classeur.En_Pdf(), "-layout").split('\f', Qt::SkipEmptyParts);
        QCOMPARE(pages.size(), 4);   // a session that fills more than a page begins where the one before it ends
        QCOMPARE(pages[0].count("Droit"), 20);
        QCOMPARE(pages[1].count("Chimie"), 20);
        QVERIFY(pages[1].contains("Analyse"));
    }
};

ESSAI(TestDevoirs)
#include "test_devoirs.moc"
