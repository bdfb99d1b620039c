#include "tests/Banc.h"
#include "tests/Seances.h"
#include "timetable/conflicts/SeancesPrevues.h"
#include "timetable/editing/Sauvegarde.h"

#include <QProcess>
#include <QRandomGenerator>
#include <QTest>

#include <csignal>

namespace
{
// Stores the whole week of a class, each session with the same subject.
void Stocker(Contexte& contexte, const QString& matiere)
{
    const SeancesPrevues stockees(contexte.semestres.Lire(contexte.base, 1), {});
    Semaine semaine;
    for (int jour = 1; jour <= 6; ++jour)
        for (int rangee = 1; rangee <= 10; ++rangee)
            semaine.a_ecrire[{Ecriture::Emplois, "GL2", 1, {jour, rangee}, {}}]
                = {.seine = Seance_De(matiere, "S 1", "Haddad", "08:00"), .avant = stockees.Stockee("GL2", {jour, rangee})};
    Repertoire repertoire;
    Enregistrer(contexte, semaine, repertoire, [] {});
}

// Another station, which stores one week after the other until it is stopped.
int Enregistrer_Sans_Fin()
{
    Contexte contexte;
    contexte.base = Base::Fichier(qEnvironmentVariable("MIRVATE_DOSSIER") + "/Brox.mdb");
    for (int tour = 0;; ++tour)
        Stocker(contexte, tour % 2 ? "Analyse" : "Chimie");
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
        Contexte contexte;
        banc.Ouvrir(contexte);
        const Base& base = contexte.base;
        Stocker(contexte, "Droit");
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
