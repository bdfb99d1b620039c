#include "common/output/ListeRapport.h"
#include "common/run/Cles.h"
#include "common/tables/FichiersBase.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Interruption.h"
#include "tests/Seances.h"
#include "tests/ToutLeReste.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/parameters/FenetreParametres.h"
#include "timetable/parameters/FrmDup.h"

#include <QToolTip>

#include <sys/file.h>

class TestParametres : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    void Aucune_Autre_Commande_Ne_Perd_Un_Champ()
    {
        FenetreEssai<FenetreParametres> e;
        e.contexte.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`) VALUES ('INF', 'Informatique'), ('GE', 'Gestion')");
        e.Ouvrir();
        const std::pair<const char*, const char*> champs[]
            = {{"Nom", "L'Ariana"}, {"Text25", "L'Intendant"}, {"Text16(0)", "L'Atelier"}, {"Seance(0)", "08h05"}, {"Text3", "L'Info"}};
        for (const auto& [champ, texte] : champs)
            e.Taper(champ, texte);
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"cmdDelete", "Command3"}, [&] {
            return std::ranges::all_of(champs, [&](const auto& champ) {
                return e.Trouver<QLineEdit>(champ.first)->text() == champ.second
                    || (champ.second == QLatin1String("L'Info") && e.Compter("Département", "`Nom`='L''Info'") == 1);
            });
        });
    }

    // Everything that a timetable needs, from an empty file, through this window alone.
    void Installe_Une_Nouvelle_Ecole()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();

        e.Taper("Nom", "Lycée de l'Ariana");
        e.Taper("Text21", "2027");
        QCOMPARE(e.Trouver<QLabel>("Label13")->text(), "/2028");
        for (const auto& [ident, nom] : {std::pair{"INF", "Informatique"}, {"GE", "Gestion"}}) {
            e.Cliquer("cmdAdd");
            QTest::keyClicks(QApplication::focusWidget(), ident);
            e.Taper("Text3", nom);
        }
        e.Cliquer("CmdAdd2");
        QCOMPARE(e.Trouver<QLabel>("Adodc3_Place")->text(), "2/2");
        e.Cliquer("Adodc3_Premier");   // leaving the row stores it
        QCOMPARE(e.Trouver<QLineEdit>("Text3")->text(), "Informatique");
        e.Choisir("DataCombo1", "GE");
        e.Taper("Text4", "Finance");
        QVERIFY(!e.Trouver("DataCombo3")->isEnabled());   // until "Modifier", but for a new category
        e.Cliquer("CmdAdd3");
        e.Taper("Text6", "1GE");
        e.Choisir("DataCombo3", "GE");
        e.Choisir("Combo1", "1");

        e.Cliquer("CmdAdd4");
        e.Choisir("DataCombo2", "1GE");   // offered although its row was not left
        QCOMPARE(e.Trouver<QLineEdit>("Text17")->text(), "GE");
        e.Cliquer("Command1");
        e.Cliquer("Command2");
        e.Cliquer("Command2");
        QCOMPARE(e.contexte.base.Lire("SELECT group_concat(Nom || Département || Année || NGroupe) FROM Classe")[0].Texte(0),
            "1GE01GE12,1GE02GE12,1GE03GE12");
        e.contexte.base.Ecrire("UPDATE `CatClasse` SET `Département`='INF'");   // by another station
        e.Choisir("DataCombo2", "1GE");
        QCOMPARE(e.Trouver<QLineEdit>("Text17")->text(), "INF");
        e.Cliquer("CmdAdd4");
        QTest::keyClicks(QApplication::focusWidget(), "1GE soir");
        e.Choisir("DataCombo2", "1GE");
        QCOMPARE(e.Trouver<QLineEdit>("Text5")->text(), "1GE soir");

        e.Cliquer("CmdAdd7");
        e.Taper("Text12", "Trimestre 3");
        e.Taper("Text13", "1/7/2027");
        e.Taper("NbrS", "12");
        QCOMPARE(e.Trouver<QLineEdit>("NbrS")->text(), "10");
        e.Taper("NbrS", "7");
        QVERIFY(e.Trouver("Seance(6)")->isVisible());
        QVERIFY(!e.Trouver("Seance(7)")->isVisible());
        e.Taper("Seance(6)", "18h45");
        e.Taper("XSeance(6)", "20h15");
        e.Taper("Text16(5)", "Atelier");
        e.Taper("Text24(5)", "0,5");
        e.Taper("Text39", "secret");
        e.Taper("Text33", "smtp.ecole.tn");
        e.Taper("Text31", "2.7");
        e.Taper("TauxPM", "12,5");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);

        const Base& base = e.contexte.base;
        QCOMPARE(Compter(base, "Etablissement WHERE Nom='Lycée de l''Ariana' AND Année=2027 AND Lundi=7"), 1);
        QCOMPARE(Compter(base, "Chaire WHERE Département='GE' AND Nom='Finance'"), 1);
        QCOMPARE(Compter(base, "Tranche WHERE Ident=3 AND Tranche='Trimestre 3' AND Debut='2027-07-01'"), 1);
        QCOMPARE(Compter(base, "Seances WHERE Seance='Lundi7' AND Horaire1='18h45' AND Horaire2='20h15'"), 1);
        QCOMPARE(Compter(base, "Seances WHERE Horaire1='18h45' AND Horaire2='20h15'"), 6);   // every semester, as before
        QCOMPARE(Compter(base, "TypeSeance WHERE Ref=6 AND Libellelong='Atelier' AND coefficient=0.5"), 1);
        QCOMPARE(e.contexte.etablissement.Nom, "Lycée de l'Ariana");
        QCOMPARE(e.contexte.reglages.Lire_Secret(Cles::Mail_Pw), "secret");
        QCOMPARE(e.contexte.reglages.Lire(Cles::Mail_Pw_Pour), "emplois@localhost\nsmtp.ecole.tn");
        QCOMPARE(e.contexte.reglages.Lire(Cles::WPrinter), 2);
        QCOMPARE(e.contexte.reglages.Lire(Cles::Taux_PM), "12,5");

        const auto semestres = Compter(base, "Tranche");
        QVERIFY(Message([&] { e.Cliquer("Command4"); }, QMessageBox::No).startsWith("Remplacer tous les semestres"));
        QCOMPARE(Compter(base, "Tranche"), semestres);
        Reponses reponses(QMessageBox::Yes);
        e.Cliquer("Command4");
        QCOMPARE(Avis(), "Tranches Horaires Générées");
        QVERIFY(e.Trouver<QLabel>("Adodc7_Place")->text().endsWith("/28"));
        QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Tranche"), semestres);
    }

    // A failure is told, the window stays, and what was typed can be mended.
    void Dit_Ce_Qui_Ne_Va_Pas()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        Reponses reponses(QMessageBox::Yes);
        e.Taper("Seance(0)", "8h3O");
        e.Trouver("XSeance(0)")->setFocus();
        QTRY_COMPARE(reponses.dites, QStringList("Heure erronée : écrivez-la comme 08:30."));
        Laisser_Finir();   // the message has given the keyboard back
        QTest::keyClicks(QApplication::focusWidget(), "8:1");
        Interrompre(e.fenetre.get());
        QTest::keyClicks(QApplication::focusWidget(), "5");
        e.Trouver("XSeance(0)")->setFocus();
        QCOMPARE(e.Trouver<QLineEdit>("Seance(0)")->text(), "08h15");
        e.Taper("Dur_S", "0");
        e.Cliquer("Command3");
        QCOMPARE(reponses.dites.size(), 2);
        QCOMPARE(Compter(e.contexte.base, "Etablissement WHERE Durée=90"), 1);

        e.Taper("Text2", "LETTRES");
        QCOMPARE(QToolTip::text(), "6 caractères au plus.");
        e.Taper("Dur_S", "90");
        e.Taper("Text13", "31/02/2027");
        QVERIFY(!e.fenetre->close());
        QCOMPARE(reponses.dites.size(), 4);   // the question, and why not
        QTRY_VERIFY(e.Trouver("Text13")->hasFocus());
        QTest::keyClicks(QApplication::focusWidget(), "28/02/2026");
        QVERIFY(e.fenetre->close());
        QCOMPARE(Compter(e.contexte.base, "Tranche WHERE Debut='2026-02-28'"), 1);
    }

    void Les_Noms_D_Une_Classe_Se_Tapent_L_Un_Apres_L_Autre()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        e.Cliquer("CmdAdd4");
        for (const char* nom : {"GL3 A", "Section 3"}) {
            for (const char* lettre = nom; *lettre; ++lettre)
                QTest::keyClick(QApplication::focusWidget(), *lettre);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        }
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Classe", "`Nom`='GL3 A' AND `Nom_Ar`='Section 3'"), 1);
    }

    void Une_Duree_Et_Une_Heure_Se_Tapent_Comme_Ailleurs()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        for (const auto& [duree, minutes] : {std::pair{"2", 120}, {"1h30", 90}}) {
            e.Taper("Dur_S", duree);
            e.Taper("S_AM", "14");
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
            QCOMPARE(e.Compter("Etablissement", QString("`Durée`=%1 AND `SAM`='14h00'").arg(minutes)), 1);
        }
        for (const char* fausse : {"25", "2:10 pm"}) {
            e.Taper("S_AM", fausse);
            QVERIFY(Message([&] { QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return); }).startsWith("Heure erronée"));
        }
        QCOMPARE(e.Compter("Etablissement", "`SAM`='14h00'"), 1);
        e.Taper("S_AM", "13");
        e.Taper("Dur_S", "2");
        Reponses reponses(QMessageBox::Yes);
        QVERIFY(e.fenetre->close());   // the keyboard is still there
        QCOMPARE(e.Compter("Etablissement", "`Durée`=120 AND `SAM`='13h00'"), 1);
    }

    void Dit_Que_La_Duree_N_Est_Pas_Celle_Des_Heures()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        for (const auto& [duree, va] : {std::pair{"60", false}, {"100", true}, {"90", true}}) {
            e.Taper("Dur_S", duree);
            e.Cliquer("Command3");
            QCOMPARE(Avis() == "Paramètres enregistrés", va);
            QCOMPARE(Avis().contains("durent 90 minutes"), !va);
        }
    }

    void Dit_Quels_Semestres_Courent_Ensemble()
    {
        FenetreEssai<FenetreParametres> e;
        e.contexte.base.Ecrire(
            "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Suite', '2026-11-16', '2027-01-30')");
        e.Ouvrir();
        for (const auto& [partie_de, fin, melees] : {std::tuple("NULL", "2027-01-30", true),   // a Master's semester
                 {"NULL", "2026-11-28", false}, {"1", "2026-11-28", true}, {"1", "2026-11-16", false}}) {
            e.contexte.base.Ecrire(QStringLiteral("UPDATE `Tranche` SET `Semestre`=%1 WHERE `Ident`=3").arg(partie_de));
            e.contexte.base.Ecrire("UPDATE `Tranche` SET `Fin`=? WHERE `Ident`=1", {fin});
            e.Cliquer("Command3");
            QCOMPARE(Avis().contains("« Semestre 1 » finit après le début de « Suite »"), melees);
        }
    }

    // Hours are those of one semester, whenever its afternoon begins. Sessions that stand keep their start and length.
    void Les_Heures_Ne_Changent_Qu_Un_Horaire()
    {
        FenetreEssai<FenetreParametres> e;
        Poser(e.contexte.base, "GL1", "Lundi1", Seance_De("Analyse", "S 1", "Haddad", "08:00"));
        e.Ouvrir();
        Reponses reponses(QMessageBox::Yes);
        e.Taper("XSeance(0)", "09h10");
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Seances", "`Horaire2`='09h10'"), 1);
        QVERIFY(Avis().contains("déjà placées gardent leurs heures"));
        e.Cliquer("Label14");
        e.contexte.base.Ecrire("INSERT INTO `Refus` (`Nom`, `Tranche`, `Lundi`, `Samedi`) VALUES ('Haddad', 2, 0, 0)");   // taken back
        e.Taper("Seance(3)", "14h00");
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Seances", "`Seance`='Mardi4' AND `Horaire1`='14h00'"), 1);
        QVERIFY(!Avis().contains("Refus et souhaits"));
        e.contexte.base.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Tranche`, `Lundi`, `Samedi`) VALUES ('Haddad', 2, 0, 8)");
        e.Taper("Seance(3)", "14h15");
        e.Cliquer("Command3");
        QVERIFY(Avis().contains("Refus et souhaits gardent leur numéro de séance"));
        QCOMPARE(e.Compter("Emplois", "`Debut`='08:00' AND `Durée`=90"), 1);
        QCOMPARE(reponses.dites, QStringList());
    }

    // Each field of sessions a day is headed by the day that it counts for.
    void Le_Dimanche_Prend_La_Place_Du_Jour_Absent()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        const auto tetes = [&] {
            QString lettres;
            for (const char* champ : {"NbrS", "Text7", "Text8", "Text9", "Text10", "Text11"})
                for (const QLabel* lettre : e.Trouver(champ)->parentWidget()->findChildren<QLabel*>())
                    if (lettre->isVisible() && lettre->geometry().contains(e.Trouver(champ)->geometry().center().x(), lettre->y()))
                        lettres += lettre->text();
            return lettres;
        };
        for (const auto& [premier, attendues] : {std::pair{"7", "LMMJDS"}, {"1", "LMMJVD"}, {"2", "LMMJVS"}}) {
            e.Taper("TxtFirstD", premier);
            QTRY_COMPARE(tetes(), attendues);
        }
    }

    // Hours that the grid would pass over are not stored; a refusal speaks the user's language and names the field as its label does.
    void Refuse_Dans_La_Langue_De_L_Interface()
    {
        FenetreEssai<FenetreParametres> e;
        e.contexte.textes.langue = Langue::Anglais;
        e.Ouvrir();
        const auto valider = [&] { return Message([&] { e.Cliquer("Command3"); }); };
        for (const char* fin : {"", "zz", "09h00"}) {
            e.Trouver<QLineEdit>("XSeance(1)")->setText(fin);
            QVERIFY(valider().startsWith("Session 2 needs a start and a later end"));
        }
        QCOMPARE(e.Compter("Seances", "Seance='Lundi2' AND Horaire2='11h15'"), 1);
        QTest::keyClicks(QApplication::focusWidget(), "11h00");   // takes the place of the refused one
        e.Taper("Nbr_SemainesT", "0");
        QCOMPARE(valider(), "The number of weeks must be between 1 and 53.");
        e.Taper("Nbr_SemainesT", "14");
        e.Taper("Nom", " ");
        QCOMPARE(valider(), "Institution : this field must be filled in.");
    }

    void Demande_Avant_De_Perdre_Une_Saisie_data()
    {
        QTest::addColumn<QString>("champ");
        for (const char* champ : {"Nom", "Text1", "Text25", "Text3", "Text16(5)", "Seance(0)", "Text39", "TxtFirstD"})
            QTest::newRow(champ) << champ;
    }
    void Demande_Avant_De_Perdre_Une_Saisie()
    {
        QFETCH(QString, champ);
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        e.Taper(champ, "17h45");
        Message([&] { e.fenetre->close(); }, QMessageBox::Cancel);
        QVERIFY(e.fenetre->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::No);
        QVERIFY(!e.fenetre->isVisible());
    }

    // A row is stored when it is left: "Non" drops the rest, and says so.
    void Dit_Ce_Qui_Est_Deja_Enregistre()
    {
        FenetreEssai<FenetreParametres> e;
        for (const char* nom : {"1A", "1B", "1C"})
            e.contexte.base.Ecrire("INSERT INTO Classe (Nom) VALUES (?)", {nom});
        e.Ouvrir();
        e.Taper("Nom", "Lycée");
        // The frame is clicked during the question.
        QTimer::singleShot(0, e.fenetre.get(), [&] {
            QCloseEvent clic;
            QCoreApplication::sendEvent(e.fenetre->windowHandle(), &clic);
        });
        QCOMPARE(Message([&] { e.fenetre->close(); }, QMessageBox::Cancel), "Voulez-vous enregistrer les modifications ?");
        QVERIFY(e.fenetre->isVisible());
        e.Taper("Text5", "1AQ");
        e.Cliquer("Adodc6_Suivant");
        e.Taper("Text20", "3");
        e.Cliquer("Adodc6_Suivant");
        e.Taper("Text5", "1CQ");
        e.Cliquer("Chk_TPV");
        const auto gardees = [&](QMessageBox::StandardButton reponse) {
            return Message([&] { e.fenetre->close(); }, reponse).section("« Non » garde ce qui est déjà enregistré :\n\n", 1);
        };
        QCOMPARE(gardees(QMessageBox::Cancel), "1AQ (avant : 1A)\n1B\nTP Visible : Non");

        // A row is named once, by what it was at first.
        e.Cliquer("Adodc6_Premier");
        e.Taper("Text5", "1AR");
        e.Cliquer("Adodc6_Suivant");
        e.Taper("Text5", "1BQ");
        e.Cliquer("Adodc6_Suivant");
        e.Cliquer("Adodc6_Precedent");
        e.Taper("Text5", "1B");
        e.Cliquer("Adodc6_Suivant");
        e.Taper("Text5", "1CR");
        e.Cliquer("Chk_TPV");
        QCOMPARE(gardees(QMessageBox::No), "1AR (avant : 1A)\n1B\n1CQ (avant : 1C)");
        QCOMPARE(e.Compter("Classe", "Nom IN ('1AR', '1CQ') OR Nom='1B' AND NGroupe=3"), 3);
        QCOMPARE(e.Compter("Etablissement", "Nom='Lycée'"), 0);
    }

    // The lists name each other: a rename in one reaches the row that is being typed in another.
    void Renomme_Et_Supprime_Dans_Les_Listes()
    {
        FenetreEssai<FenetreParametres> e;
        for (const char* sql : {"Département (Ident) VALUES ('GE')", "CatClasse (Nom, Département) VALUES ('1GE', 'GE')",
                 "Classe (Nom, Categorie, Département) VALUES ('A', '1GE', 'GE')", "Emplois (Classe, Seance) VALUES ('A', 'Lundi1')"})
            e.contexte.base.Ecrire(QString("INSERT INTO ") + sql);
        e.Ouvrir();
        QVERIFY(!e.Trouver("Command1")->isEnabled());   // the sessions of a stored class stand under its name
        e.Taper("Text5", "1GE02");
        e.Taper("Text6", "1ECO");
        e.Taper("Text2", "ECO");
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Classe", "Nom='1GE02' AND Categorie='1ECO' AND Département='ECO'"), 1);
        QCOMPARE(e.Compter("Emplois", "Classe='1GE02'"), 1);
        QCOMPARE(e.Trouver<QLineEdit>("Text17")->text(), "ECO");
        const QString question = Message([&] { e.Cliquer("CmdDelete4"); }, QMessageBox::No);
        QVERIFY2(question.startsWith("Supprimer « 1GE02 » ?") && question.contains("supprimées avec : 1"), qPrintable(question));
        QCOMPARE(e.Compter("Classe"), 1);
        Message([&] { e.Cliquer("CmdDelete4"); }, QMessageBox::Yes);
        QCOMPARE(e.Compter("Emplois"), 0);
        QCOMPARE(Message([&] { e.Cliquer("CmdDelete3"); }, QMessageBox::No), "Supprimer « 1ECO » ?");   // though nothing names it any more
        QCOMPARE(e.Compter("CatClasse"), 1);
        QVERIFY(e.fenetre->close());   // nothing waits
    }

    // Two stations have the window open: each stores what was changed there, and no more.
    void Garde_Ce_Qu_Un_Autre_Poste_A_Change()
    {
        FenetreEssai<FenetreParametres> e;
        e.contexte.base.Ecrire("DELETE FROM TypeSeance WHERE Ref>4");
        e.Ouvrir();
        Base autre("DSN=MonBrox");
        autre.Ecrire("UPDATE TypeSeance SET NomCourt='Cr', coefficient=1.5 WHERE Ref=1");
        autre.Ecrire("UPDATE Seances SET Horaire1='07h30' WHERE Seance='Lundi1'");
        autre.Ecrire("UPDATE Seances SET Horaire1='10h00' WHERE Seance='Mercredi2'");   // this semester has hours of its own now
        autre.Ecrire("UPDATE Etablissement SET Nom='Lycée', FirstDay=1");
        e.Taper("Text16(0)", "Leçon");
        e.Taper("Text24(5)", "0,5");
        e.Taper("XSeance(0)", "09h15");
        e.Taper("Text21", "2027");
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("TypeSeance", "Ref=1 AND NomCourt='Cr' AND coefficient=1.5 AND Libellelong='Leçon'"), 1);
        QCOMPARE(e.Compter("TypeSeance", "Ref=6 AND coefficient=0.5"), 1);
        QCOMPARE(e.Compter("TypeSeance"), 5);   // a type is known by its number
        QCOMPARE(e.Compter("Seances", "Seance='Lundi1' AND Horaire1='07h30' AND Horaire2='09h15'"), 1);
        QCOMPARE(e.Compter("Seances", "Seance='Mercredi1' AND Horaire2='09h30'"), 1);
        QCOMPARE(e.Compter("Etablissement", "Nom='Lycée' AND Année=2027"), 1);
        QCOMPARE(e.Trouver<QLineEdit>("Seance(0)")->text(), "07h30");

        // A semester that another station has deleted is read again, and bars nothing but its own text.
        autre.Ecrire("DELETE FROM Tranche WHERE Ident=1");
        e.Taper("Text12", "S1");
        QVERIFY(Message([&] { e.Cliquer("Command3"); }).contains("elle est relue"));
        QCOMPARE(e.Trouver<QLineEdit>("Text12")->text(), "Semestre 2");

        // All or nothing: the first list waits with the last one, and the next try overwrites what the user was told of.
        autre.Ecrire("UPDATE TypeSeance SET coefficient=2 WHERE Ref=1");
        e.Taper("Nom", "Collège");
        e.Taper("Text24(0)", "3");
        QVERIFY(Message([&] { e.Cliquer("Command3"); }).contains("un autre poste y a mis « 2 »"));
        QCOMPARE(e.Compter("Etablissement", "Nom='Lycée'"), 1);
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Etablissement", "Nom='Collège' AND FirstDay=1"), 1);
        QCOMPARE(e.Compter("TypeSeance", "Ref=1 AND coefficient=3"), 1);
    }

    // The settings of the station and the timetable file are stored together, or everything waits.
    void Garde_Tout_Quand_Les_Reglages_Ne_Peuvent_S_Ecrire()
    {
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        e.Taper("Nom", "Lycée");
        e.Taper("Text25", "La secrétaire");
        QFile occupe(e.banc.Chemin("reglages/Kestrav.ini.lock"));
        QVERIFY(occupe.open(QIODevice::ReadWrite) && flock(occupe.handle(), LOCK_EX) == 0);
        QVERIFY(Message([&] { e.Cliquer("Command3"); }).startsWith("Les réglages ne peuvent pas être enregistrés"));
        QCOMPARE(e.Compter("Etablissement", "Nom='Lycée'"), 0);
        occupe.close();
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Etablissement", "Nom='Lycée'"), 1);
        QCOMPARE(e.contexte.reglages.Lire(Cles::Titre(Cles::Signature, Langue::Francais)), "La secrétaire");
        QVERIFY(e.fenetre->close());   // nothing waits
    }

    void Refuse_Ce_Qui_Ne_Peut_Servir_data()
    {
        QTest::addColumn<QString>("champ");
        QTest::addColumn<QString>("texte");
        for (const auto& [champ, texte] :
            {std::pair{"Text1", "31/02"}, {"Text21", "0"}, {"Text21", "-5"}, {"Text24(0)", "abc"}, {"TauxG", "abc"}, {"Text13", ""}})
            QTest::addRow("%s %s", champ, texte) << champ << texte;
    }
    void Refuse_Ce_Qui_Ne_Peut_Servir()
    {
        QFETCH(QString, champ);
        QFETCH(QString, texte);
        FenetreEssai<FenetreParametres> e;
        e.Ouvrir();
        e.Taper("Nom", "Collège");
        e.Taper(champ, texte);
        if (texte.isEmpty())
            QTest::keyClick(e.Trouver(champ), Qt::Key_Delete);
        Message([&] { e.Cliquer("Command3"); });
        QCOMPARE(e.Compter("Etablissement", "Nom='Collège'"), 0);
        QCOMPARE(e.Trouver<QLineEdit>(champ)->text(), texte);   // it can be mended
    }

    // A semester that was deleted by mistake comes back with its sessions.
    void Rend_Un_Semestre_Supprime()
    {
        FenetreEssai<FenetreParametres> e;
        e.contexte.base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche) VALUES ('GL2', 'Lundi1', 1)");
        e.Ouvrir();
        QVERIFY(Message([&] { e.Cliquer("CmdDelete7"); }, QMessageBox::No).startsWith("Supprimer « Semestre 1 » ?"));
        QCOMPARE(e.Compter("Tranche"), 2);
        Message([&] { e.Cliquer("CmdDelete7"); }, QMessageBox::Yes);
        QCOMPARE(e.Compter("Tranche"), 1);
        e.Cliquer("CmdAdd7");
        e.Taper("Text13", "14/09/2026");
        e.Cliquer("Command3");
        QCOMPARE(e.Compter("Tranche", "Ident=1 AND Tranche='Semestre 1'"), 1);
    }

    // Columns that an older file lacks are closed or show the values in use; the rest is stored.
    // As a column stands that was added to an older file.
    void Garde_La_Duree_Que_Le_Fichier_Ne_Dit_Pas()
    {
        FenetreEssai<FenetreParametres> e;
        e.contexte.base.Ecrire("UPDATE Etablissement SET Durée=NULL, SAM=NULL");
        e.contexte.reglages.Ecrire(Cles::Seance_Typique, 55);
        e.contexte.Relire_Etablissement();
        e.Ouvrir();
        e.Taper("Nom", "Collège");
        e.Cliquer("Command3");
        QCOMPARE(e.Trouver<QLineEdit>("Dur_S")->text(), "55");
        QCOMPARE(e.contexte.etablissement.Duree_Seance, 55);
    }

    void Travaille_Par_Semestre()
    {
        FenetreEssai<FrmDup> e;
        e.contexte.base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche) VALUES ('GL2', 'Lundi1', 1)");
        e.contexte.base.Ecrire("INSERT INTO Refus (Nom, Lundi, Tranche) VALUES ('Ben', 1, 1)");
        e.Ouvrir(FrmDup::Dupliquer);
        QVERIFY(e.Trouver<QLineEdit>("Text4")->isReadOnly());
        e.Cliquer("Command1");
        Reponses reponses(QMessageBox::Yes);
        e.Cliquer("Command7");   // no number yet
        QCOMPARE(reponses.dites.size(), 1);
        e.Taper("Text4", "3");
        e.Taper("Text8", "2");
        e.Taper("Text13", "05/04/2027");
        e.Cliquer("Command7");
        QCOMPARE(Compter(e.contexte.base, "Tranche WHERE Ident=3 AND Tranche='Future Tranche' AND Semestre=2"), 1);
        QCOMPARE(reponses.dites.last(), "Désormais, le semestre 2 finit le 04/04/2027 et s'appelle « 2 ème Tranche ».");

        e.Cliquer("Adodc7_Premier");
        e.Cliquer("Command3");
        QCOMPARE(e.Trouver<QLineEdit>("Text5")->text(), "3");
        e.Taper("Text9", "1");   // a part of the same semester takes its refusals along
        e.Cliquer("Command5");
        QVERIFY(reponses.dites.last().contains("Dupliquer le Semestre 1 ?"));
        QVERIFY2(reponses.dites.last().contains("Séances à copier : 1\nSéances remplacées : 0\nRefus et souhaits repris aussi : 1\n"),
            qPrintable(reponses.dites.last()));
        QCOMPARE(Compter(e.contexte.base, "Emplois WHERE Tranche=3"), 1);
        QCOMPARE(Compter(e.contexte.base, "Refus WHERE Tranche=3"), 1);
        e.Cliquer("Adodc7_Suivant");   // without sessions
        e.Cliquer("Command5");
        QCOMPARE(reponses.dites.last(), "Le semestre 2 n'a aucune séance à copier.");
        QCOMPARE(Compter(e.contexte.base, "Emplois WHERE Tranche=3"), 1);
        e.Taper("Text7", "3");
        e.Taper("Text6", "03");
        e.Cliquer("Command8");
        QCOMPARE(reponses.dites.last(), "Les Tranches Doivent Etre Différentes");
        e.Taper("Text6", "4");
        e.Cliquer("Command8");
        QCOMPARE(Avis(), "Tranches Renommées");
        QCOMPARE(Compter(e.contexte.base, "Emplois WHERE Tranche=4"), 1);

        e.Ouvrir(FrmDup::Supprimer);
        QVERIFY(!e.Trouver("Command1")->isVisible());
        e.contexte.base.Ecrire("UPDATE Tranche SET Fin=(SELECT date(Debut, '-1 day') FROM Tranche WHERE Ident=2) WHERE Ident=1");
        e.Cliquer("Adodc7_Suivant");
        e.Cliquer("Command2");
        QVERIFY2(reponses.dites.last().contains("finit toujours le 31/01/2027"), qPrintable(reponses.dites.last()));
        e.Cliquer("Adodc7_Premier");
        e.Cliquer("Command2");
        QCOMPARE(Compter(e.contexte.base, "Tranche WHERE Ident=1"), 0);
        QCOMPARE(Compter(e.contexte.base, "Emplois WHERE Tranche=1"), 0);

        // Without a semester there is nothing to type into, until one is added.
        for (int reste = e.Compter("Tranche"); reste > 0; --reste)
            e.Cliquer("Command2");
        QVERIFY(!e.Trouver("Text12")->isEnabled());
        e.Ouvrir(FrmDup::Dupliquer);
        QVERIFY(!e.Trouver("Text12")->isEnabled());
        e.Cliquer("Command1");
        QVERIFY(e.Trouver("Text4")->isEnabled());
        e.Taper("Text4", "1");
        QTest::keyClick(e.Trouver("Text4"), Qt::Key_Return);   // "Valider" while one is added, else "Ok"
        QCOMPARE(e.Compter("Tranche"), 1);
        QVERIFY(e.fenetre->isVisible());
        e.Trouver("Text12")->setFocus();
        QTest::keyClick(e.Trouver("Text12"), Qt::Key_Return);
        QVERIFY(!e.fenetre->isVisible());
    }

    // The first one of next year leaves the last of this year its end, but not its name.
    void Dit_Le_Nouveau_Nom_Du_Semestre_D_Avant()
    {
        FenetreEssai<FrmDup> e;
        e.Ouvrir(FrmDup::Dupliquer);
        e.Cliquer("Command1");
        e.Taper("Text4", "3");
        e.Taper("Text13", "13/09/2027");
        QCOMPARE(Message([&] { e.Cliquer("Command7"); }), "Désormais, le semestre 2 finit le 30/06/2027 et s'appelle « 2 ème Tranche ».");
    }

    void Ok_Copie_Le_Semestre_Choisi()
    {
        FenetreEssai<FrmDup> e;
        e.contexte.base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche) VALUES ('GL2', 'Lundi1', 1)");
        e.Ouvrir(FrmDup::Dupliquer);
        e.Cliquer("Command3");
        Message([&] { e.Cliquer("Command4"); }, QMessageBox::No);
        QVERIFY(e.fenetre->isVisible() && e.Compter("Emplois") == 1);
        e.Cliquer("Adodc1_Premier");
        QCOMPARE(Message([&] { e.Cliquer("Command4"); }), "Les Tranches Doivent Etre Différentes");
        e.Cliquer("Adodc1_Dernier");
        Message([&] { e.Cliquer("Command4"); }, QMessageBox::Yes);
        QVERIFY(!e.fenetre->isVisible() && e.Compter("Emplois", "Tranche=2") == 1);

        // So are numbers that were typed.
        e.Ouvrir(FrmDup::Dupliquer);
        e.Cliquer("Command3");
        e.Taper("Text7", "2");
        e.Taper("Text6", "4");
        QVERIFY(Message([&] { e.Cliquer("Command4"); }, QMessageBox::Yes).contains("Renommer le Semestre 2"));
        QVERIFY(!e.fenetre->isVisible() && e.Compter("Emplois", "Tranche=4") == 1);

        // Once it is copied, "Ok" only closes.
        e.Ouvrir(FrmDup::Dupliquer);
        e.Cliquer("Command3");
        Message([&] { e.Cliquer("Command5"); }, QMessageBox::Yes);
        e.Cliquer("Command4");
        QVERIFY(!e.fenetre->isVisible());
    }

    void Quitte_Un_Semestre_Qui_Ne_S_Enregistre_Pas()
    {
        FenetreEssai<FrmDup> e;
        e.Ouvrir(FrmDup::Dupliquer);
        e.Taper("Text13", "demain");
        QVERIFY(Message([&] { e.Cliquer("Command4"); }, QMessageBox::Cancel).contains("une date est attendue"));
        QVERIFY(e.fenetre->isVisible());
        QVERIFY(Message([&] { e.Cliquer("Command4"); }).endsWith("Fermer sans enregistrer ?"));
        QVERIFY(!e.fenetre->isVisible());

        e.Ouvrir(FrmDup::Dupliquer);
        e.Taper("Text13", "01/01/2001");
        const auto echap = [&] { QTest::keyClick(e.Trouver("Text13"), Qt::Key_Escape); };
        for (const auto& [reponse, ouverte] : {std::pair(QMessageBox::Cancel, true), {QMessageBox::No, false}}) {
            Message(echap, reponse);
            QCOMPARE(e.fenetre->isVisible(), ouverte);
        }
        QCOMPARE(e.Compter("Tranche", "`Debut`='2001-01-01' OR `Fin`='2001-01-01'"), 0);
    }

    // Only Yes goes on, and No is what Enter answers.
    void Demande_Avant_De_Vider()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO Emplois (Classe, Seance, Salle) VALUES ('GL2', 'Lundi1', 'Labo 1')");
        {
            Reponses non(QMessageBox::No);
            ActesBase::Effacer_Base(nullptr, contexte);
            ActesBase::Liberer_Salles(nullptr, contexte);
            QCOMPARE(non.dites.size(), 2);
            QVERIFY(!non.dites[0].contains("absences"));
            QCOMPARE(Compter(contexte.base, "Emplois WHERE Salle='Labo 1'"), 1);
        }
        // The marks of a year would be shown for the next one.
        contexte.base.Ecrire("INSERT INTO Quest1 (Tranche, Etudiant) VALUES (2, 'Abid')");
        contexte.base.Ecrire("INSERT INTO Notes (Ident, Id_Et) VALUES (1, 1), (2, 1)");
        {
            Reponses annuler(QMessageBox::Cancel);   // the second question: the first one has only Yes and No, and gets Yes
            ActesBase::Effacer_Base(nullptr, contexte);
            QVERIFY(annuler.dites.size() == 2 && annuler.dites[1].contains("notes"));
            QCOMPARE(Compter(contexte.base, "Emplois"), 1);
        }
        Reponses oui(QMessageBox::Yes);
        ActesBase::Liberer_Salles(nullptr, contexte);
        QCOMPARE(Avis(), "Salles Libérées");
        // A presence would be paid for whatever session comes to its place.
        contexte.base.Ecrire("INSERT INTO `Présence` (Nom, Seance, Jour) VALUES ('Triki', 'Lundi1', '2026-09-14')");
        ActesBase::Effacer_Base(nullptr, contexte);
        QVERIFY(oui.dites[oui.dites.size() - 2].contains("effacés aussi : 1\n"));
        QVERIFY(oui.dites.last().contains("notes"));
        QCOMPARE(Compter(contexte.base, "Emplois") + Compter(contexte.base, "`Présence`"), 0);
        QCOMPARE(FichiersBase::Compter_Notes(contexte.base), 0);

        // The exported loads, which the reports take from their list, are those of the year that is over.
        for (const char* emploi : {"MonAutre", "MonBrox"}) {
            const QString ouvert = std::exchange(contexte.Nom_Base, emploi);
            Contenu::Ecrire({Contenu::Provenance::De(contexte).Titre("Charges"), "", "Mr Triki  - Assistant", "Charge : 9"});
            contexte.Nom_Base = ouvert;
            ActesBase::Effacer_Base(nullptr, contexte);
            QCOMPARE(Contenu::Trouver_Bloc(Contenu::Lire_Charges(), "Mr Triki").has_value(), emploi != ouvert);
        }
        QVERIFY(Fichiers::Lire_Texte(banc.Chemin(Contenu::Nom)).contains("Triki"));   // what he has exported is his
    }
};

ESSAI(TestParametres)
#include "test_parametres.moc"
