#include "tests/Bureau.h"
#include "tests/Essai.h"
#include "tests/Seances.h"

#include <sys/fsuid.h>

// What goes wrong at a desk is told in words, and nothing is lost by it.
class TestErreurs : public QObject
{
    Q_OBJECT

private slots:
    void Corrige_Une_Fiche()
    {
        Banc banc;
        Reponses reponses;
        Bureau bureau;
        bureau.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Khelifi')");
        QWidget* fiches = bureau.Ouvrir("KiFlaXP1", "XEnseignant");
        const auto saisir = [&](const QString& etiquette, const QString& texte) {
            auto* champ = qobject_cast<QLineEdit*>(Champ(fiches, etiquette));
            champ->selectAll();
            Ecrire(champ, texte);
            return champ->text();
        };
        Cliquer(fiches, "cmdAdd");
        const QString long_nom = saisir("Nom", QString(80, 'N'));
        QVERIFY(!long_nom.isEmpty() && long_nom.size() < 80);
        saisir("Date_Entree", "31/02/2026");
        Cliquer(fiches, "cmdUpdate");
        QVERIFY2(reponses.dites.size() == 1 && reponses.dites[0].contains("une date est attendue"), qPrintable(reponses.dites.join('|')));
        QCOMPARE(qobject_cast<QLineEdit*>(Champ(fiches, "Nom"))->text(), long_nom);
        QCOMPARE(fiches->focusWidget(), Champ(fiches, "Date_Entree"));

        saisir("Date_Entree", "28/02/2026");
        saisir("Nom", "khelifi");
        Cliquer(fiches, "cmdUpdate");
        QVERIFY2(reponses.dites.size() == 2 && reponses.dites[1].contains("khelifi"), qPrintable(reponses.dites.join('|')));
        saisir("Nom", "Khelifi B");
        Cliquer(fiches, "cmdUpdate");
        QCOMPARE(reponses.dites.size(), 2);
        QCOMPARE(
            bureau.contexte.base.Lire("SELECT `Date_Entree` FROM `Enseignant` WHERE `Nom`='Khelifi B'")[0].Date(0), QDate(2026, 2, 28));
    }

    // In Arabic, on a file that nobody may write to.
    void Garde_Ce_Qui_Ne_S_Enregistre_Pas()
    {
        Banc banc;
        {
            Base base("DSN=MonBrox");
            base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
            Poser(base, "GL2", "Lundi1", Seance_De("Analyse", "Amphi", "", "08:00"));
        }
        Reglages().Ecrire(Cles::Langue, "Arabic");
        QFile::setPermissions(banc.Chemin("Brox.mdb"), QFile::ReadOwner | QFile::ReadGroup | QFile::ReadOther);
        const QByteArray avant = Fichiers::Lire(banc.Chemin("Brox.mdb"));
        for (const char* dossier : {"", "reglages"})   // settings are still written
            QFile::setPermissions(banc.Chemin(dossier), QFile::Permissions(0x7777));
        const int moi = setfsuid(65534);   // even the administrator of the machine is held to the permissions

        Reponses reponses;
        Bureau bureau;
        QWidget* emplois = bureau.Ouvrir("KiFlaXP6", "Emploi2");
        QVERIFY(Trouver(bureau.principale.get(), "KiFlaXP1")->x() > bureau.principale->width() / 2);
        const int lundi = Trouver<Seance>(emplois, "Seance1(0)")->x();
        QVERIFY(lundi > Trouver<Seance>(emplois, "Seance2(0)")->x());
        Glisser(emplois, "Seance1(0)", "Seance3(1)");
        QCOMPARE(reponses.dites, QStringList());
        Cliquer(emplois, "Valider");
        QCOMPARE(reponses.dites.size(), 1);
        QVERIFY(reponses.dites[0].section('\n', 0, 0).contains("GL2"));
        QCOMPARE(reponses.dites[0].section('\n', 1), "Le fichier est protégé en écriture : rien n'a été enregistré.");
        QVERIFY(emplois->windowTitle().endsWith('*'));
        QVERIFY(!emplois->findChild<QComboBox*>("Combo2")->isEnabled());
        QCOMPARE(Trouver<Seance>(emplois, "Seance3(1)")->Montree().Matiere, "Analyse");
        Cliquer(emplois, "KiFlaXP1");
        QCOMPARE(Trouver<Seance>(emplois, "Seance1(0)")->Montree().Matiere, "Analyse");
        QVERIFY(bureau.principale->close());
        setfsuid(uid_t(moi));
        QCOMPARE(Fichiers::Lire(banc.Chemin("Brox.mdb")), avant);
    }
};

ESSAI(TestErreurs)
#include "test_erreurs.moc"
