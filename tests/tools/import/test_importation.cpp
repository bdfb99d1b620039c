#include "common/run/Billet.h"
#include "common/run/Numerotes.h"
#include "platform/Programmes.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Grilles.h"
#include "tests/ToutLeReste.h"
#include "tools/import/Importation.h"

#include <QClipboard>
#include <QFileDialog>
#include <QMenu>

namespace
{
struct Essai : FenetreEssai<Import::Importation>
{
    explicit Essai(const QString& ligne)
    {
        Ouvrir(LigneCommande(ligne));
        source = Trouver<Tableau>("Flex2");
        destination = Trouver<Tableau>("Flex1");
    }

    static void Cliquer_Cellule(Tableau* grille, int ligne, int colonne, Qt::KeyboardModifiers touches = {})
    {
        QTest::mouseClick(grille->window()->windowHandle(), Qt::LeftButton, touches, Sur_Cellule(grille, ligne, colonne));
    }

    // The box stays open: the next act of the user must take its text.
    void Saisir(const QString& grille, int colonne, const QString& texte) const
    {
        Cliquer_Cellule(Trouver<Tableau>(grille), 0, colonne);
        QCOMPARE(QApplication::focusWidget()->objectName(), grille == "Flex1" ? "Text4" : "Text5");
        Ecrire(QApplication::focusWidget(), texte);
    }

    void Charger(const QString& nom, const QString& texte) const
    {
        Fichiers::Ecrire_Texte(banc.Chemin(nom), texte);
        Taper("Text1", banc.Chemin(nom));
        QTest::keyClick(Trouver("Text1"), Qt::Key_Return);
    }

    void Menu(const QString& nom) const { Trouver<QAction>(nom)->trigger(); }
    void Coller(const QString& texte, const QString& commande = "Coller") const
    {
        QApplication::clipboard()->setText(texte);
        Menu(commande);
    }
    QString Presser(const QString& bouton, QMessageBox::StandardButton reponse = QMessageBox::Ok) const
    {
        return Message([&] { Cliquer(bouton); }, reponse);
    }
    QString Etiquette(const QString& nom) const { return Trouver<QLabel>(nom)->text(); }

    Tableau *source, *destination;
};
}

class TestImportation : public QObject
{
    Q_OBJECT

private slots:
    void Importe_Un_Fichier_Entier()
    {
        Essai e("Table=Salles ^Nom|^Places|");
        QCOMPARE(e.fenetre->windowTitle(), "Salles");
        QVERIFY(!e.Trouver("Command6")->isEnabled());
        QString texte = "Salle;Places\n";
        for (int n = 1; n <= 30; ++n)
            texte += QStringLiteral("S%1;%2\n").arg(n).arg(10 + n);
        e.Charger("salles.csv", texte + "S3;1\n");
        QCOMPARE(e.source->Nb_Lignes(), 20);
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex3", 5, "3");
        e.Saisir("Flex1", 2, "2");
        e.Cliquer("Command4");
        QCOMPARE(e.Etiquette("Label2"), "31");
        Dans(
            "FrmBilan", [&] { e.Cliquer("Command1"); },
            [](QWidget* bilan) {
                const std::vector<QStringList> lignes = Trouver<Tableau>(bilan, "Remarques")->Lignes();
                Cliquer(bilan, "Fermer");
                QCOMPARE(lignes, std::vector<QStringList>({{"32", "Ligne refusée", "Nom", "S3", "cette valeur existe déjà."}}));
            });
        QCOMPARE(e.Etiquette("Label4"), "30");
        QVERIFY(!e.Trouver("Command1")->isEnabled());   // not twice
        QCOMPARE(e.Compter("Salle", "`Zone`=3 AND `Places`>10"), 30);

        // A change in the preview is not passed over in silence.
        Attendre("Importation");
        Double_Cliquer(e.source, 1, 0);
        Ecrire(Trouver(e.source, "Txt"), "Labo");
        e.Presser("Command4", QMessageBox::Yes);
        QCOMPARE(e.Etiquette("Label2"), "19");
        QCOMPARE(e.destination->Texte(1, 1), "Labo");
        for (const auto& [reponse, lignes] : {std::pair(QMessageBox::No, 20), {QMessageBox::Yes, 32}}) {
            Attendre("Importation");
            e.Presser("Chk_Tout_Lire", reponse);
            QCOMPARE(e.source->Nb_Lignes(), lignes);
            QCOMPARE(e.Trouver<QAbstractButton>("Chk_Tout_Lire")->isChecked(), lignes > 20);
        }
    }

    void Un_Fichier_Nomme_Sans_Entree_Se_Montre_Avant_D_Etre_Pris()
    {
        Essai e("Table=Salles ^Nom|");
        e.Charger("salles.csv", "Nom\nA1\nA2\n");
        e.Saisir("Flex1", 1, "1");
        Fichiers::Ecrire_Texte(e.banc.Chemin("autres.csv"), "Nom\nB1\nB2\n");
        e.Taper("Text1", e.banc.Chemin("autres.csv"));
        e.Cliquer("Command4");
        QCOMPARE(Colonne_De(e.source, 0), QStringList({"Nom", "B1", "B2"}));
        QCOMPARE(e.destination->Texte(1, 1), "B1");
    }

    void Colle_Verifie_Et_Retouche()
    {
        Essai e("Table=Enseignants ^Nom|");
        e.Coller("Ali;Mr\nEva\t\nIda\tmme\nZoé");
        QCOMPARE(Colonne_De(e.source, 0), QStringList({"1", "2", "3", "4"}));
        Essai::Cliquer_Cellule(e.Trouver<Tableau>("Flex4"), 0, 2);
        auto* listes = e.Trouver<QMenu>("Test_Combo");
        QTRY_VERIFY(listes->isVisible());
        QTest::mouseClick(listes, Qt::LeftButton, {}, listes->actionGeometry(e.Trouver<QAction>("Civilité")).center());
        e.Cliquer("KiFlaXP1");
        QCOMPARE(e.Etiquette("LabNConformes"), "3");
        QTest::keyClicks(e.Trouver<QComboBox>("Combo2(2)"), "Melle");   // by way of "Mr"
        QCOMPARE(Colonne_De(e.source, 2), QStringList({"Mr", "Melle", "mme", "Melle"}));

        Essai::Cliquer_Cellule(e.source, 0, 2);
        Dans(
            "Frmremplace", [&] { e.Menu("Remplacer"); },
            [](QWidget* dialogue) {
                Ecrire(Trouver<QComboBox>(dialogue, "Combo1")->lineEdit(), "mme");
                Remplir(dialogue, "Text1", "Mme");
                Cliquer(dialogue, "Command1");
            });
        QCOMPARE(Avis(), "Valeurs remplacées : 1");
        Attendre("Importation");
        e.Cliquer("KiFlaXP1");
        QCOMPARE(e.Etiquette("LabNConformes"), "0");

        Essai::Cliquer_Cellule(e.source, 2, 3);
        e.Coller("A\r\n\r\n", "Coller_Ici");
        e.Menu("Uniformiser");
        QCOMPARE(Colonne_De(e.source, 3), QStringList({"", "", "A", "A", "A"}));
        Essai::Cliquer_Cellule(e.source, 3, 3);
        Essai::Cliquer_Cellule(e.source, 4, 4, Qt::ShiftModifier);
        e.Menu("Suprimer_Sel");
        QCOMPARE(Colonne_De(e.source, 3), QStringList({"", "", "A", "", ""}));
        e.Menu("Sruprime_Ligne");   // where the selection began
        QCOMPARE(Colonne_De(e.source, 1), QStringList({"Ali", "Eva", "Ida", ""}));

        // Neither the numbers over the grid nor its empty last row are records, and its cells are fields whatever the delimiter.
        e.Cliquer("Check3");
        e.Cliquer("Option2");
        e.Saisir("Flex1", 1, "2");
        e.Saisir("Flex1", 2, "3");
        e.Saisir("Flex3", 7, "secret");
        e.Cliquer("Command4");
        Double_Cliquer(e.source, 0, 1);
        Ecrire(Trouver(e.source, "Txt"), "Aly");
        QVERIFY(e.Presser("Command1").contains("Tester"));   // what was typed since is not passed over
        Attendre("Importation");
        e.Cliquer("Command4");
        QVERIFY(e.Presser("Command1").endsWith(": 3"));
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Ida' AND `Situa`='Mme' AND `motpasse` LIKE '$argon2%'"), 1);

        for (const char* liste : {"Omar", "Lina\nNour"})   // the next list, in two parts
            e.Coller(liste);
        QCOMPARE(Colonne_De(e.source, 0) + Colonne_De(e.source, 1), QStringList({"1", "2", "3", "Omar", "Lina", "Nour"}));
    }

    // As spreadsheets write them where a comma is no decimal sign, with a title over the heads.
    void Lit_Des_Valeurs_Separees_Par_Des_Virgules()
    {
        Essai e("Table=Salles ^Nom|");
        e.Charger("salles.csv", "Liste des salles\nNom,Places\n\"S1, Tunis\",30\n\"S2, Sfax\",40\n");
        QCOMPARE(e.source->Lignes()[2].mid(0, 2), QStringList({"\"S1, Tunis\"", "30"}));
        e.Saisir("Flex1", 1, "1");
        e.Cliquer("Command4");
        QCOMPARE(Colonne_De(e.destination, 1, 1), (QStringList{"S1, Tunis", "S2, Sfax"}));
        for (const char* texte :
            {"Liste des salles\nNom;Places\nS3, Sousse;30\nS4, Sfax;40\n",   // commas, semicolons and breaks in the texts
                "Rooms\n\"Name\",\"Places\"\n\"S3, Sousse\",\"30; 31\"\n\"S4,\nSfax\",\"40\"\n",
                "Nom\tPlaces\nالاسم\tالمقاعد\nS3, Sousse\t30;\nS4, Sfax\t40\n"}) {
            e.Charger("salles.csv", texte);
            e.Cliquer("Command4");
            QCOMPARE(Colonne_De(e.destination, 1, 1), (QStringList{"S3, Sousse", "S4, Sfax"}));
        }
        e.Charger("salles.csv", "Nom;Places\nS1;30\nNom;Places\nS2;40\n");   // the titles come again over a second part
        e.Cliquer("Command4");
        QCOMPARE(Colonne_De(e.destination, 1, 1), (QStringList{"S1", "S2"}));
    }

    // The free row under a paste is no record where the names stand in the first column, even if these are numbers themselves.
    void Un_Point_Virgule_Reste_Entre_Les_Tabulations()
    {
        Essai e("Table=Salles ^Nom|");
        e.Charger("salles.txt", "Nom\tLieu\nS1\tTunis; Sfax\n");
        QCOMPARE(e.source->Lignes()[1].mid(0, 3), QStringList({"S1", "Tunis; Sfax", ""}));
        e.Coller("S2\tTunis; Sfax\r\nS3;Sousse\r\n\"Salle\n4\"\tSfax\r\n");   // a spreadsheet's cell of two lines
        QCOMPARE(e.source->Lignes()[4].mid(1, 2), QStringList({"Salle 4", "Sfax"}));
        QCOMPARE(e.source->Lignes()[2].mid(1, 3), QStringList({"S2", "Tunis; Sfax", ""}));
        QCOMPARE(e.source->Lignes()[3].mid(1, 2), QStringList({"S3", "Sousse"}));
    }

    void Coller_Ici_N_Invente_Aucune_Ligne()
    {
        Essai e("Table=Salles ^Nom|");
        e.Coller("1\n2\n", "Coller_Ici");
        Essai::Cliquer_Cellule(e.source, 0, 1);
        e.Coller("30\n40\n50\n", "Coller_Ici");
        QCOMPARE(Colonne_De(e.source, 0), QStringList({"1", "2", "", ""}));
        QCOMPARE(Colonne_De(e.source, 1), QStringList({"30", "40", "50", ""}));
        QApplication::clipboard()->setText("A\t60\nB\t70\n");
        Essai::Cliquer_Cellule(e.source, 1, 1);
        QTest::keyClick(e.fenetre->windowHandle(), Qt::Key_V, Qt::ControlModifier);
        QCOMPARE(Colonne_De(e.source, 1) + Colonne_De(e.source, 2), QStringList({"30", "A", "B", "", "", "60", "70", ""}));

        Message([&] { e.Charger("salles.txt", "Nom;Places\nS1;\nS2;\n"); });
        Attendre("Importation");
        Essai::Cliquer_Cellule(e.source, 1, 1);
        e.Coller("30\n40\n", "Coller_Ici");
        e.Saisir("Flex1", 1, "1");
        e.Presser("Command4", QMessageBox::Yes);
        QCOMPARE(e.Etiquette("Label2"), "2");

        QVERIFY(Message([&] { e.Menu("Supprimer"); }).contains("lignes"));
        Attendre("Importation");
        e.Coller("S1\nS2\n");
        Essai::Cliquer_Cellule(e.source, 1, 2);
        e.Coller("30\n", "Coller_Ici");
        QCOMPARE(Colonne_De(e.source, 0), QStringList({"1", "2", "3"}));
    }

    void Relit_Exporte_Et_Reimporte()
    {
        Essai e({});
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`, `TauxHTP`) VALUES ('D''Arc', 'secret', 7.5)");
        QVERIFY(!e.Trouver("Command7")->isEnabled());
        e.Cliquer("Command5");
        QCOMPARE(e.Trouver<QComboBox>("Combo1")->findData("Privileges"), -1);
        e.Choisir("Combo1", "Enseignants");
        e.Cliquer("Command6");
        QCOMPARE(e.Etiquette("Label4"), "1");
        e.Cliquer("Command7");
        QCOMPARE(e.source->Texte(0, 30), "7.5");

        // The workbook beside the text is somebody's work.
        Fichiers::Ecrire(e.banc.Chemin("liste.xlsx"), "mine");
        const auto enregistrer = [&] {
            Dans(
                "CDlg1", [&] { e.Menu("Enregistrer"); }, [&](QWidget* dialogue) { Nommer_Fichier(dialogue, e.banc.Chemin("liste")); });
        };
        QVERIFY(Message(enregistrer, QMessageBox::No).contains("Seul le texte"));
        QCOMPARE(Fichiers::Lire(e.banc.Chemin("liste.xlsx")), "mine");
        const QString exporte = Fichiers::Lire_Texte(e.banc.Chemin("liste.txt"));
        QVERIFY(exporte.startsWith("1\tD'Arc\t") && exporte.endsWith("\t7.5\t\t\r\n") && !exporte.contains("secret"));

        // The rows go to the table that they were made for, not to the one that the list shows by now.
        Attendre("Importation");
        e.Choisir("Combo1", "Salles");
        e.Cliquer("Check2");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Sassi')");
        const QString question = e.Presser("Command1", QMessageBox::Cancel);
        QVERIFY2(question.count("Sassi") == 2 && question.contains("autre poste") && !question.contains("D'Arc"), qPrintable(question));
        QCOMPARE(e.Compter("Enseignant"), 2);
        Attendre("Importation");
        e.Presser("Command1");
        QVERIFY(!e.Trouver<QAbstractButton>("Check2")->isChecked());
        QCOMPARE(e.Compter("Enseignant"), 1);
        QCOMPARE(e.Compter("Enseignant", "`Nom`='D''Arc' AND `motpasse`='secret' AND `TauxHTP`=7.5"), 1);
        QCOMPARE(e.Compter("Salle"), 0);
        Attendre("Importation");
        e.Cliquer("Command6");
        QCOMPARE(e.destination->Nb_Lignes(), 1);
        QVERIFY(!e.Trouver("Command1")->isEnabled());
    }

    void Une_Liste_Sans_Cartes_Importee_Deux_Fois_Y_Est_Une_Fois()
    {
        Essai e("Table=Etudiants ^Nom|");
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL1')");
        e.Charger("liste.txt", "Nom;Classe\nAli;GL1\nBenabderrahmane Mohamed Amine;GL1\n");
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex1", 4, "2");
        e.Saisir("Flex1", 8, "99");
        e.Cliquer("Command4");
        QCOMPARE(e.destination->Texte(2, 3), "Mohamed Amine");
        e.Presser("Command1");
        Attendre("Importation");
        e.Cliquer("Command4");
        Dans(
            "FrmBilan", [&] { e.Cliquer("Command1"); }, [](QWidget* bilan) { Cliquer(bilan, "Fermer"); });
        QCOMPARE(e.Compter("Etudiant"), 2);
        QCOMPARE(e.Compter("Etudiant", "`Prénom`='Mohamed Amine'"), 1);
    }

    void Les_Classes_Qui_N_Existent_Pas_Sont_Dites_Au_Test()
    {
        Essai e("Table=Etudiants ^Nom|");
        e.Charger("liste.txt",
            "Carte;Nom;Classe\nA1;Ali;1re66\nA2;Eva;1re06\nA3;Ida;1RE66\nA4;Zoé;الأولى 6\nA5;Amel;\nA6;Eva;6e\nA7;Nour;الثانية علوم رياضية ب\n");
        for (const auto& [champ, colonne] : {std::pair{8, "1"}, {1, "2"}, {4, "3"}})
            e.Saisir("Flex1", champ, colonne);
        QVERIFY(e.Presser("Command4").contains("\n6e (1)\n"));   // also where there are no classes yet
        e.contexte.base.Ecrire(
            "INSERT INTO `Classe` (`Nom`, `Nom_Ar`) VALUES ('1re06', 'الأولى 6'), ('6E', NULL), ('الثانية علوم رياضية', NULL)");
        const QString dit = e.Presser("Command4");
        for (const char* ligne : {"1re66 (2)", "6e / 6E (1)\nالثانية علوم رياضية ب / الثانية علوم رياضية (1)", "6 : Amel"})
            QVERIFY2((dit + "\n\n").contains(QString(":\n\n%1\n\n").arg(ligne)), qPrintable(dit));
        QCOMPARE(e.Trouver<QAbstractButton>("Command2")->text(), "Annuler");
        Dans(
            "FrmBilan", [&] { e.Cliquer("Command1"); }, [](QWidget* bilan) { Cliquer(bilan, "Fermer"); });
        QCOMPARE(e.Trouver<QAbstractButton>("Command2")->text(), "Fermer");
        QCOMPARE(e.Compter("Etudiant"), 7);
    }

    void Le_Test_Dit_Ce_Qui_N_Est_Pas_Une_Fiche_Et_Qui_Y_Serait_Deux_Fois()
    {
        Essai e("Table=Etudiants ^Nom|");
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re A'), ('1re B')");
        e.contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`, `Classe`) VALUES ('Ben Ali Sami', '11', '1re A')");
        e.Charger("liste.csv",
            "Classe : 1re A;;\nN°;Matricule;Nom et prénom\n1;17;BEN ALI Sami\nEffectif : 1;;\nClasse : 1re B;;\nN°;Matricule;Nom et prénom\n"
            "1;12;Zidi Mona\n");
        e.Saisir("Flex1", 1, "3");
        e.Saisir("Flex1", 8, "2");
        const QString dit = e.Presser("Command4");
        QVERIFY2(dit.endsWith(":\n\n3 : BEN ALI Sami : 17 / 11"), qPrintable(dit));
        QCOMPARE(Avis(),
            "Lignes laissées de côté, jusqu'aux titres : 1\nTitres et totaux laissés de côté : 3\n"
            "Classes lues dans les titres : 1re A (1), 1re B (1)");
        QCOMPARE(Colonne_De(e.destination, 4, 1), QStringList({"1re A", "1re B"}));
        Attendre("Importation");
        Dans(
            "FrmBilan", [&] { e.Cliquer("Command1"); },
            [](QWidget* bilan) {
                QCOMPARE(Colonne_De(Trouver<Tableau>(bilan, "Remarques"), 0), QStringList({"4", "5", "6"}));
                Cliquer(bilan, "Fermer");
            });
        QCOMPARE(e.Compter("Etudiant", "`Nom`='Zidi Mona' AND `Classe`='1re B'"), 1);
    }

    void Le_Test_Nomme_Qui_Pourrait_Etre_Un_Autre()
    {
        Essai e("Table=Enseignants ^Nom|");
        e.Charger("liste.csv", "Nom;Prénom\nM. BEN ALI;Sami\nMme BEN ALI;Mona\n");
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex1", 3, "2");
        QVERIFY(e.Presser("Command4").endsWith(":\n\n2 : BEN ALI S. (Sami)\n3 : BEN ALI M. (Mona)"));
        Attendre("Importation");
        e.Presser("Command1");
        QCOMPARE(e.Compter("Enseignant", "`Nom`='BEN ALI M.' AND `Situa`='Mme'"), 1);
        // Another list turned the names round. "Sassi M." isn't "M. Sassi".
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Amri Eva'), ('Sassi')");
        e.Charger("liste.csv", "Nom et prénom\nBen Ali Mona\nZidi Ida\nEva Amri\nSassi M.\n");
        QVERIFY(e.Presser("Command4").endsWith(":\n\n2 : Ben Ali Mona / BEN ALI M.\n4 : Eva Amri / Amri Eva"));

        e.Ouvrir(LigneCommande("Table=Etudiants ^Nom|"));
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re A')");
        e.Charger("liste.csv", "Nom;Tél\n1re A;\nAli;98\nEva;\nIda;97\n");
        e.Saisir("Flex1", 1, "1");
        QVERIFY(e.Presser("Command4").endsWith(":\n\n4 : Eva"));
    }

    // Marks hang on the card: everybody behind the one who has left would have somebody else's.
    void Des_Numeros_D_Ordre_Pris_Pour_Des_Cartes_Sont_Dits()
    {
        Essai e("Table=Etudiants ^Nom|");
        e.contexte.base.Ecrire(
            "INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`) VALUES ('Abid', 'Ali', '1'), ('Baccar', 'Eva', '2'), "
            "('Dridi', 'Zoé', '3'), ('Essid', 'Amel', '4'), ('Fradj', 'Ines', '5'), ('Gharbi', 'Sami', '6'), ('Hamdi', 'Nour', '7'), "
            "('Hamdi', 'Nour', '8')");
        e.contexte.base.Ecrire("INSERT INTO `Notes` (`Id_Et`) VALUES (1), (8)");
        e.Charger("liste.txt",
            "N°;Nom;Prénom\n1;Baccar;Eva\n2;Chaabane;Ida\n3;Dridi-Sassi;Zoé\n4;Essid Amel;\n5;Fradj;\n1;Abid;Ali\n6;Gharbi;Adem\n6;Gharbi;Sami\n");
        for (const auto& [champ, colonne] : {std::pair{8, "1"}, {1, "2"}, {3, "3"}})
            e.Saisir("Flex1", champ, colonne);
        e.Cliquer("Command4");
        e.Cliquer("Check2");
        const QString question = e.Presser("Command1", QMessageBox::Cancel);
        QVERIFY2(question.contains("perdront leurs notes : 1\n"), qPrintable(question));   // the last one: the card 1 comes back
        QVERIFY(question.endsWith(
            ":\n\nAbid Ali (1) / Baccar Eva\nBaccar Eva (2) / Chaabane Ida\nFradj Ines (5) / Fradj\nGharbi Sami (6) / Gharbi Adem"));
    }

    void Une_Premiere_Ligne_Sans_Titre_N_Est_Pas_Laissee_En_Silence()
    {
        Essai e("Table=Etudiants ^Nom|");
        for (const auto& [texte, dite] : {std::pair{"Nom;Classe\nAli;GL1\n", false}, {"Ali;GL1\nEva;GL1\n", true}}) {
            e.Charger("liste.txt", texte);
            e.Saisir("Flex1", 1, "1");
            e.Cliquer("Command4");
            QCOMPARE(Avis().endsWith("comme titre : Ali GL1"), dite);
            QVERIFY(Avis().startsWith("Etudiants sans classe : 1"));   // the column was forgotten
        }
        e.Charger("liste.txt", "Nom;Classe\nAli;GL1\nEva;\nIda;\n");   // a merged cell: a class for all would be wrong
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex1", 4, "2");
        QVERIFY(e.Presser("Command4").contains("Uniformiser"));
        QVERIFY2(!Avis().contains("sans classe"), qPrintable(Avis()));

        Essai matieres("Table=Matières ^Nom|");   // without a class, its coefficient counts for all
        matieres.Charger("matieres.txt", "Nom;Classe\nAlgo;GL1\nDroit;\n");
        matieres.Saisir("Flex1", 1, "1");
        matieres.Saisir("Flex1", 4, "2");
        const QString avis = matieres.Presser("Command4");
        QVERIFY2(avis.startsWith("Sans classe") && avis.contains("3 : Droit"), qPrintable(avis));
    }

    void Une_Colonne_Donnee_Remplace_La_Valeur_De_La_Liste_D_Avant()
    {
        Essai e("Table=Etudiants ^Nom|");
        e.Charger("liste.txt", "Nom;Classe\nAli;GL1\n");
        for (int fois = 0; fois < 2; ++fois) {   // also where it is the same column again
            e.Saisir("Flex3", 1, "Zed");
            e.Saisir("Flex1", 1, "1");
            e.Cliquer("Command4");
            QCOMPARE(e.Trouver<Tableau>("Flex1")->Texte(1, 1), "Ali");
        }

        // What is stored is what the test has shown: it warns of a class that the school lacks.
        e.Saisir("Flex1", 8, "99");
        e.Saisir("Flex3", 4, "GL9");
        QVERIFY(e.Presser("Command1").contains("pressez d'abord"));
        Attendre("Importation");
        QVERIFY(e.Presser("Command4").contains("GL9 (1)"));
        Attendre("Importation");
        e.Presser("Command1");
        QCOMPARE(e.Compter("Etudiant", "`Classe`='GL9'"), 1);
    }

    // One column after the other, under a session type that is typed.
    void Un_Plan_Garde_Son_Semestre_D_Un_Type_A_L_Autre()
    {
        Essai e("Table=Dido_Etudes ^Nom|");
        e.Charger("plan.csv", "Matière;Cours;TD\nAnalyse;2;1\n");
        e.Saisir("Flex1", 4, "1");
        e.Saisir("Flex3", 1, "2");
        e.Saisir("Flex3", 2, "GL1");
        for (const char* type : {"1", "2"}) {
            e.Saisir("Flex3", 3, type);
            e.Saisir("Flex1", 5, QString::number(QString(type).toInt() + 1));
            e.Cliquer("Command4");
            QVERIFY2(Avis().contains("GL1"), qPrintable(Avis()));
            e.Presser("Command1");
            Attendre("Importation");
        }
        QCOMPARE(e.Compter("Pl_Etude", "`Tranche`=2 AND `Catégorie`='GL1' AND `NombreSS`=3-`Type`"), 2);
    }

    void Une_Valeur_Donnee_Aux_Enregistrements_Relus_Est_Enregistree()
    {
        Essai e("Table=Enseignants ^Nom|");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Prénom`) VALUES ('Cherif', 'Omar'), ('Sassi', 'Emna')");
        e.Saisir("Flex1", 1, "1");   // for a list before
        e.Saisir("Flex3", 3, "Ali");
        e.Cliquer("Command7");
        e.Cliquer("Check2");
        e.Saisir("Flex3", 4, "INF");
        e.Presser("Command1");
        QCOMPARE(e.destination->Texte(1, 4), "INF");
        QCOMPARE(e.Compter("Enseignant", "`Département`='INF' AND `Prénom`<>'Ali'"), 2);
    }

    void Un_Nouvel_Enseignant_De_Meme_Nom_Est_Dit()
    {
        Essai e("Table=Enseignants ^Nom|");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Prénom`) VALUES ('Cherif', 'Omar'), ('Sassi', 'Emna')");
        e.Charger("liste.csv", "Nom;Prénom\nCherif;Salwa\nSassi;Émna\n");
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex1", 3, "2");
        e.Cliquer("Command4");
        e.Cliquer("Check2");
        const QString question = e.Presser("Command1", QMessageBox::Cancel);
        QVERIFY2(question.endsWith(":\n\nCherif Omar / Salwa"), qPrintable(question));
    }

    void Qui_Renonce_A_Numeroter_Les_Cartes_Garde_Celles_De_La_Liste()
    {
        Essai e("Table=Etudiants ^Nom|");
        e.contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`) VALUES ('Ali', 'A7')");
        e.Charger("liste.txt", "Nom;Carte\nAli;A7\nEva;A8\n");
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex1", 8, "2");
        e.Cliquer("Command4");
        e.Saisir("Flex1", 8, "99");
        e.Cliquer("Check2");
        e.Presser("Command1", QMessageBox::Cancel);
        Attendre("Importation");
        e.Saisir("Flex1", 8, "2");
        e.Presser("Command1", QMessageBox::Ok);
        QCOMPARE(e.Compter("Etudiant", "`CIN_Passeport` IN ('A7', 'A8')"), 2);
    }

    // A guest who gave a teacher a password would be that teacher.
    void Seul_L_Administrateur_Donne_Des_Mots_De_Passe()
    {
        Essai e("Table=Enseignants ^Nom|");
        e.contexte.base.Ecrire("UPDATE `Privileges` SET `motpasse`='sésame'");
        e.contexte.Connecter({"Zoé", Utilisateur::Etendu, 2, {}});
        e.Charger("liste.txt", "Nom;Mot\nAli;ouvre-toi\n");
        e.Saisir("Flex1", 1, "1");
        e.Saisir("Flex1", 7, "2");
        e.Cliquer("Command4");
        Dans(
            "frmLogin", [&] { e.Cliquer("Command1"); }, [](QWidget* connexion) { Cliquer(connexion, "cmdCancel"); });
        QCOMPARE(e.Compter("Enseignant"), 0);
        Attendre("Importation");
        e.Saisir("Flex1", 7, "0");
        e.Cliquer("Command4");
        e.Presser("Command1");
        QCOMPARE(e.Compter("Enseignant", "`Nom`='Ali' AND coalesce(`motpasse`, '')=''"), 1);
    }

    void Seul_L_Administrateur_Remplace_Les_Reglages_De_L_Ecole()
    {
        Essai e({});
        e.contexte.base.Ecrire("UPDATE `Privileges` SET `motpasse`='sésame'");
        e.contexte.base.Ecrire("INSERT INTO `Reglages` (`Nom`, `Valeur`) VALUES ('Essai', '1')");
        e.contexte.Connecter({"Zoé", Utilisateur::Etendu, 3, {}});
        e.Cliquer("Command5");
        e.Choisir("Combo1", "Réglages de l'école");
        e.Cliquer("Command6");
        e.Cliquer("Command7");
        e.Cliquer("Check2");
        Dans(
            "frmLogin", [&] { e.Cliquer("Command1"); }, [](QWidget* connexion) { Cliquer(connexion, "cmdCancel"); });
        QCOMPARE(e.Compter("Reglages", "`Nom`='Essai'"), 1);
    }

    // What the reports hide: fees from all but the direction, what tells of a student from guests.
    void Ne_Relit_Pas_Ce_Que_Les_Rapports_Cachent()
    {
        Essai e({});
        e.Cliquer("Command5");
        for (const auto& [table, dernier] :
            {std::pair{"Charges", 1}, {"Grades", 1}, {"Absences des étudiants", 3}, {"Questionnaires", 3}}) {
            e.Choisir("Combo1", table);
            e.Cliquer("Command6");
            e.contexte.Connecter({"Zoé", Utilisateur::Etendu, dernier + 1, {}});
            QVERIFY(e.Presser("Command7").contains("données privées"));
            Attendre("Importation");
            e.contexte.Connecter({"Zoé", Utilisateur::Etendu, dernier, {}});
            e.Cliquer("Command7");
        }
    }

    void Qui_Ne_Saisit_Pas_Les_Notes_N_En_Importe_Pas()
    {
        Essai e("Table=Notes ^Id_Et|^Matiere|^DS|");
        e.Charger("notes.txt", "Eleve;Matiere;DS\n1;Chimie;12\n");
        QCOMPARE(e.destination->model()->headerData(1, Qt::Horizontal).toString(), "Semestre");   // not its column's "Numéro"
        // Called "Coefficients", it was given a list's 5: the fifth set of weights, which counts 1.
        QCOMPARE(e.destination->model()->headerData(4, Qt::Horizontal).toString(), "N° de pondération");
        e.Saisir("Flex3", 1, "1");
        e.Saisir("Flex1", 2, "1");
        e.Saisir("Flex1", 3, "2");
        e.Saisir("Flex1", 6, "3");
        e.contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `CIN_Passeport`, `Classe`) VALUES ('Ali', 'A7', 'GL1')");
        e.Cliquer("Command4");
        QCOMPARE(Avis().section('\n', -1), "Classes qui reçoivent ces notes : GL1 (1)");   // the sheet's "N°" is another student's number
        e.contexte.Connecter({"Zoé", Utilisateur::Etendu, 1, {}});
        QCOMPARE(e.Presser("Command1"), "Votre privilège ne permet pas de saisir des notes : voyez l'administrateur.");
        QCOMPARE(e.Compter("Notes"), 0);
        e.contexte.Connecter({"Zoé", Utilisateur::Etendu, 2, {}});
        e.Presser("Command1");
        QCOMPARE(e.Compter("Notes"), 1);
    }

    // The same rights as where each is recorded by itself: a director places make-up sessions, and an agent erases late arrivals.
    void Qui_Ne_Retire_Pas_Une_Absence_N_En_Efface_Pas_La_Liste()
    {
        constexpr int directeur = 1, chef = 2, agent = 3;
        Essai e({});
        const QString noter = "Votre privilège ne permet pas de noter absences et présences : voyez l'administrateur.";
        const QString retirer = e.contexte.textes.Texte(Numerote::Retrait_Interdit);
        for (const auto& [table, titre, qui, refus] :
            std::initializer_list<std::tuple<const char*, const char*, int, QString>>{{"Abscence", "Absences", directeur, noter},
                {"Abscence", "Absences", agent, retirer}, {"Abscence", "Absences", chef, {}}, {"Retard", "Retards", directeur, noter},
                {"Retard", "Retards", agent, {}}, {"Ratrap", "Rattrapages", directeur, retirer}}) {
            e.contexte.Connecter({"Zoé", Utilisateur::Etendu, chef, {}});
            e.contexte.base.Ecrire("INSERT INTO " + Base::Nom(table) + " (`Classe`, `Seance`) VALUES ('GL1', 'Lundi1')");
            e.Cliquer("Command5");
            e.Choisir("Combo1", titre);
            e.Cliquer("Command6");
            e.Cliquer("Command7");
            e.contexte.Connecter({"Zoé", Utilisateur::Etendu, qui, {}});
            Trouver<QAbstractButton>(e.fenetre.get(), "Check2")->setChecked(true);
            const QString dit = e.Presser("Command1", QMessageBox::No);
            QVERIFY2(refus.isEmpty() ? dit.contains("seront effacés") && dit.contains("« Backup »") : dit == refus, qUtf8Printable(dit));
        }
    }

    // A teacher could give himself the password of any colleague.
    void En_Reseau_Il_Faut_Etre_Privilegie()
    {
        const Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        QFile::copy(Banc::Suite() + "Ravuvede", banc.Chemin("Ravuvede"));
        for (const auto& [domaine, fenetre] : {std::pair(Utilisateur::Normal, "frmLogin"), {Utilisateur::Etendu, "Importation"}}) {
            contexte.Installation_Locale = false;
            contexte.Connecter({"Sassi", domaine, 0, {}});
            const QString attendue = fenetre;
            QVERIFY(Programmes::Demarrer("Ravuvede", "Table=Enseignants ^Nom|", Billet::Emettre(contexte)));
            QVERIFY(QTest::qWaitFor([&] { return Programmes::Fenetre_Existe(attendue); }, 30'000));
            QVERIFY(QTest::qWaitFor([&] { return !Programmes::Fermer_Fenetre(attendue); }, 30'000));
        }
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Ligne_Collee()
    {
        Essai e("Table=Salles ^Nom|^Places|");
        e.Coller("Labo 77;30\nLabo 78;20");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {}, [&] { return e.source->Nb_Lignes() > 0 && e.source->Lignes()[0].contains("Labo 77"); });
    }
};

ESSAI(TestImportation)
#include "test_importation.moc"
