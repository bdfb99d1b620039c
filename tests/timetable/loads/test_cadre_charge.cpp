#include "common/output/Remise.h"
#include "common/run/Cles.h"
#include "common/school/CalculCharges.h"
#include "common/school/Tranches.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Grilles.h"
#include "tests/Modeles.h"
#include "tests/timetable/loads/Faculte.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/window/Emploi2.h"
#include "tests/Pdf.h"

#include <QDir>

namespace
{
struct Guichet : FenetreEssai<Emploi2>
{
    Guichet()
    {
        Remplir_Faculte(contexte.base);
        contexte.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`) VALUES ('INF', 'Informatique')");
        Ouvrir(false);
        Cliquer("Enseignant");
        Choisir("Combo2", "Triki");
    }

    QString Texte(const QString& nom) const { return Trouver(nom)->property("text").toString(); }
    QString Texte_Choisi() const { return Trouver("Combo5")->property("currentText").toString(); }
    void Ouvrir_Statistiques(int niveau)
    {
        contexte.Connecter({.User = "Qui", .domaine = Utilisateur::Etendu, .Niveau_Privilege = niveau, .Classe = {}});
        QVERIFY(QTest::qWaitForWindowActive(fenetre.get()));
        Cliquer("Statis");
    }
    QStringList Liste() const { return fenetre->findChild<PanneauStatistiques*>()->Lignes(); }
    void Saisir(int ligne, int colonne, const QString& texte) const
    {
        Trouver<Tableau>("Grid1")->Editer(ligne, colonne);
        Ecrire(QApplication::focusWidget(), texte);
    }
};
}

class TestCadreCharge : public QObject
{
    Q_OBJECT

private slots:
    void Suit_L_Enseignant_Choisi()
    {
        Guichet g;
        QStringList valeurs;
        for (const int rang : {2, 6, 7, 9, 11})
            valeurs << g.Texte(QStringLiteral("CTxt1(%1)").arg(rang));
        QCOMPARE(valeurs, QStringList({"6 / 0 / 0", "4 / 2,5 / 6", "4 / 4,5 / 0", "4 / 3,5 / 3", "1,83 / 0 / 0"}));
        QCOMPARE(g.Compter("Charges"), 0);   // looking stores nothing

        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Grade`=NULL WHERE `Nom`='N''Diaye'");
        g.Choisir("Combo2", "N'Diaye");
        QCOMPARE(g.Texte("CTxt1(2)"), "Enseignant sans Grade?");
        QCOMPARE(g.Texte("CTxt1(9)"), "0 / 0 / 0");
        g.fenetre->Choisir(Vue::Classe, "GL1 A");
        QVERIFY(!g.Trouver("Frm_Charge")->isVisible() && !g.Trouver("Frame8")->isVisible());

        g.contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Debut`, `Fin`) VALUES (3, '2027-09-01', '2027-12-20')");
        g.contexte.base.Ecrire("UPDATE `Tranche` SET `Tranche`='Trimestre ' || `Ident`");
        g.Ouvrir(false);
        g.Cliquer("Enseignant");
        QCOMPARE(g.Texte("CTxt1(4)") + ", " + g.Texte("CTxt1(5)"), "Trimestre 1, Trimestre 2");
    }

    // A file of an older version doesn't tell how loads are counted, and this station has done it by another method than the others.
    void Demande_Si_Sa_Methode_Vaut_Pour_Tous()
    {
        for (const auto& [reponse, methode] : {std::pair{QMessageBox::No, 1}, {QMessageBox::Yes, 3}}) {
            Guichet g;
            g.contexte.base.Ecrire("UPDATE `Etablissement` SET `Methode`=NULL");
            Reglages().Ecrire(Cles::Methode, 3);
            QVERIFY(Message([&] { g.Ouvrir_Statistiques(1); }, reponse).contains("Les donner à toute l'école ?"));
            QCOMPARE(g.Compter("Etablissement", QString("Methode=%1").arg(methode)), 1);
            for (int fois = 0; fois < 2; ++fois)
                g.Cliquer("Statis");
            QCOMPARE(g.Trouver("Combo8")->property("currentIndex").toInt(), methode - 1);
        }
    }

    void Figure_Sur_La_Page()
    {
        Guichet g;
        g.contexte.base.Ecrire("INSERT INTO `Pédagogie` (`Enseignant`, `Tranche`, `Charge`, `TypeS`) VALUES "
                               "('Triki', 1, 9.25, 1), ('Triki', 1, 8.75, 2), ('Triki', 1, 4.75, 3)");
        g.Trouver<QAbstractButton>("Opt_File")->setChecked(true);
        g.Trouver<QAbstractButton>("KiFlaXP3")->click();
        const QString page = Lire_Fichier_Pdf(g.banc.Chemin("Data/Brox/P1/Emplois/Enseignants/Triki.pdf")).remove(' ');
        QVERIFY(page.contains("13,25/11,25/10,75") && page.contains("4/4,5/0"));   // whole, however long
    }

    // In September nobody has a session in the second semester: the mean would say that each teacher owes half of his hours.
    void N_Accuse_Personne_Tant_Qu_Un_Semestre_Est_Vide()
    {
        Guichet g;
        g.contexte.base.Ecrire("DELETE FROM `Emplois` WHERE `Tranche`=2");
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Grade`=NULL WHERE `Nom`='N''Diaye'");
        g.fenetre->Choisir_Nom("Triki");
        QCOMPARE(g.Texte("CTxt1(6)") + ", " + g.Texte("CTxt1(9)") + ", " + g.Texte("CTxt1(11)"), "4 / 2,5 / 6, –, –");
        const auto demander
            = [&] { return Message([&] { QTest::keyClick(g.fenetre->windowHandle(), Qt::Key_F10, Qt::ShiftModifier); }, QMessageBox::No); };
        const QString question = demander();
        QVERIFY2(question.contains("faute de séances : S2") && question.contains("Sans grade, donc sans charge : 1 sur 2"),
            qPrintable(question));
        g.Trouver<QAbstractButton>("Opt_File")->setChecked(true);
        g.Trouver<QAbstractButton>("KiFlaXP3")->click();
        QVERIFY(Lire_Fichier_Pdf(g.banc.Chemin("Data/Brox/P1/Emplois/Enseignants/Triki.pdf")).contains("faute de séances : S2"));

        g.contexte.base.Ecrire("DELETE FROM `Tranche` WHERE `Ident`=2");   // a school that has one timetable for the whole year
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Grade`='A'");
        g.fenetre->Raf_Memoire();
        QCOMPARE(g.Texte("CTxt1(9)"), "4 / 2,5 / 6");
        QCOMPARE(demander(), "Est-ce qu'il faut imprimer la Totalité des Enseignants ?");

        // Each week is a period: one of holidays stays empty, a second half is still to come.
        Tranches::Creer_Semaines(g.contexte.base, {2026, 9, 14}, 5);
        const auto vides = [&](const char* remplies) {
            g.contexte.base.Ecrire("DELETE FROM `Emplois` WHERE `Tranche`>1");
            for (const QString& semaine : QString(remplies).split(' '))
                Tranches::Dupliquer_Sub_Semestre(g.contexte.base, 1, semaine.toInt());
            return Semestres_Vides(g.contexte.base).size();
        };
        QCOMPARE(vides("2 3 4 5 6 7 8 10"), 0);
        QCOMPARE(vides("2 3 4 5"), 5);
    }

    void N_Elargit_Pas_La_Fenetre()
    {
        Guichet g;
        g.contexte.base.Ecrire("UPDATE `TypeSeance` SET `NomCourt`='WWWWW' || (`Ref` - 1)");
        g.Ouvrir(false);
        g.Cliquer("Enseignant");
        QVERIFY(g.Trouver("Frm_Charge")->isVisible());
        QVERIFY(g.fenetre->minimumSizeHint().width() <= 1024);
    }

    void Saisit_Un_Supplement()
    {
        Guichet g;
        g.Choisir("CbNat", "TD");
        QVERIFY(QTest::qWaitForWindowActive(g.fenetre.get()));
        g.Cliquer("Imgdob");
        g.Saisir(0, 0, "1,5");
        g.fenetre->Raf_Memoire();   // another station has stored something
        g.Cliquer("ValiderX");
        QCOMPARE(g.Compter("Pédagogie", "Enseignant='Triki' AND TypeS=2 AND Tranche=1 AND Charge=1.5"), 1);
        QVERIFY(!g.Trouver("Pict_Grid")->isVisible());
        QCOMPARE(g.Texte("CTxt1(6)"), "4 / 4 / 6");
        QCOMPARE(g.Texte("ChT_Sup"), "1,5");
        QCOMPARE(g.Texte("Label44"), "0 /0,75 /0");

        // What waits stays while another teacher is looked at, under the name that it is for.
        g.Cliquer("Imgdob");
        g.Saisir(0, 0, "2");
        g.Choisir("Combo2", "N'Diaye");
        QCOMPARE(g.Texte("Lab_Enseignant"), "Triki");
        g.Cliquer("ValiderX");
        QCOMPARE(g.Compter("Pédagogie", "Enseignant='Triki' AND Charge=2"), 1);
        g.Choisir("Combo2", "Triki");

        g.Cliquer("Imgdob");
        const QAbstractItemModel* saisie = Controle<QAbstractItemView>(g.Trouver("Pict_Grid"), "Grid1")->model();
        const auto charges = [saisie] {
            QStringList cases;
            for (int colonne = 0; colonne < saisie->columnCount(); ++colonne)
                cases << saisie->index(0, colonne).data().toString();
            return cases;
        };
        const QStringList gardees = charges();
        g.Cliquer("Command8");
        QVERIFY(charges() != gardees);
        g.Cliquer("Command7");
        QCOMPARE(charges(), gardees);
        Base("DSN=MonBrox").Ecrire("UPDATE `Pédagogie` SET `Titre`='Stage'");
        g.Cliquer("Command8");
        QVERIFY(Message([&] { g.Cliquer("ValiderX"); }).startsWith("Un autre poste"));
        QCOMPARE(g.Compter("Pédagogie"), 1);

        g.contexte.base.Ecrire("DELETE FROM `Pédagogie`");
        g.Cliquer("Command7");
        g.Saisir(0, 0, "3");
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Nom`='Trikki' WHERE `Nom`='Triki'");
        QVERIFY(Message([&] { g.Cliquer("ValiderX"); }).contains("renommé ou supprimé"));
        QCOMPARE(g.Compter("Pédagogie"), 0);
    }

    void Une_Liste_Tapee_Continue_Sous_La_Derniere_Ligne()
    {
        Guichet g;
        g.Choisir("CbNat", "TD");
        QVERIFY(QTest::qWaitForWindowActive(g.fenetre.get()));
        g.Cliquer("Imgdob");
        auto* grille = g.Trouver<Tableau>("Grid1");
        const int derniere = grille->Nb_Lignes() - 1;
        Double_Cliquer(grille, derniere, 0);
        for (const char* charge : {"1", "2", "3"}) {
            Ecrire(QApplication::focusWidget(), charge);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Down);
        }
        QCOMPARE(Colonne_De(grille, 0, derniere), QStringList({"1", "2", "3", ""}));
        for (int ligne = derniere + 2; ligne >= derniere; --ligne) {   // a second thought leaves no rows behind
            grille->Choisir(ligne, 0);
            for (const Qt::Key touche : {Qt::Key_Delete, Qt::Key_Return})
                QTest::keyClick(QApplication::focusWidget(), touche);
        }
        QCOMPARE(grille->Nb_Lignes(), derniere + 1);
        g.Cliquer("Command7");
    }

    void Liste_Et_Documents_De_La_Direction()
    {
        Guichet g;
        Installer_Modeles();
        g.contexte.base.Ecrire("INSERT INTO `Charges` (`Nom`) VALUES ('Parti')");
        g.Ouvrir_Statistiques(1);
        g.Cliquer("Tens");
        g.Choisir("Combo5", "Triki");
        g.Cliquer("KiFlaXP6");
        QVERIFY(g.Liste().contains("Montant : 7698,600 (brut)") && g.Liste().filter("N'Diaye").isEmpty());
        QCOMPARE(g.Compter("Charges", "Nom='Parti'"), 1);   // one teacher's list empties nothing

        g.Choisir("Combo8", "4");
        QCOMPARE(g.Texte("CTxt1(11)"), "0 / 0,5 / 3");
        QVERIFY(g.Liste().contains("Montant : 4200,000 (brut)"));
        QCOMPARE(g.Compter("Etablissement", "Methode=4"), 1);   // for every station
        g.Cliquer("Tens");
        g.Cliquer("KiFlaXP6");
        QCOMPARE(g.Compter("Charges"), 2);
        QVERIFY(QFile::exists(g.banc.Chemin("Data/Brox/P1/Charges.xlsx")));

        // "Annuler" does nothing, "Non" makes those of the teacher whom it names. N'Diaye has no department, and so no workbook.
        const auto documents = [&] { return QDir(g.banc.Chemin("Data/Brox/P1/Emplois/Charges")).entryList(QDir::Files); };
        g.fenetre->Choisir(Vue::Classe, "GL1 A");
        const QString question = Message([&] { g.Cliquer("KiFlaXP16"); }, QMessageBox::Cancel);
        QVERIFY2(question.endsWith("« Non » : seulement celle de Triki."), qPrintable(question));
        QVERIFY(documents().isEmpty() && g.fenetre->Montre().vue.genre == Vue::Classe);
        Message([&] { g.Cliquer("KiFlaXP16"); }, QMessageBox::No);
        QCOMPARE(documents(), QStringList("Triki.docx"));
        const QString fin = Message([&] { g.Cliquer("KiFlaXP16"); }, QMessageBox::Yes);
        QVERIFY2(fin.contains("Pas de classeur") && fin.contains("N'Diaye") && !fin.contains("Échecs"), qPrintable(fin));
        QCOMPARE(documents(), QStringList({"N'Diaye.docx", "Triki.docx"}));

        // One teacher's list, and that of a semester or a department, have files of their own.
        g.contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        for (const QStringList& choix : {QStringList{"KiFlaXP6"}, {"TAnnée"}, {"Tens"}, {"ElemDep", "Tens"}}) {
            for (const QString& nom : choix)
                g.Cliquer(nom);
            g.Cliquer("KiFlaXP4");
        }
        const QStringList listes = QDir(g.banc.Chemin("Data/Brox/P1/Emplois")).entryList({"Charge des Enseignants*.pdf"});
        QVERIFY2(listes.size() == 4, qPrintable(listes.join('\n')));
    }

    void Dit_Ou_La_Serie_S_Est_Arretee()
    {
        Guichet g;
        g.Ouvrir_Statistiques(0);
        QTimer guet;
        connect(&guet, &QTimer::timeout, [] {
            if (auto* avance = qobject_cast<QDialog*>(Fenetre("frmTotale")))
                avance->reject();
        });
        guet.start(0);
        const QString dit = Message([&] { g.Trouver<QAbstractButton>("KiFlaXP16")->click(); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("Série arrêtée avant : N'Diaye"), qPrintable(dit));
    }

    void Bilan_Entre_Deux_Dates()
    {
        Guichet g;
        Installer_Modeles();
        g.Ouvrir_Statistiques(0);
        QCOMPARE(g.Texte_Choisi(), "Triki");   // the one who is shown, not the first of the list
        g.Cliquer("Chk_Bilan");
        const auto tirer = [&](QDialog::DialogCode reponse) {
            Dans(
                "FrmInterval", [&] { g.Trouver<QAbstractButton>("KiFlaXP16")->click(); },
                [=](QWidget* dates) { static_cast<QDialog*>(dates)->done(reponse); });
            // Each period has its folder.
            const QDir memoires(g.banc.Chemin("Data/Brox/Honoraires"));
            return memoires.exists(memoires.entryList(QDir::Dirs | QDir::NoDotAndDotDot).value(0) + "/N'Diaye.xlsx");
        };
        QVERIFY(!tirer(QDialog::Rejected));
        const QString dit = Message([&] { QVERIFY(tirer(QDialog::Accepted)); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("aucune présence n'est pointée") && dit.endsWith(" : N'Diaye, Triki"), qPrintable(dit));
        g.contexte.base.Ecrire("UPDATE `Grade` SET `TauxHC`=0, `TauxHTD`=0, `TauxHTP`=0");
        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `TauxHTD`=30 WHERE `Nom`='N''Diaye'");
        const QString par_manque = Message([&] { QVERIFY(tirer(QDialog::Accepted)); }, QMessageBox::Yes);
        QVERIFY2(par_manque.contains(" : N'Diaye\nMémoires à 0, sans taux horaire ni présence") && par_manque.endsWith(" : Triki"),
            qPrintable(par_manque));

        g.contexte.reglages.Ecrire(Cles::Presence_Reelle, false);
        g.Cliquer("Tens");
        g.Choisir("Combo5", "N'Diaye");
        g.contexte.base.Ecrire("INSERT INTO `Dat_Exam` (`Tranche`, `Semaine1`) VALUES (1, '2026-10-05')");
        g.contexte.base.Ecrire("INSERT INTO `EXAMEN` (`Classe`, `Tranche`, `Semaine`, `Seance`, `Matière`, `Debut`, `Durée`) VALUES "
                               "('GL1 A', 1, 1, 'Mardi1', 'Analyse', '08:00', 90)");
        const QString memoires = g.banc.Chemin("Data/Brox/Honoraires/");
        const QString du_semestre = memoires + QDir(memoires).entryList(QDir::Dirs | QDir::NoDotAndDotDot).value(0);
        for (const char* autre : {"/Ba.xlsx", "/~$Ba.xlsx"})   // as she was called when it was made; somebody has it open
            QVERIFY(QFile::copy(du_semestre + "/N'Diaye.xlsx", du_semestre + autre));
        const QString averti = Message([&] { QVERIFY(tirer(QDialog::Accepted)); });
        QVERIFY(averti.contains("(par exemple N'Diaye, le 06 octobre 2026)"));
        QVERIFY2(averti.contains("anciens noms : Ba.xlsx\n"), qPrintable(averti));
        QCOMPARE(g.Liste().size(), 4 + 2);   // the heading, and every other Tuesday of the semester
        g.contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        g.Cliquer("KiFlaXP4");
        QCOMPARE(QDir(g.banc.Chemin("Data/Brox/P1/Emplois")).entryList({"Bilan*NDiaye*, *_2026 - *.pdf"}).size(), 1);   // one a month
        QCOMPARE(g.Texte("CTxt1(6)"), "0 / 0,75 / 0");
        g.fenetre->Choisir_Nom("Triki");   // the next memo is his
        QCOMPARE(g.Texte_Choisi(), "Triki");
    }

    void Un_Enseignant_Du_Reseau_Ne_Voit_Que_Sa_Charge()
    {
        Guichet g;
        g.contexte.Installation_Locale = false;
        g.contexte.Connecter({"N'Diaye", Utilisateur::Normal, 4, {}});
        g.Ouvrir(false);
        QCOMPARE(g.Trouver("Combo2")->property("count").toInt(), 1);
        QCOMPARE(g.Texte("CTxt1(6)"), "0 / 0,75 / 0");
        QVERIFY(!g.Trouver("Imgdob")->isEnabled() && !g.Trouver("Statis")->isEnabled());
    }

    void Un_Chef_Ne_Voit_Pas_Les_Montants()
    {
        Guichet g;
        g.Ouvrir_Statistiques(2);
        QVERIFY(!g.Trouver("KiFlaXP6")->isEnabled() && !g.Trouver("KiFlaXP16")->isEnabled() && !g.Trouver("Combo5")->isVisible());
        g.fenetre->Choisir_Nom("N'Diaye");
        g.Cliquer("TAnnée");
        QCOMPARE(g.Texte("Label24"), "Supplémentaire Sem.");
        g.Cliquer("KiFlaXP8");
        QVERIFY(g.Liste().isEmpty() && !QFile::exists(g.banc.Chemin("Charges_Annuelles.txt")));
    }
};

ESSAI(TestCadreCharge)
#include "test_cadre_charge.moc"
