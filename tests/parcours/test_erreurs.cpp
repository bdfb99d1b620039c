#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "common/tables/Schema.h"
#include "platform/Classeur.h"
#include "platform/Traduction.h"
#include "tests/Bureau.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/school/Ecole.h"
#include "timetable/parameters/ActesBase.h"

#include <QFileDialog>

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
        saisir("Date d'entrée", "31/02/2026");
        Cliquer(fiches, "cmdUpdate");
        QVERIFY2(reponses.dites.size() == 1 && reponses.dites[0].contains("une date est attendue"), qPrintable(reponses.dites.join('|')));
        QCOMPARE(qobject_cast<QLineEdit*>(Champ(fiches, "Nom"))->text(), long_nom);
        QCOMPARE(fiches->focusWidget(), Champ(fiches, "Date d'entrée"));

        saisir("Date d'entrée", "28/02/2026");
        saisir("Nom", "khelifi");
        Cliquer(fiches, "cmdUpdate");
        QVERIFY2(reponses.dites.size() == 2 && reponses.dites[1].contains("khelifi"), qPrintable(reponses.dites.join('|')));
        saisir("Nom", "Khelifi B");
        Cliquer(fiches, "cmdUpdate");
        QCOMPARE(reponses.dites.size(), 2);
        QCOMPARE(
            bureau.contexte.base.Lire("SELECT `Date_Entree` FROM `Enseignant` WHERE `Nom`='Khelifi B'")[0].Date(0), QDate(2026, 2, 28));
    }

    void Un_Export_N_Ecrit_Que_Son_Fichier()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.reglages.Ecrire(Cles::ModeU, false);
        contexte.reglages.Ecrire(Cles::Office2007, true);
        contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`, `Nature`) VALUES ('007', 30, '=1+1')");
        for (const char* nom : {"x.txt", "x.xlsx", "y.txt"})
            Fichiers::Ecrire(banc.Chemin(nom), "à moi");
        QWidget fenetre;
        const auto exporter = [&](const char* nom, QMessageBox::StandardButton reponse) {
            QTimer::singleShot(0, [&] { Nommer_Fichier(fenetre.findChild<QFileDialog*>(), banc.Chemin(nom)); });
            return Message([&] { ActesBase::Exportation(&fenetre, contexte, "Salle", "Nom"); }, reponse);
        };
        QTimer::singleShot(0, [&] { fenetre.findChild<QFileDialog*>()->reject(); });
        ActesBase::Exportation(&fenetre, contexte, "Salle", "Nom");
        QVERIFY(QDir(banc.Chemin("Backup")).isEmpty());
        QCOMPARE(exporter("x.xls", QMessageBox::No), Montrer_Chemin(banc.Chemin("x.xlsx")) + " existe déjà. Voulez-vous le remplacer ?");
        QCOMPARE(exporter("x.csv", QMessageBox::No), Montrer_Chemin(banc.Chemin("x.txt")) + " existe déjà. Voulez-vous le remplacer ?");
        QCOMPARE(Fichiers::Lire(banc.Chemin("x.xlsx")), "à moi");

        const Classeur garde_la_suite_ouverte;
        QVERIFY(exporter("x.xls", QMessageBox::Yes).endsWith("Opération Réussie\n" + Montrer_Chemin(banc.Chemin("x.xlsx"))));
        QCOMPARE(exporter("y.xlsx", QMessageBox::Yes), "Opération Réussie");
        for (const char* nom : {"x.xlsx", "y.xlsx"})
            QCOMPARE(Classeur(banc.Chemin(nom)).Lire(), (Classeur::Lignes{{1.0, "007", 30.0, "=1+1"}}));
        for (const char* nom : {"x.txt", "y.txt"})
            QCOMPARE(Fichiers::Lire(banc.Chemin(nom)), "à moi");
    }

    // Whoever takes it for the year's archive would empty the only timetable.
    void Une_Copie_Sur_Soi_N_Est_Pas_Une_Copie()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        QWidget fenetre;
        QTimer::singleShot(0, [&] { Nommer_Fichier(fenetre.findChild<QFileDialog*>(), contexte.base.Chemin()); });
        QVERIFY(Message([&] { ActesBase::Sauvegarder(&fenetre, contexte); }, QMessageBox::Ok).startsWith("C'est l'emploi ouvert"));
    }

    // Each window works or says what to do, in the user's language, and doing it helps.
    void Un_Fichier_Ancien_Demande_Sa_Mise_A_Jour_data()
    {
        QTest::addColumn<QStringList>("manques");
        QStringList tables;
        for (const Schema::Table& table : Schema::Tables())
            if (table.de_mise_a_jour)
                tables << "DROP TABLE " + Base::Nom(table.nom);
        QTest::newRow("tables") << tables;
        QTest::newRow("hours") << QStringList{"ALTER TABLE Emplois DROP Debut"};
        QTest::newRow("later columns") << QStringList{"ALTER TABLE Enseignant DROP Groupe_Ped", "ALTER TABLE Classe DROP Nom_Ar",
            "ALTER TABLE Salle DROP Département", "ALTER TABLE Matière DROP Id_SCM", "ALTER TABLE Etablissement DROP FirstDay"};
    }
    void Un_Fichier_Ancien_Demande_Sa_Mise_A_Jour()
    {
        QFETCH(QStringList, manques);
        Banc banc;
        {
            Base base("DSN=MonBrox");
            Ecole().Remplir(base);
            for (const QString& sql : manques)
                base.Ecrire(sql);
        }
        Reglages().Ecrire(Cles::Langue, "English");
        Reponses reponses;
        Bureau bureau;
        const auto faire_le_tour = [&] {
            reponses.dites.clear();
            for (const char* bouton : {"KiFlaXP1", "KiFlaXP2", "KiFlaXP3", "KiFlaXP4", "KiFlaXP12", "KiFlaXP6"}) {
                Trouver<QAbstractButton>(bureau.principale.get(), bouton)->click();
                QTest::qWait(150);
            }
            return reponses.dites;
        };
        const QStringList dites = faire_le_tour();
        QVERIFY2(dites.size() <= 6 && dites.filter("choose \"Upgrade the file\"") == dites, qPrintable(dites.join('\n')));
        bureau.Menu("Status");
        QCOMPARE(faire_le_tour(), QStringList());
        QVERIFY(Fenetre("Emploi2"));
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
        QCOMPARE(reponses.dites[0].section('\n', 1),
            Traduit("Rien n'a été enregistré : le fichier est protégé en écriture, ou vous pouvez seulement le lire."));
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
