#include "tests/Bureau.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "timetable/window/Emploi2.h"

#include <QMenu>

// The planner's day: two classes whose sessions are in each other's way, and a second station on the same file.
class TestJournee : public QObject
{
    Q_OBJECT

    // "GL2 Lundi1 Analyse": what is stored, in order.
    static QStringList Stockees(const Base& base, const QString& table = "Emplois")
    {
        QStringList lignes;
        for (const Ligne& l : base.Lire("SELECT `Classe`, `Seance`, `Matière` FROM " + Base::Nom(table) + " ORDER BY `Classe`, `Seance`"))
            lignes << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2);
        return lignes;
    }
    static QString Matiere(const QWidget* emplois, const QString& place) { return Trouver<Seance>(emplois, place)->Montree().Matiere; }

    std::unique_ptr<Banc> banc;

private slots:
    void init()
    {
        banc = std::make_unique<Banc>();
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2'), ('GL3')");
        base.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Situa`, `Grade`, `Nature`) VALUES ('Khelifi', 'Mr', 'A', 'PERmanent'), ('N''Diaye', 'Mme', 'A', 'PERmanent')");
        base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('Amphi', 200), ('Labo 1', 24)");
        base.Ecrire("INSERT INTO `Matière` (`Nom`, `Type`) VALUES ('Analyse', 1), ('Chimie', 3), ('Droit', 1)");
        base.Ecrire("UPDATE `Tranche` SET `Debut`=date('now', '-30 days'), `Fin`=date('now', '+90 days') WHERE `Ident`=1");
        base.Ecrire("DELETE FROM `Conges`");
        Poser(base, "GL2", "Lundi1", Seance_De("Analyse", "Amphi", "Khelifi", "08:00"));
        Poser(base, "GL2", "Lundi2", Seance_De("Chimie", "Labo 1", "N'Diaye", "09:45"));
        for (const auto& [place, matiere] : {std::pair{"Jeudi1", "Analyse"}, {"Jeudi2", "Chimie"}}) {   // every other week
            Seine seance = Seance_De(matiere, "", "", place == QLatin1String("Jeudi1") ? "08:00" : "09:45");
            seance.Set_Seine(Seine::Code, "10/20");
            Poser(base, "GL2", place, seance);
        }
        Poser(base, "GL2", "Mardi1", Seance_De("Droit", "", "N'Diaye", "08:00"));
        Poser(base, "GL3", "Mardi2", Seance_De("Droit", "", "Khelifi", "09:45"));
    }

    void Planifie()
    {
        Reponses reponses;
        Bureau bureau;
        const Base& base = bureau.contexte.base;
        const QStringList avant = Stockees(base);
        QWidget* emplois = bureau.Ouvrir("KiFlaXP6", "Emploi2");

        // While the length of a session is held down, the grid tells where it cannot go.
        Cliquer(emplois, "ChK_H");
        auto* analyse = Trouver<Seance>(emplois, "Seance1(0)");
        const auto marque = [&](const char* place) { return Trouver<Seance>(emplois, place)->Etat().icone; };
        const QPoint duree = Sur_Fenetre(analyse, {analyse->width() - 12, 7});
        QTest::mousePress(emplois->windowHandle(), Qt::LeftButton, {}, duree);
        QCOMPARE(marque("Seance2(1)"), Icone::Conflit);
        QVERIFY(marque("Seance3(1)") != Icone::Conflit);
        QTest::mouseRelease(emplois->windowHandle(), Qt::LeftButton, {}, duree);
        QVERIFY(marque("Seance2(1)") != Icone::Conflit);

        Glisser(emplois, "Seance1(0)", "Seance2(1)");
        QCOMPARE(reponses.dites.size(), 1);
        QVERIFY2(reponses.dites[0].contains("GL3"), qPrintable(reponses.dites[0]));
        QCOMPARE(Matiere(emplois, "Seance1(0)"), "Analyse");

        // Two sessions change places by way of the floating one.
        Glisser(emplois, "Seance1(0)", "Seance2(0)");
        QCOMPARE(Matiere(emplois, "SeanceTmp"), "Droit");
        Glisser(emplois, "SeanceTmp", "Seance1(0)");
        QCOMPARE(Matiere(emplois, "Seance1(0)") + Matiere(emplois, "Seance2(0)"), "DroitAnalyse");
        Cliquer(emplois, "KiFlaXP1");
        QCOMPARE(Matiere(emplois, "Seance1(0)") + Matiere(emplois, "Seance2(0)"), "AnalyseDroit");
        QCOMPARE(Stockees(base), avant);

        // Joined: one week the first subject, the next week the other.
        Glisser(emplois, "Seance4(1)", "Seance4(0)", Qt::ShiftModifier);
        Dans(
            "XSaisie", [&] { Cliquer(emplois, "Seance5(3)"); },
            [](QWidget* saisie) {
                Choisir(saisie, "CbMat", "Droit");
                Choisir(saisie, "CbEns1", "N'Diaye");
                Cliquer(saisie, "KiflaXP1");
            });
        // The same with the keyboard alone.
        Dans(
            "XSaisie",
            [&] {
                emplois->findChild<QWidget*>("Seance1(0)")->setFocus();
                for (const Qt::Key touche : {Qt::Key_Right, Qt::Key_Right, Qt::Key_Down, Qt::Key_Return})
                    QTest::keyClick(emplois->focusWidget(), touche);
            },
            [](QWidget* saisie) {
                QTest::keyClicks(saisie->focusWidget(), "chi");
                QTest::keyClick(saisie->focusWidget(), Qt::Key_Return);
            });
        // Another station works on the same class meanwhile.
        Base("DSN=MonBrox").Ecrire("UPDATE `Emplois` SET `Matière`='Sport' WHERE `Classe`='GL2' AND `Seance`='Mardi1'");
        Cliquer(emplois, "Valider");
        QCOMPARE(Stockees(base),
            (QStringList{"GL2 Jeudi1 Analyse", "GL2 Lundi1 Analyse", "GL2 Lundi2 Chimie", "GL2 Mardi1 Sport", "GL2 Mercredi2 Chimie",
                "GL2 Vendredi4 Droit", "GL3 Mardi2 Droit"}));
        QCOMPARE(base.Lire("SELECT `MatièreB` FROM `Emplois` WHERE `Seance`='Jeudi1'")[0].Texte(0), "Chimie");
        QCOMPARE(reponses.dites.size(), 2);
        QCOMPARE(reponses.dites[1], "Annuler les 2 modifications de cette semaine ?");

        Bureau autre;
        emplois = autre.Ouvrir("KiFlaXP6", "Emploi2");
        QCOMPARE(Matiere(emplois, "Seance5(3)"), "Droit");
        QCOMPARE(Matiere(emplois, "Seance4(1)"), "");
    }

    void Rattrape()
    {
        Bureau bureau;
        const QStringList avant = Stockees(bureau.contexte.base);
        QWidget* emplois = bureau.Ouvrir("KiFlaXP12", "Emploi2");
        Dans(
            "XSaisie", [&] { Glisser(emplois, "Seance1(0)", "Seance4(2)"); }, [](QWidget* saisie) { Cliquer(saisie, "KiflaXP1"); });
        QCOMPARE(Matiere(emplois, "Seance1(0)"), "Analyse");
        Cliquer(emplois, "Valider");
        QCOMPARE(Stockees(bureau.contexte.base), avant);
        QCOMPARE(Stockees(bureau.contexte.base, "Ratrap"), QStringList("GL2 Jeudi3 Analyse"));
        QCOMPARE(bureau.contexte.base.Lire("SELECT `DateX` FROM `Ratrap`")[0].Date(0), Debut_Semaine(QDate::currentDate(), 0).addDays(3));
        QVERIFY(Trouver<Seance>(emplois, "Seance4(2)")->Montree().RattrapageL);
    }

    // Last week's slips are entered: a look at the students' records between two of them.
    void Revient_A_La_Semaine_Quittee()
    {
        const Bureau bureau;
        const auto rattrapages = [&] { return qobject_cast<Emploi2*>(bureau.Ouvrir("KiFlaXP12", "Emploi2")); };
        const QDate present = rattrapages()->Montre().Date_Semaine();
        for (const QDate& semaine : {present.addDays(-7), present}) {
            Emploi2* emplois = rattrapages();
            emplois->Choisir_Semaine(semaine);
            emplois->Choisir(Vue::Classe, "GL3");
            bureau.Ouvrir("KiFlaXP1", "XEnseignant");
            emplois = rattrapages();
            QCOMPARE(emplois->Montre().Date_Semaine(), semaine);
            QCOMPARE(emplois->Montre().vue.nom, "GL3");
        }
        rattrapages()->Choisir_Semaine(present.addDays(-7));
        bureau.Ouvrir("KiFlaXP1", "XEnseignant");
        Emploi2* emplois = rattrapages();
        emplois->Choisir_Semaine(present);
        emplois->close();
        QCOMPARE(rattrapages()->Montre().Date_Semaine(), present);
    }

    // What only week B has is made up in the week in which the class is free: elsewhere, or in its own place with Tab + click.
    void Rattrape_Dans_La_Semaine_Libre()
    {
        Base base("DSN=MonBrox");
        base.Ecrire("UPDATE `Tranche` SET `Debut`=? WHERE `Ident`=1", {Debut_Semaine(QDate::currentDate(), 0)});   // this week is A
        base.Ecrire("DELETE FROM `Emplois` WHERE `Seance`='Lundi1'");
        Poser(base, "GL2", "Lundi1", Seance_De("10/20", {{" ", "", ""}, {"Chimie", "Labo 1", "N'Diaye"}}, "08:00"));
        Poser(base, "GL3", "Jeudi3", Seance_De("Droit", "Labo 1", "Khelifi", "11:30"));   // the room is taken there
        Bureau bureau;
        QWidget* emplois = bureau.Ouvrir("KiFlaXP12", "Emploi2");
        const auto accepter = [](QWidget* saisie) {
            QTest::keyRelease(saisie, Qt::Key_Tab);
            Cliquer(saisie, "KiflaXP1");
        };
        Dans(
            "XSaisie", [&] { Glisser(emplois, "Seance1(0)", "Seance4(2)"); }, accepter);
        QTest::keyPress(emplois->windowHandle(), Qt::Key_Tab);
        Dans(
            "XSaisie", [&] { Cliquer(emplois, "Seance1(0)"); }, accepter);
        Cliquer(emplois, "Valider");
        QCOMPARE(Stockees(base, "Ratrap"), (QStringList{"GL2 Jeudi3 Chimie", "GL2 Lundi1 Chimie"}));
    }

    // In week B Khelifi was away from the second group. N'Diaye, who had the first, doesn't come again.
    void Rattrape_Un_Groupe()
    {
        Base base("DSN=MonBrox");
        base.Ecrire("DELETE FROM `Emplois` WHERE `Seance`='Lundi1'");
        const QStringList chimie{"Chimie", "Labo 1", "N'Diaye"}, analyse{"Analyse", "Amphi", "Khelifi"};
        Poser(base, "GL2", "Lundi1", Seance_De("11/12/21/22", {analyse, chimie, chimie, analyse}, "08:00"));
        Bureau bureau;
        QWidget* emplois = bureau.Ouvrir("KiFlaXP12", "Emploi2");
        QList<Qt::Key> touches{Qt::Key_Escape, Qt::Key_Return, Qt::Key_Escape, Qt::Key_Return, Qt::Key_Return};
        QTimer guet;
        QObject::connect(&guet, &QTimer::timeout, [&] {
            if (auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget())) {
                menu->setActiveAction(menu->actions().constLast());   // the even weeks, the second group
                QTest::keyClick(menu, touches.takeFirst());
            }
        });
        guet.start(20);
        for (const int restantes : {4, 2}) {   // nothing happens when one of the menus is closed
            Glisser(emplois, "Seance1(0)", "Seance4(2)");
            QCOMPARE(touches.size(), restantes);
            QCOMPARE(Matiere(emplois, "Seance4(2)"), "");
        }
        Dans(
            "XSaisie", [&] { Glisser(emplois, "Seance1(0)", "Seance4(2)"); },
            [](QWidget* saisie) {
                QCOMPARE(saisie->focusWidget(), Trouver<QComboBox>(saisie, "XcbMat"));
                Cliquer(saisie, "KiflaXP1");
            });
        Cliquer(emplois, "Valider");
        touches << Qt::Key_Return;
        Cliquer(emplois, "Seance4(2)", Qt::ShiftModifier);   // he doesn't come this time either
        for (const char* table : {"Ratrap", "Abscence"}) {
            const Lignes lignes = base.Lire("SELECT `NewNature`, `Enseignant1`, `XMatière`, `XEnseignant1` FROM " + Base::Nom(table));
            QCOMPARE(lignes.Nombre(), 1);
            QCOMPARE(lignes[0].Texte(0) + lignes[0].Texte(1) + lignes[0].Texte(2) + lignes[0].Texte(3), "01/02AnalyseKhelifi");
        }
    }
};

ESSAI(TestJournee)
#include "test_journee.moc"
