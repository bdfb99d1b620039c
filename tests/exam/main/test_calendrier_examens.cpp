#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/exam/FenetreExamens.h"

#include <QCalendarWidget>

namespace
{
QString Dates(const FenetreExamens& e, int tranche)
{
    return e.contexte.base
        .Lire(
            "SELECT group_concat(`Semaine1` || ' ' || `Semaine2` || ' ' || `Controle` || ' ' || `Controle2`) FROM `Dat_Exam` WHERE `Tranche`=?",
            {tranche})[0]
        .Texte(0);
}

void Dater(const FenetreExamens& e, const std::function<void(QWidget*)>& travail)
{
    Dans(
        "XDateExamen", [&] { e.Cliquer("Label8"); }, travail);
}

void Pointer(QWidget* dialogue, const QDate& date)
{
    Trouver<QCalendarWidget>(dialogue, "MonthView1")->setSelectedDate(date);
}

void Horaires(const FenetreExamens& e, bool controle, const std::function<void(QWidget*)>& travail)
{
    Dans(
        "ChgHeure", [&] { emit e.Bureau().Horaires_Demandes(controle); }, travail);
}

void Refuser_Ecritures(FenetreExamens& e, const QString& table)
{
    e.contexte.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE UPDATE ON " + table + " BEGIN SELECT RAISE(ABORT, 'panne'); END");
}

// The semester runs from Monday 14 September 2026 to Saturday 30 January.
struct Automne : FenetreExamens
{
    Automne() { contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`='2026-09-14', `Fin`='2027-01-30' WHERE `Ident`=1"); }
    const QString usuelles = "2027-02-01 2027-02-08 2026-10-19 2026-10-26";
};
}

class TestCalendrierExamens : public QObject
{
    Q_OBJECT

private slots:
    void Les_Dates_Se_Changent_Semaine_Par_Semaine()
    {
        Automne e;
        e.Ouvrir();
        QCOMPARE(Dates(e, 1), e.usuelles);
        e.Choisir("Combo10", "1ère Sem. de Contrôle");
        const auto changer = [&](const char* bouton) {
            Dater(e, [&](QWidget* dialogue) {
                QCOMPARE(Trouver<QCalendarWidget>(dialogue, "MonthView1")->selectedDate(), QDate(2026, 10, 19));
                Pointer(dialogue, {2026, 11, 4});
                Choisir(dialogue, "CbSem", "2ème Sem. d'Examens");
                Pointer(dialogue, {2027, 2, 15});
                Cliquer(dialogue, bouton);
            });
        };
        changer("CmdCancel");
        QCOMPARE(Dates(e, 1), e.usuelles);
        changer("CmdOK");
        QCOMPARE(Dates(e, 1), "2027-02-01 2027-02-15 2026-11-04 2026-10-26");

        // It begins on a Wednesday: every column keeps a date of its own day.
        QCOMPARE(e.Trouver<QLabel>("Label8")->text(), "04 novembre 2026");
        QCOMPARE(e.Trouver<QLabel>("Label10")->text(), "10 novembre 2026");
        QCOMPARE(e.Bureau().emploi.semaine.dates[0], QDate(2026, 11, 9));
        QCOMPARE(e.Bureau().emploi.semaine.dates[2], QDate(2026, 11, 4));

        Dater(e, [](QWidget* dialogue) {
            QTRY_VERIFY(dialogue->isActiveWindow());
            for (const Qt::Key touche : {Qt::Key_Right, Qt::Key_Return})
                QTest::keyClick(dialogue->windowHandle(), touche);
            QVERIFY(!dialogue->isVisible());
        });
        QCOMPARE(Dates(e, 1), "2027-02-01 2027-02-15 2026-11-05 2026-10-26");
    }

    // A semester that was just added has none.
    void Une_Periode_Sans_Dates_En_Recoit()
    {
        FenetreExamens e;
        e.contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=NULL, `Fin`=NULL");
        e.Ouvrir();
        QCOMPARE(e.Trouver<QLabel>("Label8")->text(), "…");
        const QDate aujourdhui = QDate::currentDate(), controle = aujourdhui.addDays(28);
        Dater(e, [&](QWidget* dialogue) {
            emit Trouver<QCalendarWidget>(dialogue, "MonthView1")->clicked(aujourdhui);
            Choisir(dialogue, "CbSem", "1ère Sem. de Contrôle");
            Pointer(dialogue, controle);
            Cliquer(dialogue, "CmdOK");
        });
        e.Bureau().emploi.Charger_Dates();
        QCOMPARE(e.Bureau().emploi.dates.debuts, (std::array{aujourdhui, QDate(), controle, controle.addDays(7)}));
    }

    void Des_Dates_Refusees_Ne_Sont_Pas_Montrees()
    {
        Automne e;
        e.Ouvrir();
        Refuser_Ecritures(e, "Dat_Exam");
        Dater(e, [&](QWidget* dialogue) {
            Pointer(dialogue, {2027, 3, 1});
            Message([&] { Cliquer(dialogue, "CmdOK"); });
            Cliquer(dialogue, "CmdCancel");
        });
        QCOMPARE(e.Trouver<QLabel>("Label8")->text(), "01 février 2027");
        QCOMPARE(e.Bureau().emploi.Date(SemaineExamen::Examen1, 1), QDate(2027, 2, 1));
    }

    void Celles_De_L_An_Passe_Ne_Valent_Plus()
    {
        Automne e;
        e.Ouvrir();
        Base("DSN=MonBrox").Ecrire("UPDATE `Tranche` SET `Debut`='2027-09-13', `Fin`='2028-01-29' WHERE `Ident`=1");
        const DatesExamens dates = Examens::Charger_Dates_Examen(e.contexte.base, Calendrier::Tranches(e.contexte.base).front());
        QCOMPARE(dates.debuts, (std::array{QDate(2028, 1, 31), QDate(2028, 2, 7), QDate(2027, 10, 18), QDate(2027, 10, 25)}));
        e.Bureau().emploi.Charger_Dates();   // the window was open before
        QCOMPARE(e.Bureau().emploi.dates.debuts, dates.debuts);

        // Resits in June are over when the next year is prepared; those of September are still to come.
        const QDate jour = QDate::currentDate(), fin = jour.addDays(150);
        e.contexte.base.Ecrire("UPDATE `Dat_Exam` SET `Semaine1`=?, `Semaine2`=? WHERE `Tranche`=1", {jour.addDays(7), jour.addDays(-30)});
        const DatesExamens reprises = Examens::Charger_Dates_Examen(e.contexte.base, {1, {}, {}, jour.addDays(14), fin});
        QVERIFY(reprises[SemaineExamen::Examen1] == jour.addDays(7) && reprises[SemaineExamen::Examen2] > fin);
    }

    void Les_Dates_Et_Heures_D_Un_Autre_Poste_Ne_Sont_Pas_Ecrasees()
    {
        Automne e;
        e.Ouvrir();
        Base voisin("DSN=MonBrox");
        voisin.Ecrire("UPDATE `Dat_Exam` SET `Semaine1`='2027-02-02'");
        Dater(e, [&](QWidget* dialogue) {
            QCOMPARE(Trouver<QCalendarWidget>(dialogue, "MonthView1")->selectedDate(), QDate(2027, 2, 2));
            Pointer(dialogue, {2027, 3, 1});
            voisin.Ecrire("UPDATE `Dat_Exam` SET `Semaine1`='2027-02-03', `Controle`='2026-11-02'");
            QVERIFY(Message([&] { Cliquer(dialogue, "CmdOK"); }).contains("un autre poste a modifié ces dates"));
            QCOMPARE(Dates(e, 1), "2027-02-03 2027-02-08 2026-11-02 2026-10-26");
            Cliquer(dialogue, "CmdOK");
        });
        QCOMPARE(Dates(e, 1), "2027-03-01 2027-02-08 2026-11-02 2026-10-26");

        voisin.Ecrire(
            "INSERT INTO `EXAMEN` (`Classe`, `Seance`, `Tranche`, `Semaine`, `Matière`) VALUES ('GL1 A', 'Lundi1', 1, 1, 'Droit')");
        voisin.Ecrire("INSERT INTO `Refus_Ex` (`Nom`, `Tranche`, `Mardi`) VALUES ('Haddad', 1, 2)");
        Horaires(e, false, [&](QWidget* dialogue) {
            Attendre("ChgHeure");
            Remplir(dialogue, "Seance(0)", "8:05");
            for (const char* fausse : {"25:00", "1:30 pm"}) {
                Remplir(dialogue, "S_AM", fausse);
                QVERIFY(Message([&] { Cliquer(dialogue, "CmdOK"); }).startsWith("Heure erronée"));
            }
            Remplir(dialogue, "S_AM", "13:00");
            voisin.Ecrire("UPDATE `Seances_Exam` SET `Horaire1`='08h15' WHERE `Seance`='Lundi1'");
            voisin.Ecrire("UPDATE `Heure_Exam` SET `Mardi`=2");
            QVERIFY(Message([&] { Cliquer(dialogue, "CmdOK"); }).contains("un autre poste a modifié ces horaires"));
            QCOMPARE(e.Compter("Seances_Exam", "`Horaire1`='08h15'"), 1);
            Cliquer(dialogue, "CmdOK");
        });
        QVERIFY2(Avis().contains("Les examens déjà placés gardent la leur.\nLes refus gardent leur numéro"), qPrintable(Avis()));
        QCOMPARE(e.Compter("Seances_Exam", "`Seance`='Lundi1' AND `Horaire1`='08h05'"), 1);
        QCOMPARE(e.Compter("Heure_Exam", "`Mardi`=2 AND `SAM`='13h00'"), 1);   // what was not entered here stays as he has it
    }

    void Les_Semaines_De_Controle_Ont_Leurs_Heures()
    {
        FenetreExamens e;
        e.Ouvrir();
        Horaires(e, true, [&](QWidget* dialogue) {
            QVERIFY(!Controle(dialogue, "Seance(5)")->isVisible());
            Remplir(dialogue, "NbrS(0)", "9");
            QCOMPARE(Trouver<QLineEdit>(dialogue, "NbrS(0)")->text(), "7");
            QCOMPARE(Trouver<QLineEdit>(dialogue, "Seance(5)")->text(), "17h00");
            QVERIFY(Message([&] { Cliquer(dialogue, "CmdOK"); }).contains("Séance 7 : il faut un début"));   // the new row has no length
            Remplir(dialogue, "Seance(6)", "17h45");
            Remplir(dialogue, "XSeance(6)", "19h45");
            QVERIFY(Message([&] { Cliquer(dialogue, "CmdOK"); }, QMessageBox::No).startsWith("La séance 7 commence avant la fin"));
            QCOMPARE(e.Compter("Seances_Dev", "`Horaire1`='17h45'"), 0);
            Remplir(dialogue, "Seance(6)", "18h45");
            Remplir(dialogue, "NbrS(5)", "0");
            Cliquer(dialogue, "CmdOK");
        });
        QVERIFY(!e.Case("Lundi7")->isVisible() && e.Case("Samedi1")->isVisible());
        e.Choisir("Combo10", "2ème Sem. de Contrôle");
        QVERIFY(e.Case("Lundi7")->isVisible() && !e.Case("Samedi1")->isVisible());
        QCOMPARE(e.Case("Lundi7")->Montree().Horaire(), (Creneau{18 * 60 + 45, 60}));

        e.contexte.base.Ecrire("UPDATE `Seances_Dev` SET `Horaire1`='08h30' WHERE `Seance`='Lundi2'");
        Horaires(e, true, [&](QWidget* dialogue) {
            const Reponses reponses;
            Ecrire(Controle(dialogue, "NbrS(0)"), "4");   // beside the 7
            Cliquer(dialogue, "CmdOK");
            QCOMPARE(reponses.dites, QStringList());   // about what is stored so
        });
        QVERIFY(e.Case("Lundi4")->isVisible() && !e.Case("Lundi5")->isVisible());
        QCOMPARE(e.Compter("Seances_Dev"), 7);
    }

    void Une_Heure_Fausse_Ou_Refusee_Ne_Change_Rien()
    {
        FenetreExamens e;
        e.Ouvrir();
        Refuser_Ecritures(e, "Seances_Exam");
        Horaires(e, false, [&](QWidget* dialogue) {
            Attendre("ChgHeure");
            Remplir(dialogue, "NbrS(1)", "2");
            Remplir(dialogue, "Seance(0)", "8h3O");
            {
                const Reponses reponses;
                QTest::keyClick(dialogue->windowHandle(), Qt::Key_Tab);
                QTRY_COMPARE(reponses.dites, QStringList{"Heure erronée : écrivez-la comme 08:30."});
            }
            QVERIFY(Message([&] { Cliquer(dialogue, "CmdOK"); }).contains("Séance 1 : il faut un début"));
            Remplir(dialogue, "Seance(0)", "08H30");
            const QString echec = Message([&] { Cliquer(dialogue, "CmdOK"); });
            QVERIFY2(!echec.contains("saisie des heures"), qPrintable(echec));
            QVERIFY(Message([&] { Cliquer(dialogue, "CmdCancel"); }).startsWith("2 saisies"));
        });
        QCOMPARE(e.Compter("Heure_Exam", "`Mardi`=5"), 1);
    }
};

ESSAI(TestCalendrierExamens)
#include "test_calendrier_examens.moc"
