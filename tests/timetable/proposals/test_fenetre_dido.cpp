#include "controls/forms/Tableau.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/school/Ecole.h"
#include "timetable/window/Emploi2.h"

#include <QCheckBox>
#include <QDir>
#include <QLabel>

namespace
{
struct Essai : FenetreEssai<Emploi2>
{
    Essai() { Ecole{.classes = 4, .tranches = 1}.A_Planifier().Remplir(contexte.base); }

    QString Texte(const char* etiquette) const { return Trouver<QLabel>(etiquette)->text(); }
    void Presser(Qt::Key touche, Qt::KeyboardModifiers avec) const
    {
        fenetre->activateWindow();
        (void)QTest::qWaitForWindowActive(fenetre.get());
        QTest::keyClick(fenetre->windowHandle(), touche, avec);
    }
    // Ctrl+F10; gives what the boxes said.
    QStringList Generer(QMessageBox::StandardButton reponse = QMessageBox::Yes) const
    {
        const Reponses reponses(reponse);
        Presser(Qt::Key_F10, Qt::ControlModifier);
        return reponses.dites;
    }
};
}

class TestFenetreDido : public QObject
{
    Q_OBJECT

private slots:
    void Propose_Puis_Stocke_Avec_La_Seance_Glissee()
    {
        Essai e;
        e.Ouvrir(false);
        e.Cliquer("Chk_Dido");
        const QString compte = e.Texte("Cap");
        const int placees = compte.section('/', 0, 0).toInt();
        QVERIFY(placees > 10 && !e.fenetre->Changed() && e.Compter("Emplois") == 0);
        QVERIFY(e.Trouver("Valider")->isEnabled() && !e.Trouver("KiFlaXP1")->isEnabled());
        for (const char* place : {"Seance1(0)", "Seance1(1)"})   // taken out, they would be back
            Dans(
                "XSaisie", [&] { e.Cliquer(place); }, [](QWidget* saisie) { ::Cliquer(saisie, "KiflaXP3"); });
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP1"); }, QMessageBox::Yes).contains("Annuler les 2"));
        e.Cliquer("ChK_H");   // reads the week again
        QCOMPARE(e.Texte("Cap"), compte);
        e.Presser(Qt::Key_G, Qt::AltModifier);
        QVERIFY(e.Trouver("Flex1")->isVisible() && e.Trouver<Tableau>("Flex1")->Nb_Lignes() == 10);
        e.Cliquer("Chk_Dido");
        QVERIFY(!e.Trouver("Flex1")->isVisible() && e.fenetre->Montre().semaine.a_ecrire.empty());
        QCOMPARE(e.Texte("Cap"), "3/30");
        QVERIFY(!e.Trouver("Valider")->isEnabled());

        e.contexte.base.Ecrire(
            "UPDATE Pl_Etude SET Enseignant = '', Enseignant1 = '', Enseignant2 = '', NombreSS = 0 WHERE Module <> 'Analyse'");
        e.contexte.base.Ecrire("INSERT INTO Pl_Etude (Catégorie, Module, PrefJ) VALUES ('GL1', 'Sans enseignant', 'Dimanche')");
        e.Cliquer("Chk_Dido");
        QCOMPARE(e.Texte("Cap"), "1/2");
        e.Cliquer("Valider");
        for (const char* enseignant : {"Haddad", "Keller"})   // of a session without a place, which goes too
            Dans(
                "XSaisie", [&] { e.Cliquer("SeanceTmp"); },
                [&](QWidget* saisie) {
                    ::Choisir(saisie, "CbEns1", enseignant);
                    ::Cliquer(saisie, "KiflaXP1");
                });
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP1"); }, QMessageBox::Yes).contains("Annuler les 2"));
        Glisser(e.fenetre.get(), "SeanceTmp", "Seance5(1)");
        QVERIFY(!e.Trouver("Chk_Dido")->isEnabled());
        QVERIFY(e.Generer().value(0).contains("Validez"));
        e.Cliquer("Valider");
        QCOMPARE(e.Compter("Emplois", "Seance = 'Vendredi2' AND Matière = 'Sans enseignant' OR Matière = 'Analyse'"), 2);
        QCOMPARE(e.Texte("Cap"), "2/2");

        e.contexte.base.Ecrire("INSERT INTO Pl_Etude (Catégorie, Module, NombreSS, Groupes) VALUES ('GL1', 'TP', 2, 1)");
        e.Cliquer("ChK_H");
        QCOMPARE(e.Texte("Cap"), "4/4");
        e.Cliquer("Valider");   // each group has one
        QVERIFY(e.Compter("Emplois", "Matière = 'TP'") == 1 && e.Compter("Emplois", "XMatière = 'TP'") == 1);
        QCOMPARE(e.Texte("Cap"), "4/4");
    }

    void Saisit_Une_Proposition_D_Enseignant()
    {
        Essai e;
        e.Ouvrir(false);
        QVERIFY(!e.Trouver("Chk_Propos")->isVisible());
        e.fenetre->Choisir(Vue::Enseignant, "Haddad");
        e.Cliquer("Chk_Propos");
        QCOMPARE(e.Texte("Label2"), "Propositions d'Emploi de:");
        Dans(
            "XSaisie", [&] { e.Cliquer("Seance2(0)"); },
            [](QWidget* saisie) {
                ::Choisir(saisie, "CbMat", "Analyse");
                ::Choisir(saisie, "Cb_liste_Classe", "GL1 B");
                ::Cliquer(saisie, "KiflaXP1");
            });
        Attendre("Emploi2");
        const auto inverser = [&] { e.Presser(Qt::Key_Escape, Qt::ShiftModifier); };
        Message(inverser, QMessageBox::Yes);   // stores the marks; the session still waits
        QCOMPARE(e.Compter("Refus", "Nom = 'Haddad' AND Lundi > 0"), 1);
        Message(inverser, QMessageBox::Yes);   // and takes them back
        QCOMPARE(e.Compter("Refus", "Nom = 'Haddad' AND Lundi = 0"), 1);
        QVERIFY(e.fenetre->Changed());
        e.Cliquer("Valider");
        QCOMPARE(e.Compter("Propositions", "Classe = 'GL1 B' AND Seance = 'Mardi1' AND Matière = 'Analyse' AND Enseignant1 = 'Haddad'"), 1);
        e.fenetre->Choisir(Vue::Classe, "GL1 B");
        QVERIFY(e.Texte("Label2") == "Emploi du Temps de:" && e.Compter("Emplois") == 0);
    }

    void Chez_L_Enseignant_Ni_Marques_Ni_Saisie()
    {
        Essai e;
        e.Ouvrir(false);
        e.fenetre->Choisir(Vue::Enseignant, "Haddad");
        e.Cliquer("Chk_Dido");
        e.Presser(Qt::Key_Escape, Qt::NoModifier);
        e.Presser(Qt::Key_Escape, Qt::ShiftModifier);
        QVERIFY(!e.fenetre->Changed());

        QStringList dites;
        Dans(
            "XSaisie", [&] { e.Cliquer("Seance2(0)"); },
            [&](QWidget* saisie) {
                ::Choisir(saisie, "CbMat", "Analyse");
                const Reponses reponses(QMessageBox::Ok);
                ::Cliquer(saisie, "KiflaXP1");
                dites = reponses.dites;
            });
        QCOMPARE(dites, QStringList("La Modification n'est possible que sur les Classes"));
        QVERIFY(!e.fenetre->Changed());
    }

    void Ce_Qui_N_Est_Que_Propose_Ne_Part_Pas_Par_Courrier()
    {
        Essai e;
        e.Ouvrir(false);
        e.fenetre->Choisir(Vue::Enseignant, e.contexte.base.Lire("SELECT Nom FROM Affectations WHERE Matière = 'Analyse'")[0].Texte(0));
        for (const char* nom : {"Opt_File", "Chk_Mail", "Image1", "Chk_Dido"})
            e.Trouver<QAbstractButton>(nom)->click();
        QVERIFY(!e.fenetre->Montre().semaine.a_ecrire.empty());
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).contains("ne s'envoient pas"));
    }

    void Les_Lignes_Du_Plan_Parlent_La_Langue_De_L_Interface()
    {
        Essai e;
        e.contexte.textes.langue = Langue::Anglais;
        e.contexte.base.Ecrire("UPDATE Pl_Etude SET PrefJ = 'Lundi', PrefDJ = 'A. midi'");
        e.Ouvrir(false);
        e.Cliquer("Chk_Dido");
        const QStringList ligne = e.Trouver<Tableau>("Flex1")->Lignes().at(0);
        QCOMPARE(ligne.mid(12, 2), QStringList({"Monday", "Afternoon"}));
    }

    void Genere_Toute_La_Liste()
    {
        Essai e;
        e.Ouvrir(false);
        const QString question = e.Generer(QMessageBox::No).join('\n'), copies = e.banc.Chemin("Backup");
        QVERIFY2(question.startsWith("Est-ce qu'il faut Générer une Proposition d'Emplois des Classes ?\n")
                && question.contains("enregistrés aussitôt : 4\n"),
            qPrintable(question));
        QVERIFY(e.Compter("Emplois") == 0 && QDir().rmdir(copies));
        QVERIFY(QFile(copies).open(QFile::WriteOnly));   // no place for the safety copy
        QVERIFY(e.Generer().value(1).startsWith("La copie de sécurité a échoué"));
        QCOMPARE(e.Compter("Emplois"), 0);
        QVERIFY(QFile::remove(copies));
        Base("DSN=MonBrox").Ecrire("UPDATE Seances SET Horaire1 = '07h50' WHERE Seance LIKE '%1'");   // by another station

        // One class can't be stored: it stays empty, is named at the end, and the others go on.
        e.contexte.base.Ecrire(
            "CREATE TEMP TRIGGER panne BEFORE INSERT ON Emplois WHEN NEW.Classe = 'GL1 B' AND NEW.Seance LIKE 'Mardi%' BEGIN SELECT RAISE(ABORT, 'panne'); END");
        QVERIFY(e.Generer().value(1).contains("GL1 B"));
        QCOMPARE(e.Compter("Emplois", "Classe = 'GL1 B'"), 0);
        QVERIFY(e.Compter("Emplois", "Classe = 'GL1 D'") > 10);
        QCOMPARE(e.Compter("Emplois", "Salle = '' OR Seance LIKE '%1' AND Debut <> '07:50'"), 0);
        QVERIFY(!e.Trouver<QCheckBox>("Chk_Dido")->isChecked() && e.Texte("Label4") == "GL1 D");

        e.Generer();   // its copy does not replace the first one
        QVERIFY(Base::Fichier(copies + "/Brox_000.mdb").Lire("SELECT 1 FROM `Emplois`").Vide());

        e.contexte.base.Ecrire("UPDATE `Classe` SET `Categorie`='Neuve' WHERE `Nom`='GL1 C'");
        const QString fin = e.Generer().last();
        QVERIFY2(fin.contains("Ces classes n'ont pas de plan d'études pour ce semestre :\n\nGL1 C\n\n"), qPrintable(fin));

        e.contexte.base.Ecrire("DELETE FROM `Emplois`");
        e.contexte.base.Ecrire("UPDATE `Salle` SET `Places`=0 WHERE `Ident` > (SELECT min(`Ident`) FROM `Salle`)");
        const QString serree = e.Generer().last();
        QVERIFY2(serree.contains(QStringLiteral("Nouvelles séances sans salle : %1\n").arg(e.Compter("Emplois", "Salle = ''"))),
            qPrintable(serree));

        QVERIFY(!question.contains("Affectez d'abord"));
        e.contexte.base.Ecrire("DELETE FROM `Affectations`");
        e.contexte.base.Ecrire("UPDATE `Pl_Etude` SET `Enseignant`='', `Enseignant1`=''");
        QVERIFY(e.Generer(QMessageBox::No).join('\n').contains("Affectez d'abord les classes aux enseignants"));

        e.fenetre->Choisir(Vue::Matiere);
        QCOMPARE(e.Generer(), QStringList("La Modification n'est possible que sur les Classes"));
    }

    void Un_Poste_Du_Reseau_Ne_Planifie_Pas()
    {
        Essai e;
        e.contexte.Locale = false;
        e.Ouvrir(false);
        QVERIFY(!e.Trouver("Chk_Dido")->isEnabled());
        QCOMPARE(e.Generer(), QStringList("Ce poste ne peut pas enregistrer d'emplois."));
        QCOMPARE(e.Compter("Emplois"), 0);
    }
};

ESSAI(TestFenetreDido)
#include "test_fenetre_dido.moc"
