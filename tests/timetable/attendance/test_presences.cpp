#include "common/school/Pointages.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/Seances.h"
#include "timetable/attendance/ChoixAbsents.h"
#include "timetable/attendance/FenetreAppel.h"
#include "timetable/attendance/RetardDialog.h"

#include <QListWidget>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QSpinBox>
#include <QTableWidget>
#include <QToolButton>
#include <QToolTip>

// Attendance of one session: students, late teachers, concerned teachers.
class test_presences : public QObject
{
    Q_OBJECT

    Banc banc;
    Contexte contexte;
    const SeancePointee seance{"GL2 A", "Analyse", {1, 3}, {2026, 10, 12}, {510, 90}, 1};

    QStringList Absents()
    {
        QStringList absents;
        for (const Ligne& ligne :
            contexte.base.Lire("SELECT `Ident`, `Excusé`, `Seance`, `HeureD` FROM `Etud_Abs` ORDER BY `Ident`, `Seance`"))
            absents << ligne.Texte(0) + (ligne.Vrai(1) ? "+ " : " ") + ligne.Texte(2) + ' ' + ligne.Texte(3);
        return absents;
    }

private slots:
    void initTestCase()
    {
        banc.Ouvrir(contexte);
        for (const auto& [ident, nom, prenom, classe] : {std::tuple{"1", "Zouari", "Nour", "GL2 A"}, {"2", "Ben l'Amor", "", "GL2 A"},
                 {"3", "Cherif", "Ali", "GL2 A"}, {"4", "Autre", "Eve", "GL1"}})
            contexte.base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Prénom`, `Classe`) VALUES (?, ?, NULLIF(?, ''), ?)",
                {ident, nom, prenom, classe});
    }

    void Feuille_D_Appel()
    {
        SeancePointee autre = seance;
        autre.position = {1, 4};
        autre.horaire = {615, 90};
        Appel appel = Appel::Lire(contexte.base, autre);
        appel.eleves[0].absent = true;
        appel.Enregistrer_Absences(contexte.base, true);

        EtudiantDialog fenetre(contexte, seance);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        auto* liste = fenetre.findChild<QTableWidget*>("List1");
        QCOMPARE(liste->rowCount(), 3);
        QCOMPARE(liste->item(0, 1)->text(), "2 : Ben l'Amor");
        QCOMPARE(liste->item(2, 1)->text(), "1 : Zouari Nour");
        QCOMPARE(appel.Texte(appel.eleves[2], false), "Zouari Nour");
        appel.eleves[0] = {"05418827", "Zouari", "Nour"};
        QCOMPARE(appel.Texte(appel.eleves[0], false), "Zouari Nour (…827)");
        QCOMPARE(liste->item(0, 1)->checkState(), Qt::Unchecked);   // absent at another hour

        const auto toucher = [&](int ligne, int colonne) {
            QTest::mouseClick(liste->viewport(), Qt::LeftButton, {}, liste->visualItemRect(liste->item(ligne, colonne)).center());
        };
        toucher(0, 0);   // nobody is excused who is there
        QCOMPARE(liste->item(0, 0)->checkState(), Qt::Unchecked);
        toucher(0, 1);
        toucher(0, 0);
        toucher(1, 1);
        toucher(1, 0);
        QTest::keyClick(liste, Qt::Key_Right);
        QTest::keyClick(liste, Qt::Key_Space);   // there after all: the excuse goes too
        QCOMPARE(liste->item(1, 1)->checkState(), Qt::Unchecked);
        QCOMPARE(liste->item(1, 0)->checkState(), Qt::Unchecked);
        Cliquer(&fenetre, "Command1");
        QCOMPARE(Absents(), (QStringList{"2+ Lundi3 08:30", "2 Lundi4 10:15"}));
    }

    // A ministry's has 16 digits.
    void Un_Long_Numero_Ne_Cache_Aucun_Nom()
    {
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Prénom`, `Classe`) VALUES ('2010160050120231', "
                             "'Benabderrahmane', 'Mohamed Amine', 'GL3')");
        SeancePointee autre = seance;
        autre.classe = "GL3";
        EtudiantDialog fenetre(contexte, autre);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        const QAbstractItemView* liste = fenetre.findChild<QTableWidget*>("List1");
        QVERIFY(liste->visualRect(liste->model()->index(0, 1)).width() >= liste->sizeHintForColumn(1));
    }

    void Sans_Droit_De_Corriger()
    {
        contexte.utilisateur = {"Agent", Utilisateur::Etendu, 3, {}};
        EtudiantDialog fenetre(contexte, seance);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        auto* classe = fenetre.findChild<QToolButton*>("Label_Cl");
        auto* liste = fenetre.findChild<QTableWidget*>("List1");
        for (const auto etat : {Qt::Checked, Qt::Unchecked}) {
            QTest::mouseClick(classe, Qt::LeftButton);   // the first one is absent and stays so
            QCOMPARE(liste->item(0, 1)->checkState(), Qt::Checked);
            QCOMPARE(liste->item(1, 1)->checkState(), etat);
        }
        liste->item(1, 1)->setCheckState(Qt::Checked);
        Cliquer(&fenetre, "Command1");
        QCOMPARE(Absents(), (QStringList{"2+ Lundi3 08:30", "2 Lundi4 10:15", "3 Lundi3 08:30"}));
    }

    // A roll call that cannot be stored is not stored in part, and its sheet stays open.
    void Echec()
    {
        contexte.utilisateur = {};
        contexte.base.Ecrire(
            "CREATE TEMP TRIGGER panne BEFORE INSERT ON `Etud_Abs` WHEN NEW.`Ident`='1' BEGIN SELECT RAISE(ABORT, 'panne'); END");
        const QStringList avant = Absents();
        EtudiantDialog fenetre(contexte, seance);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        auto* liste = fenetre.findChild<QTableWidget*>("List1");
        liste->item(0, 1)->setCheckState(Qt::Unchecked);
        liste->item(2, 1)->setCheckState(Qt::Checked);
        Message([&] { Cliquer(&fenetre, "Command1"); });
        contexte.base.Ecrire("DROP TRIGGER panne");
        QVERIFY(fenetre.isVisible());
        Message([&] { fenetre.close(); }, QMessageBox::Cancel);
        QVERIFY(fenetre.isVisible());
        Cliquer(&fenetre, "Command2");   // no question: nothing is kept
        QVERIFY(!fenetre.isVisible());
        QCOMPARE(Absents(), avant);
    }

    // A single absent student is soon forgotten: the sheet that is closed asks about him, too.
    void Un_Seul_Absent_Ne_Se_Perd_Pas()
    {
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
        const auto absents = [&](const QStringList& avant, const std::function<void(QWidget*, QTableWidget*)>& travail) {
            EtudiantDialog fenetre(contexte, seance);
            fenetre.show();
            QVERIFY(QTest::qWaitForWindowActive(&fenetre));
            auto* liste = Trouver<QTableWidget>(&fenetre, "List1");
            QCOMPARE(Absents(), avant);
            travail(&fenetre, liste);
            QVERIFY(!fenetre.isVisible());
        };
        const auto double_clic = [](QTableWidget* liste, int ligne) {
            const QPoint nom = liste->visualItemRect(liste->item(ligne, 1)).center();
            QTest::mouseDClick(liste->window()->windowHandle(), Qt::LeftButton, {}, Sur_Fenetre(liste->viewport(), nom));
        };
        const QStringList cherif{"3 Lundi3 08:30"};
        absents({}, [&](QWidget* fenetre, QTableWidget* liste) {
            QTest::keyClicks(liste, "zo");   // by name, which stands after the number
            QCOMPARE(liste->currentRow(), 2);
            double_clic(liste, 1);
            QCOMPARE(liste->item(1, 1)->checkState(), Qt::Checked);
            Message([&] { QTest::keyClick(liste, Qt::Key_Escape); }, QMessageBox::Cancel);
            QVERIFY(fenetre->isVisible());
            Message([&] { QTest::keyClick(liste, Qt::Key_Escape); }, QMessageBox::Yes);
        });
        absents(cherif, [](QWidget* fenetre, QTableWidget*) { fenetre->close(); });   // nothing has changed
        absents(cherif, [](QWidget* fenetre, QTableWidget* liste) {
            liste->item(1, 1)->setCheckState(Qt::Unchecked);
            Message([&] { fenetre->close(); }, QMessageBox::No);
        });
        absents(cherif, [](QWidget* fenetre, QTableWidget*) {
            Cliquer(fenetre, "Label_Cl");   // the others, too
            Cliquer(fenetre, "Command1");
        });
        QCOMPARE(Absents().size(), 3);
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
    }

    void Coche_Qui_Est_Nomme()
    {
        EtudiantDialog fenetre(contexte, seance);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        auto* liste = Trouver<QTableWidget>(&fenetre, "List1");
        const auto coches = [&] {
            QString tous;
            for (int ligne = 0; ligne < liste->rowCount(); ++ligne)
                for (int colonne : {1, 0})
                    tous += liste->item(ligne, colonne)->checkState() == Qt::Checked ? '1' : '0';
            return tous;
        };
        QTest::keyClicks(liste, "toumi ");   // of another class
        QCOMPARE(coches(), "000000");
        QVERIFY(QToolTip::text().contains("toumi"));
        QTest::keyClicks(liste, "ben l'amor ");   // with a blank in his name
        QCOMPARE(coches(), "100000");
        QTest::keyClicks(liste, "cher ");
        QTest::keyClick(liste, Qt::Key_Left);
        QTest::keyClicks(liste, " zou ");   // after an excuse the next one is absent, too
        QCOMPARE(coches(), "101110");
        for (const Qt::Key touche : {Qt::Key_Home, Qt::Key_Space, Qt::Key_End, Qt::Key_Space})
            QTest::keyClick(liste, touche);
        QCOMPARE(coches(), "001100");
        Cliquer(&fenetre, "Command2");

        const QScopedValueRollback agent(contexte.utilisateur, Utilisateur{"Agent", Utilisateur::Etendu, 3, {}});
        Abs_Ens notes(contexte, {"Amri", "Sassi"}, {"Sassi"});   // whom he may not take back
        notes.show();
        QVERIFY(QTest::qWaitForWindowActive(&notes));
        QTest::keyClicks(notes.findChild<QListWidget*>("List1"), "sassi ");
        QCOMPARE(notes.Choisis(), QStringList{"Sassi"});
    }

    // What is typed behind a ticked name may go on with it. "<" takes a letter back, "." clicks on the name that was found.
    void Coche_Ce_Qui_Est_Tape_data()
    {
        QTest::addColumn<QString>("noms");
        QTest::addColumn<QString>("coches");
        const char* famille = "Cherif Ali, Cherif Karim, Keller, Mrad";
        for (const auto& [tape, noms, coches] : std::initializer_list<std::tuple<const char*, const char*, const char*>>{
                 {"gharbi ben salah sassi ", "Amri, Ben Ali, Ben Salah, Sassi", "Ben Salah, Sassi"},
                 {"ben salah ", "Ben Ali, Ben Salah, Salah", "Ben Salah"}, {"ben salah ", "Ben Salah, Salah", "Ben Salah"},
                 {"ben salah ", "Benali, Ben Salah", "Ben Salah"}, {"gharbi karim ", "Gharbi Inès, Gharbi Karim, Karim", "Gharbi Karim"},
                 {"gharbi mrad sassi ", "Gharbi Mohamed, Gharbi Omar, Mrad, Sassi", "Gharbi Mohamed, Mrad, Sassi"},
                 {"cherif ", famille, "Cherif Ali"}, {"cherif k ", famille, "Cherif Karim"},
                 {"cherif k mrad ", famille, "Cherif Karim, Mrad"}, {"cherif ke ", famille, "Cherif Ali, Keller"},
                 {"cherif ke< ", famille, "Cherif Karim"}, {"cherif k<", famille, "Cherif Ali"}, {"cherif m ", famille, "Cherif Ali, Mrad"},
                 {"cherif k ", "Cherif Karim, Keller", "Cherif Karim, Keller"}, {"che k ", famille, "Cherif Ali, Keller"},
                 {"ben el amor ", "Ben Ali, Ben El Amor, El Amor", "Ben El Amor"}, {"cherif karim.mrad ", famille, "Cherif Karim, Mrad"},
                 {"ben alioua ", "Ben Ali, Ben Alioua", "Ben Alioua"}, {"cherif alimi ", "Alimi, Cherif, Cherif Ali", "Alimi, Cherif"},
                 {"cherif yassine ", "Cherif Yassin, El Amri", "Cherif Yassin"}})
            QTest::addRow("%s: %s", tape, noms) << noms << coches;
    }
    void Coche_Ce_Qui_Est_Tape()
    {
        QFETCH(QString, noms);
        Abs_Ens enseignants(contexte, noms.split(", "), {});
        enseignants.show();
        QVERIFY(QTest::qWaitForWindowActive(&enseignants));
        auto* liste = enseignants.findChild<QListWidget*>("List1");
        for (const char* touche = QTest::currentDataTag(); *touche != ':'; ++touche) {
            if (*touche == '.') {
                QTest::mouseClick(liste->viewport(), Qt::LeftButton, {}, liste->visualItemRect(liste->currentItem()).center());
                continue;
            }
            QTest::sendKeyEvent(QTest::Click, liste, Qt::Key_AltGr, QString(), {});   // some keyboards have letters behind it
            QTest::keyClick(liste, *touche == '<' ? char(8) : *touche);
        }
        QTEST(enseignants.Choisis().join(", "), "coches");
    }

    void Un_Nom_En_Deux_Mots_N_Est_Pas_Deux_Noms()
    {
        SeancePointee autre = seance;
        autre.classe = "GL4";
        for (const auto& [nom, prenom] : {std::pair("Ali", "Omar"), {"Ben Ali", "Nour"}, {"Zouari", "Ali"}})
            contexte.base.Ecrire(
                "INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Prénom`, `Classe`) VALUES (?, ?, ?, 'GL4')", {nom, nom, prenom});
        EtudiantDialog fenetre(contexte, autre);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        auto* liste = Trouver<QTableWidget>(&fenetre, "List1");
        QTest::keyClicks(liste, "zouari ben ali ");
        for (int ligne = 0; ligne < 3; ++ligne)
            QCOMPARE(liste->item(ligne, 1)->checkState(), ligne == 0 ? Qt::Unchecked : Qt::Checked);
        liste->item(2, 0)->setCheckState(Qt::Checked);
        QTest::keyClicks(liste, "zouari ali");   // the first word alone took him off the list, and his excuse with him
        QCOMPARE(liste->item(2, 0)->checkState(), Qt::Checked);
        Cliquer(&fenetre, "Command2");
    }

    // The keyboard stands on the name, which is chosen.
    void Des_Chiffres_Sont_Des_Minutes()
    {
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Gharbi'), ('Prof 2')");
        for (const auto& [tape, nom] : {std::pair("25", "Cherif"), {"gharbi25", "Gharbi"}, {"prof 225", "Prof 2"}}) {
            RetardDialog fenetre(contexte, seance, {"Cherif", "Mrad"});
            fenetre.show();
            QVERIFY(QTest::qWaitForWindowActive(&fenetre));
            for (const char* touche = tape; *touche; ++touche)
                QTest::keyClick(fenetre.focusWidget(), *touche);
            QTest::keyClick(fenetre.focusWidget(), Qt::Key_Return);
            QVERIFY(!fenetre.isVisible());
            QCOMPARE(RetardEnseignant::Lire(contexte.base, nom, seance), (RetardEnseignant{25, 0}));
        }
        RetardDialog fenetre(contexte, seance, {"Cherif"});   // who has 25 minutes
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        auto* minutes = fenetre.findChild<QSpinBox*>("Text_R");
        QTest::mouseClick(minutes->findChild<QLineEdit*>(), Qt::LeftButton);   // behind the figure and its unit
        QTest::keyClicks(minutes, "10");
        QCOMPARE(minutes->value(), 10);
        for (const Qt::Key touche : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Return})   // behind the last field
            QTest::keyClick(fenetre.focusWidget(), touche);
        QCOMPARE(RetardEnseignant::Lire(contexte.base, "Cherif", seance), (RetardEnseignant{10, 0}));
        contexte.base.Ecrire("DELETE FROM `Retard`");
    }

    void Retard()
    {
        const auto lignes = [&] { return contexte.base.Lire("SELECT * FROM `Retard`").Nombre(); };
        for (int minutes : {15, 20}) {
            RetardDialog fenetre(contexte, seance, {"Ben l'Amor", "Cherif"});
            fenetre.show();
            QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
            QCOMPARE(fenetre.findChild<QSpinBox*>("Text_R")->value(), minutes == 15 ? 0 : 15);
            fenetre.findChild<QSpinBox*>("Text_R")->setValue(minutes);
            Cliquer(&fenetre, "Command1");
            QCOMPARE(lignes(), 1);
        }
        RetardDialog fenetre(contexte, seance, {"Cherif", "Ben l'Amor"});
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        QCOMPARE(fenetre.findChild<QSpinBox*>("Text_R")->value(), 0);
        fenetre.findChild<QComboBox*>("Cb_Enseignant")->setCurrentIndex(1);
        QCOMPARE(fenetre.findChild<QSpinBox*>("Text_R")->value(), 20);
        Cliquer(&fenetre, "Command3");
        QCOMPARE(lignes(), 0);
    }

    // Two stations call the same roll: each one's ticks stand.
    void Garde_Ce_Qu_Un_Autre_Poste_A_Note()
    {
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
        Appel ici = Appel::Lire(contexte.base, seance), ailleurs = ici;
        ailleurs.eleves[0].absent = ailleurs.eleves[1].absent = ailleurs.eleves[1].excuse = true;
        ailleurs.Enregistrer_Absences(contexte.base, true);
        ici.eleves[1].absent = ici.eleves[2].absent = true;
        ici.Enregistrer_Absences(contexte.base, true);
        QCOMPARE(Absents(), (QStringList{"1 Lundi3 08:30", "2 Lundi3 08:30", "3+ Lundi3 08:30"}));

        ici = ailleurs = Appel::Lire(contexte.base, seance);
        ailleurs.eleves[0].absent = ici.eleves[2].absent = false;
        ailleurs.Enregistrer_Absences(contexte.base, true);
        ici.Enregistrer_Absences(contexte.base, true);
        QCOMPARE(Absents(), QStringList{"3+ Lundi3 08:30"});
    }

    // Reports find an absence by the name in the student's record, which the office corrects while his roll is called.
    void Note_Un_Absent_Sous_Son_Nom_Actuel()
    {
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
        Appel appel = Appel::Lire(contexte.base, seance);
        appel.eleves[1].absent = appel.eleves[1].excuse = true;
        const QString corriger = "UPDATE `Etudiant` SET `CIN_Passeport`=?, `Nom`=? WHERE `Nom`=?";
        contexte.base.Ecrire(corriger, {"30", "Chérif", "Cherif"});
        appel.Enregistrer_Absences(contexte.base, true);
        QCOMPARE(Absents(), QStringList{"30+ Lundi3 08:30"});
        QCOMPARE(contexte.base.Lire("SELECT `Nom` FROM `Etud_Abs`")[0].Texte(0), "Chérif");
        contexte.base.Ecrire(corriger, {"3", "Cherif", "Chérif"});
    }

    void Montre_Une_Classe_Qui_N_Est_Pas_Venue()
    {
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
        Pointages(contexte.base, 0).Noter_Classe_Entiere(seance);
        Appel appel = Appel::Lire(contexte.base, seance);
        QVERIFY(std::ranges::all_of(appel.eleves, &Appel::Eleve::absent));
        appel.Enregistrer_Absences(contexte.base, true);   // nothing was changed
        QCOMPARE(Absents(), QStringList{"GL2 A Lundi3 08:30"});
        appel.eleves[0].absent = false;
        appel.eleves[1].excuse = true;
        appel.Enregistrer_Absences(contexte.base, true);
        QCOMPARE(Absents(), (QStringList{"1 Lundi3 08:30", "3+ Lundi3 08:30"}));
    }

    // The session was made longer after its roll was called: the sheet still knows who was absent.
    void Une_Seance_Allongee_Garde_Son_Appel()
    {
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
        Appel appel = Appel::Lire(contexte.base, seance);
        appel.eleves[0].absent = appel.eleves[1].absent = true;
        appel.Enregistrer_Absences(contexte.base, true);
        SeancePointee allongee = seance;
        allongee.horaire.duree += 30;
        appel = Appel::Lire(contexte.base, allongee);
        QVERIFY(appel.eleves[0].absent && appel.eleves[1].absent && !appel.eleves[2].absent);
        appel.eleves[0].absent = false;
        appel.eleves[1].excuse = true;
        appel.Enregistrer_Absences(contexte.base, true);
        QCOMPARE(Absents(), QStringList{"3+ Lundi3 08:30"});

        // Nor is a student forgotten who has changed class.
        contexte.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GL1' WHERE `CIN_Passeport`='3'");
        appel = Appel::Lire(contexte.base, seance);
        QCOMPARE(appel.eleves.size(), 3u);
        QVERIFY(appel.eleves[2].nom == "Cherif" && appel.eleves[2].excuse);
        QCOMPARE(appel.effectif, 3);   // it was, when nobody or everybody came
        appel.eleves[2].absent = false;
        appel.Enregistrer_Absences(contexte.base, true);
        QCOMPARE(Absents(), QStringList());
        contexte.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GL2 A' WHERE `CIN_Passeport`='3'");
    }

    // The lecture before it lasts longer today, and meets the hours that the session had then.
    void Une_Absence_Reste_A_Sa_Seance()
    {
        SeancePointee droit = seance, cours = seance;
        droit.matiere = "Droit";
        droit.position = {1, 4};
        droit.horaire = {600, 90};
        Appel appel = Appel::Lire(contexte.base, droit);
        appel.eleves[0].absent = true;
        appel.Enregistrer_Absences(contexte.base, true);
        cours.horaire.duree = 120;
        QVERIFY(!Appel::Lire(contexte.base, cours).eleves[0].absent);
        droit.horaire = {700, 90};
        QVERIFY(Appel::Lire(contexte.base, droit).eleves[0].absent);
        contexte.base.Ecrire("DELETE FROM `Etud_Abs`");
    }

    void Retard_A_L_Une_De_Deux_Seances()
    {
        SeancePointee seconde = seance;   // in the same row of the grid
        seconde.horaire = {600, 45};
        RetardEnseignant{5, 0}.Enregistrer(contexte.base, "Mrad", seance);
        RetardEnseignant{10, 0}.Enregistrer(contexte.base, "Mrad", seconde);
        RetardEnseignant{}.Enregistrer(contexte.base, "Mrad", seance);
        QCOMPARE(RetardEnseignant::Lire(contexte.base, "Mrad", seance), RetardEnseignant());
        QCOMPARE(RetardEnseignant::Lire(contexte.base, "Mrad", seconde), (RetardEnseignant{10, 0}));
        RetardEnseignant{}.Enregistrer(contexte.base, "Mrad", seconde);
    }

    // His week also shows what was noted at a session that has gone from the row. It gives way to what is about the one that he still has.
    void Une_Seance_Partie_Passe_Apres()
    {
        SeancePointee reste = seance;
        reste.classe = "GL1";
        reste.horaire = {600, 45};
        RetardEnseignant{5, 0}.Enregistrer(contexte.base, "Mrad", seance);
        RetardEnseignant{10, 0}.Enregistrer(contexte.base, "Mrad", reste);
        Pointages pointages(contexte.base, 0);
        pointages.Noter_Absence(seance, Seance_De("Analyse", "S1", "Mrad", "08:30"), 1);
        reste.rangees = {{Base::Plier("Mrad"), {Repere::De(reste.classe, reste.horaire)}}};
        reste.partant = "Mrad";
        QCOMPARE(RetardEnseignant::Lire(contexte.base, "Mrad", reste), (RetardEnseignant{10, 0}));
        QVERIFY(!pointages.Enseignant_Absent("Mrad", reste));
        for (const char* table : {"Retard", "Abscence"})
            contexte.base.Ecrire("DELETE FROM " + Base::Nom(table));
    }

    void Retard_D_Un_Remplacant()
    {
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Sassi')");
        RetardDialog fenetre(contexte, seance, {});
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        QVERIFY(!Controle(&fenetre, "Command1")->isEnabled());
        Ecrire(Trouver(&fenetre, "Cb_Enseignant"), "sass");
        Trouver<QSpinBox>(&fenetre, "Text_R")->setValue(10);
        QVERIFY(Message([&] { Cliquer(&fenetre, "Command1"); }, QMessageBox::No).contains("« sass »"));
        QVERIFY(fenetre.isVisible() && Compter(contexte.base, "Retard") == 0);
        Ecrire(Trouver(&fenetre, "Cb_Enseignant"), "i ");
        Trouver<QSpinBox>(&fenetre, "Text_R")->setValue(10);
        RetardEnseignant{0, 25}.Enregistrer(contexte.base, "Sassi", seance);   // at another station
        Message([&] { Cliquer(&fenetre, "Command1"); });
        Trouver<QSpinBox>(&fenetre, "Text_R")->setValue(10);
        Cliquer(&fenetre, "Command1");
        const Lignes retards = contexte.base.Lire("SELECT `Nom` || ' ' || `Apres` || ' ' || `Avant` FROM `Retard`");
        QCOMPARE(retards.Nombre(), 1);
        QCOMPARE(retards[0].Texte(0), "Sassi 10 25");
    }

    void Retard_Entre_Avant_Le_Nom()
    {
        contexte.base.Ecrire("DELETE FROM `Retard`");
        RetardEnseignant{5, 0}.Enregistrer(contexte.base, "Cherif", seance);
        RetardDialog fenetre(contexte, seance, {"Cherif", "Mrad"});
        auto* liste = Controle<QComboBox>(&fenetre, "Cb_Enseignant");
        auto* minutes = Controle<QSpinBox>(&fenetre, "Text_R");
        liste->setEditText("Dridi");
        QCOMPARE(minutes->value(), 0);   // those of Cherif stay his
        minutes->setValue(15);
        for (const char* tape : {"Z", "Zo", "Zoghlami"})
            liste->setEditText(tape);
        QCOMPARE(minutes->value(), 15);
        liste->setCurrentIndex(1);   // the name is corrected: from the list, then letter by letter
        QCOMPARE(minutes->value(), 15);
        for (const char* tape : {"Mra", "Mrad"})
            liste->setEditText(tape);
        QCOMPARE(minutes->value(), 15);
        minutes->setValue(0);
        liste->setCurrentIndex(0);
        QCOMPARE(minutes->value(), 5);

        // Two were late; or the first one was not meant.
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        minutes->setValue(20);
        QVERIFY(Message([&] { liste->setCurrentIndex(1); }, QMessageBox::Yes).contains("Cherif"));
        QCOMPARE(minutes->value(), 0);
        QCOMPARE(RetardEnseignant::Lire(contexte.base, "Cherif", seance), (RetardEnseignant{20, 0}));
        RetardEnseignant{}.Enregistrer(contexte.base, "Cherif", seance);
        minutes->setValue(10);
        QVERIFY(Message([&] { liste->setCurrentIndex(0); }, QMessageBox::No).contains("Mrad"));
        QCOMPARE(minutes->value(), 10);
        Cliquer(&fenetre, "Command1");
        QCOMPARE(RetardEnseignant::Lire(contexte.base, "Cherif", seance), (RetardEnseignant{10, 0}));
        QCOMPARE(Compter(contexte.base, "Retard"), 1);
    }

    void Retard_En_Arabe()
    {
        contexte.base.Ecrire("DELETE FROM `Retard`");
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Nom_Ar`) VALUES ('Mrad', 'مراد'), ('Jaziri', 'الجزيري')");
        contexte.textes.langue = Langue::Arabe;
        const auto retablir = qScopeGuard([&] { contexte.textes.langue = Langue::Francais; });
        for (const QString& tape : {QString(), QString("الجزيري")}) {
            RetardDialog fenetre(contexte, seance, {"Mrad"});
            auto* liste = Controle<QComboBox>(&fenetre, "Cb_Enseignant");
            QCOMPARE(liste->currentText(), "مراد");
            if (!tape.isEmpty())
                liste->setEditText(tape);
            Controle<QSpinBox>(&fenetre, "Text_R")->setValue(5);
            Controle<QAbstractButton>(&fenetre, "Command1")->click();
        }
        QCOMPARE(Compter(contexte.base, "Retard WHERE `Nom` IN ('Mrad', 'Jaziri')"), 2);
    }
};

ESSAI(test_presences)
#include "test_presences.moc"
