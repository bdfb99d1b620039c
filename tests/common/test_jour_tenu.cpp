#include "common/school/JourTenu.h"
#include "tests/Essai.h"

// In each block that the form has: M0 in S0 with E0, M1 in S1 with E1 …
static Seine Lecon(CodeSemaine forme, bool enseignants = true)
{
    Seine lecon;
    lecon.Poser_Forme(forme);
    for (int partie = 0; partie < lecon.Forme().nombre; ++partie) {
        const QString bloc = QString::number(lecon.Forme().parties[size_t(partie)].bloc);
        lecon.Poser_Bloc(bloc.toInt(), {'M' + bloc, 'S' + bloc, {enseignants ? 'E' + bloc : QString()}});
    }
    return lecon;
}

class TestJourTenu : public QObject
{
    Q_OBJECT

private slots:
    void Une_Date_A_Ses_Seances_data()
    {
        using enum CodeSemaine;
        using Noter = std::function<void(JourTenu&)>;   // what the date is known to have, beside the lesson of GL1 on "Lundi3"
        QTest::addColumn<QDate>("date");
        QTest::addColumn<Seine>("lecon");
        QTest::addColumn<Noter>("noter");
        QTest::addColumn<QString>("tenues");   // the period, then the parts that are held, each with its room
        const QDate semaine_a(2026, 9, 14), semaine_b(2026, 9, 21), ramadan(2026, 10, 5), vacances(2027, 8, 2);
        const Position place{1, 3};
        const Noter rien = [](JourTenu&) {};
        const auto rattrapage
            = [](const QString& classe, const Position& ou) -> Noter { return [=](JourTenu& jour) { jour.Noter_Rattrapage(classe, ou); }; };
        const auto absence = [](const QString& classe, const Position& ou, const Seine::Bloc& manquee) -> Noter {
            Seine seance;
            seance.Poser_Bloc(0, manquee);
            return [=](JourTenu& jour) { jour.Noter_Absence(classe, ou, seance); };
        };

        QTest::newRow("every week") << semaine_b << Lecon(Entiere) << rien << "1: M0 S0";
        QTest::newRow("week A") << semaine_a << Lecon(Semaines_AB) << rien << "1: M0 S0";
        QTest::newRow("week B") << semaine_b << Lecon(Semaines_AB) << rien << "1: M3 S3";
        QTest::newRow("groups in week A") << semaine_a << Lecon(AB_Deux_Groupes) << rien << "1: M0 S0, M1 S1";
        QTest::newRow("groups in week B") << semaine_b << Lecon(AB_Deux_Groupes) << rien << "1: M3 S3, M4 S4";
        QTest::newRow("merged, week B") << semaine_b << Lecon(Fusionnee) << rien << "1: M3 S3, M4 S4";
        QTest::newRow("weeks go on through Ramadan") << ramadan << Lecon(Semaines_AB) << rien << "3: M3 S3";
        QTest::newRow("outside all periods, either week") << vacances << Lecon(Semaines_AB) << rien << "0: M0 S0, M3 S3";

        QTest::newRow("a make-up session takes the place") << semaine_a << Lecon(Deux_Groupes) << rattrapage("gl1", place) << "1: ";
        QTest::newRow("one of another class") << semaine_a << Lecon(Entiere) << rattrapage("GL2", place) << "1: M0 S0";
        QTest::newRow("one in another row") << semaine_a << Lecon(Entiere) << rattrapage("GL1", {1, 4}) << "1: M0 S0";

        QTest::newRow("an absence frees the room")
            << semaine_a << Lecon(Entiere) << absence("gl1", place, {"M0", "S0", {"E0"}}) << "1: M0 ";
        QTest::newRow("of its group alone") << semaine_a << Lecon(Deux_Groupes) << absence("GL1", place, {"M1", "S1", {"E1"}})
                                            << "1: M0 S0, M1 ";
        QTest::newRow("somebody else's") << semaine_a << Lecon(Entiere) << absence("GL1", place, {"M0", "S0", {"E7"}}) << "1: M0 S0";
        QTest::newRow("nobody's, in one of the rooms")
            << semaine_a << Lecon(Deux_Groupes, false) << absence("GL1", place, {"M0", "S0"}) << "1: M0 , M1 S1";
        QTest::newRow("another class's") << semaine_a << Lecon(Entiere) << absence("GL2", place, {"M0", "S0", {"E0"}}) << "1: M0 S0";
        QTest::newRow("in another row") << semaine_a << Lecon(Entiere) << absence("GL1", {1, 4}, {"M0", "S0", {"E0"}}) << "1: M0 S0";
    }
    void Une_Date_A_Ses_Seances()
    {
        QFETCH(QDate, date);
        QFETCH(Seine, lecon);
        QFETCH(std::function<void(JourTenu&)>, noter);
        JourTenu jour({{1, "S1", {}, {2026, 9, 14}, {2027, 1, 30}}, {3, "Ramadan", {}, {2026, 10, 5}, {2026, 11, 3}}}, date, 0);
        noter(jour);
        QStringList parties;
        lecon = jour.Sans_Les_Salles_Libres("GL1", {1, 3}, lecon);
        for (int bloc = 0; bloc < Seine::blocs && !jour.Est_Remplacee("GL1", {1, 3}); ++bloc)
            if (!lecon.Matiere(bloc).isEmpty() && jour.Tient(lecon, bloc))
                parties << lecon.Matiere(bloc) + ' ' + lecon.Salle(bloc);
        QTEST(QString("%1: %2").arg(jour.periode).arg(parties.join(", ")), "tenues");
    }
};

ESSAI(TestJourTenu)
#include "test_jour_tenu.moc"
