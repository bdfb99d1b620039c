#include "tests/Banc.h"
#include "tests/Seances.h"
#include "timetable/editing/Sauvegarde.h"

#include <QProcess>
#include <QRandomGenerator>
#include <QTest>

#include <csignal>

namespace
{
// The whole week of a class, each session with the same subject.
Semaine Semaine_De(const QString& matiere)
{
    Semaine semaine;
    for (int jour = 1; jour <= 6; ++jour)
        for (int rangee = 1; rangee <= 10; ++rangee)
            semaine.a_ecrire[{Ecriture::Emplois, "GL2", 1, {jour, rangee}, {}}].seine = Seance_De(matiere, "S 1", "Haddad", "08:00");
    return semaine;
}

// Another station, which stores one week after the other until it is stopped.
int Enregistrer_Sans_Fin()
{
    Sources::Definir("MonBrox", qEnvironmentVariable("MIRVATE_DOSSIER") + "/Brox.mdb");
    Base base("DSN=MonBrox");
    for (int tour = 0;; ++tour)
        Enregistrer(base, Semaine_De(tour % 2 ? "Analyse" : "Chimie"), "GL2");
}
}

// A station that dies in the middle of a save leaves a whole timetable: the one before, or the new one.
class TestArret : public QObject
{
    Q_OBJECT

private slots:
    void Un_Poste_Tue_Ne_Laisse_Rien_A_Moitie()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Enregistrer(base, Semaine_De("Droit"), "GL2");
        for (int essai = 0; essai < 15; ++essai) {
            const Empreinte avant = base.Marque({"Emplois"});
            QProcess poste;
            poste.start(QCoreApplication::applicationFilePath(), {"enregistrer"});
            QTRY_VERIFY_WITH_TIMEOUT(!(base.Marque({"Emplois"}) == avant), 60000);   // it has begun
            QTest::qWait(QRandomGenerator::global()->bounded(20));
            ::kill(pid_t(poste.processId()), SIGKILL);
            QVERIFY(poste.waitForFinished());
            QCOMPARE(poste.exitStatus(), QProcess::CrashExit);

            const Ligne semaine = base.Lire("SELECT COUNT(*), COUNT(DISTINCT `Matière`), COUNT(DISTINCT `Seance`) FROM `Emplois`")[0];
            QCOMPARE(semaine.Entier(0), 60);
            QCOMPARE(semaine.Entier(1), 1);
            QCOMPARE(semaine.Entier(2), 60);
            QCOMPARE(base.Lire("PRAGMA integrity_check")[0].Texte(0), "ok");
        }
    }
};

int main(int argc, char* argv[])
{
    QCoreApplication application(argc, argv);
    if (application.arguments().value(1) == "enregistrer")
        return Enregistrer_Sans_Fin();
    TestArret essai;
    return QTest::qExec(&essai, argc, argv);
}
#include "test_arret.moc"
