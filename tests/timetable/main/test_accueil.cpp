#include "common/output/Manuel.h"
#include "common/run/Cles.h"
#include "controls/windows/frmLogin.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "skin/SKin.h"
#include "controls/output/Sortie.h"
#include "tests/Bureau.h"
#include "tests/Imprimerie.h"
#include "timetable/main/BarreBoutons.h"
#include "timetable/window/ActesSeances.h"
#include "timetable/window/Emploi2.h"

#include <QInputDialog>
#include <QListWidget>
#include <QMenu>
#include <QPushButton>
#include <QTextBlock>
#include <QTextBrowser>
#include <QTextList>

namespace
{
// "Ouvrir un Emploi" or another entry with a file dialog.
void Ouvrir(const Bureau& bureau, const QString& chemin, const char* entree = "Open")
{
    Dans(
        "QFileDialog", [&] { bureau.Menu(entree); },
        [&](QWidget* choix) {
            auto* nom = choix->findChild<QLineEdit*>();
            nom->setText(chemin);
            QTest::keyClick(nom, Qt::Key_Return);
        });
}

QString Texte(const Bureau& bureau, const QString& bouton)
{
    return Controle<QPushButton>(bureau.principale.get(), bouton)->text();
}
}

class TestAccueil : public QObject
{
    Q_OBJECT

private slots:
    void Montre_Le_Manuel_Sans_Lecteur_Pdf()
    {
        Banc banc;
        Reglages().Ecrire(Cles::Langue, "English");
        Bureau bureau;
        QVERIFY(Message([&] { bureau.Menu("Emplois_Hlp"); }).startsWith("Help not found"));
        QVERIFY(QFile::link(Banc::Suite() + "Manuel", banc.Chemin("Manuel")));
        bureau.Menu("Emplois_Hlp");
        const QWidget* manuel = Attendre("Manuel");
        QTest::keyClicks(Trouver(manuel, "Sommaire"), "The w");
        QVERIFY(Trouver<QTextBrowser>(manuel, "Chapitre")->toPlainText().startsWith("The week\n"));
    }

    // The chapter that has the word in its title, or else the first that speaks of it: not each with a section about it.
    void Ouvre_D_Abord_Le_Chapitre_Qui_Porte_Le_Mot()
    {
        const Banc banc;
        Reglages().Ecrire(Cles::Langue, "English");
        QVERIFY(QFile::link(Banc::Suite() + "Manuel", banc.Chemin("Manuel")));
        const Bureau bureau;
        bureau.Menu("Emplois_Hlp");
        const QWidget* manuel = Attendre("Manuel");
        for (const auto& [tape, titre] :
            {std::pair{"marks", "Marks and report cards"}, {"back-up", "File, backups, network"}, {"language", "Beginning"}}) {
            Trouver<QLineEdit>(manuel, "Mot")->setText(tape);
            QCOMPARE(Trouver<QListWidget>(manuel, "Sommaire")->currentItem()->text(), titre);
        }
    }

    // Without accents, vowel signs or the ending of the manual's word; an Arabic lycée has pupils, as in its windows.
    void Cherche_Dans_Le_Manuel_Comme_On_Tape()
    {
        using Recherches = std::vector<std::pair<QString, QString>>;
        for (const auto& [langue, recherches] :
            {std::pair{"Arabic", Recherches{{"تثبت", "تثبّت"}, {"الفقاعة", "فقاعة"}, {"التلاميذ", "التلاميذ"}}},
                {"French",
                    Recherches{
                        {"precedente", "précédente"}, {"imprimantes", "Imprimante"}, {"raccourci clavier", "raccourcis clavier"}}}}) {
            Banc banc;
            Base::Fichier(banc.Chemin("Brox.mdb")).Ecrire("UPDATE `Etablissement` SET `Type_Etab`=2");
            Reglages().Ecrire(Cles::Langue, langue);
            QVERIFY(QFile::link(Banc::Suite() + "Manuel", banc.Chemin("Manuel")));
            Bureau bureau;
            bureau.Menu("Emplois_Hlp");
            const QWidget* manuel = Attendre("Manuel");
            auto* mot = Trouver<QLineEdit>(manuel, "Mot");
            const auto* page = Trouver<QTextBrowser>(manuel, "Chapitre");
            for (const auto& [tape, ecrit] : recherches) {
                mot->setText(tape);
                QCOMPARE(page->textCursor().selectedText(), ecrit);
                QVERIFY(page->cursorRect().bottom() < page->height() / 2);   // what is said of it stands below
            }
            mot->setText("zzz");
            QCOMPARE(page->toPlainText(), Traduit("Aucun chapitre ne contient ce texte : essayez un mot plus court."));
        }
    }

    void Ouvre_Le_Manuel_A_Ce_Qui_Est_Montre()
    {
        const Banc banc;
        Reglages().Ecrire(Cles::Langue, "English");
        QVERIFY(QFile::link(Banc::Suite() + "Manuel", banc.Chemin("Manuel")));
        const Bureau bureau;
        QWidget* semaine = bureau.Ouvrir("KiFlaXP6", "Emploi2");
        const auto chapitre = [&] {
            Cliquer(semaine, "Signe_Aide");
            QWidget* manuel = Attendre("Manuel");
            manuel->close();
            return Controle<QListWidget>(manuel, "Sommaire")->currentItem()->text();
        };
        QCOMPARE(chapitre(), "The week");
        Controle(semaine, "Frame5")->show();
        QCOMPARE(chapitre(), "Statistics and absence notes");
    }

    void Ecrit_Les_Commandes_De_Gauche_A_Droite_En_Arabe()
    {
        QTextDocument page;
        Manuel::Composer(page, {{.sujet = {}, .titre = {}, .texte = "اكتب `$port='3306';` هنا"}}, Langue::Arabe);
        page.setTextWidth(600);
        QVERIFY(page.size().height() > 0);   // lays it out
        const QTextBlock bloc = page.begin();
        const auto x = [&](char signe) { return bloc.layout()->lineAt(0).cursorToX(int(bloc.text().indexOf(signe))); };
        QVERIFY(x('$') < x('p') && x('6') < x(';'));
    }

    void Met_Le_Point_Apres_Le_Numero_D_Une_Etape()
    {
        for (const Langue langue : {Langue::Arabe, Langue::Francais}) {
            QTextDocument page;
            Manuel::Composer(page, {{.sujet = {}, .titre = {}, .texte = "1. اضغط\n2. اختر"}}, langue);
            const QTextBlock seconde = page.begin().next();
            QCOMPARE(seconde.textList()->itemText(seconde), "2.");
        }
    }

    // A new school: the administrator chooses a password, and the parameters open.
    void Ouvre_Une_Nouvelle_Ecole()
    {
        Banc banc;
        Bureau bureau;
        QVERIFY(Fenetre("About"));
        Cliquer(bureau.principale.get(), "KiFlaXP5");
        QVERIFY(!Fenetre("About"));
        QWidget* connexion = Fenetre("frmLogin");
        QVERIFY(connexion);
        QVERIFY(!connexion->findChild<QLineEdit*>("TxtPassWord2")->isEnabled());
        Remplir(connexion, "TxtNewPass", "Jasmin 12");
        Remplir(connexion, "TxtNewPass2", "Jasmin 21");
        QVERIFY(Message([&] { Cliquer(connexion, "CmdValider"); }).contains("pas les mêmes"));
        QCOMPARE(Compter(bureau.contexte.base, "`Privileges` WHERE `motpasse` IS NOT NULL"), 0);
        Remplir(connexion, "TxtNewPass2", "Jasmin 12");
        Cliquer(connexion, "CmdValider");
        QTRY_VERIFY(Fenetre("Emploi"));
        QVERIFY(!Fenetre("frmLogin"));
        QVERIFY(bureau.contexte.utilisateur.Priviligie());
        QVERIFY(bureau.principale->findChild<QWidget*>("KiFlaXP1")->isEnabled());

        // Nobody asks again in this run.
        bureau.Ouvrir("KiFlaXP1", "XEnseignant");
        bureau.Menu("ModeU");
        QVERIFY(!Fenetre("XEnseignant"));
        bureau.Ouvrir("KiFlaXP3", "Enseignant");
        bureau.Ouvrir("KiFlaXP5", "Emploi");
    }

    // "Emplois" opens on this semester, and mails take the teachers' weeks from its folder. Between two timetables of one year it stays: it
    // may be one that is prepared. Another year's opens on the running one, and later on the one that was left in that year.
    void Retrouve_Le_Semestre_De_Chaque_Annee()
    {
        const Banc banc;
        Base brox("DSN=MonBrox");
        brox.Ecrire("UPDATE `Tranche` SET `Debut`='2001-09-14', `Fin`='2002-01-30'");
        brox.Ecrire("UPDATE `Tranche` SET `Debut`='2002-02-01', `Fin`='2002-05-31' WHERE `Ident`=2");
        brox.Copier_Vers(banc.Chemin("Master.mdb"));
        brox.Copier_Vers(banc.Chemin("Suivante.mdb"));
        Base::Fichier(banc.Chemin("Suivante.mdb")).Ecrire("UPDATE `Etablissement` SET `Année`=`Année`+1");
        Base::Fichier(banc.Chemin("Suivante.mdb")).Ecrire("UPDATE `Tranche` SET `Debut`='2099-09-14', `Fin`='2099-12-31'");
        const auto choisi = [&](const QString& nom) {
            const int tranche = Reglages().Lire(Cles::Tranche);
            return Reglages().Lire(Cles::Chemin7) == banc.Chemin(QStringLiteral("Data/%1/P%2/Emplois/Notes/Classes").arg(nom).arg(tranche))
                ? tranche
                : 0;
        };
        for (const auto& [montre, attendu] : {std::pair{1, 1}, {7, 2}, {2, 2}}) {   // there is no 7
            Reglages().Ecrire(Cles::Tranche, montre);
            const Bureau bureau;
            QCOMPARE(choisi("Brox"), attendu);
        }
        const Bureau bureau;
        for (const auto& [nom, montre, attendu] :
            {std::tuple{"Suivante", 2, 1}, {"Brox", 2, 2}, {"Suivante", 1, 2}, {"Master", 2, 1}, {"Brox", 1, 1}}) {
            Reglages().Ecrire(Cles::Tranche, montre);
            Ouvrir(bureau, banc.Chemin(nom + QStringLiteral(".mdb")));
            QCOMPARE(choisi(nom), attendu);
        }
    }

    void Change_De_Langue()
    {
        Banc banc;
        Bureau bureau;
        const auto premier = [&] { return bureau.principale->findChild<QWidget*>("KiFlaXP1")->x(); };
        const int depart = premier();
        const auto ouvert = [&] { return Controle(bureau.principale.get(), "KiFlaXP6")->property("ouvert").toBool(); };
        bureau.Ouvrir("KiFlaXP6", "Emploi2");
        QVERIFY(ouvert());
        bureau.Menu("ArabicL");
        QVERIFY(!Fenetre("Emploi2"));
        QTRY_VERIFY(!ouvert());
        QTRY_VERIFY(premier() > bureau.principale->width() / 2);
        QCOMPARE(Texte(bureau, "KiFlaXP13"), "الطلبـة");
        QCOMPARE(bureau.contexte.reglages.Lire(Cles::Langue), "Arabic");
        bureau.Menu("English");
        QCOMPARE(Texte(bureau, "KiFlaXP3"), "Rooms");
        QCOMPARE(Texte(bureau, "KiFlaXP13"), "Students");
        QVERIFY(!bureau.principale->findChild<QAction*>("ArabicL")->isChecked());
        bureau.Menu("French");
        QTRY_COMPARE(premier(), depart);
        QCOMPARE(Texte(bureau, "KiFlaXP3"), "Salles");
    }

    // "Default" needs a new window: while the user keeps the old one, its style stays chosen.
    void Garde_Le_Style_D_Une_Fenetre_Gardee()
    {
        Banc banc;
        QVERIFY(QDir().mkpath(banc.Chemin("Styles")));
        QVERIFY(QFile::copy(Banc::Suite() + "Styles/Simple.qzv", banc.Chemin("Styles/Simple.qzv")));
        Bureau bureau;
        auto* emplois = qobject_cast<Emploi2*>(bureau.Ouvrir("KiFlaXP6", "Emploi2"));
        emplois->fLock();
        bureau.Menu("Default(1)");
        Message([&] { bureau.Menu("Default(0)"); }, QMessageBox::Cancel);
        QCOMPARE(bureau.contexte.reglages.Lire(Cles::Styles), "Simple");
        QVERIFY(bureau.principale->findChild<QAction*>("Default(1)")->isChecked());
        QVERIFY(!bureau.principale->findChild<QAction*>("Default(0)")->isChecked());
        emplois->funLock();
    }

    void Offre_Un_Style_Dessine_Entre_Temps()
    {
        Banc banc;
        Bureau bureau;
        QVERIFY(QDir().mkpath(banc.Chemin("Styles")));
        for (const QString nom : {"Neuf", "Default"})
            QVERIFY(QFile::copy(Banc::Suite() + "Styles/Simple.qzv", banc.Chemin("Styles/" + nom + ".qzv")));
        auto* affichage = bureau.principale->findChild<QMenu*>("View");
        affichage->popup({});
        affichage->close();
        const auto* styles = bureau.principale->findChild<QMenu*>("Styles");
        QVERIFY(styles->menuAction()->isVisible());
        QCOMPARE(styles->actions().size(), 2);
        bureau.Menu("Default(1)");
        QCOMPARE(bureau.contexte.reglages.Lire(Cles::Styles), "Neuf");
    }

    // The choice is kept and holds for the next window; what is open keeps its look.
    void Choisit_Les_Skins()
    {
        Banc banc;
        QVERIFY(QDir().mkpath(banc.Chemin("Styles")));
        QVERIFY(QFile::copy(Banc::Suite() + "Styles/Skin.bmp", banc.Chemin("Styles/Skin.bmp")));
        const auto skins = [](const QWidget* fenetre) { return fenetre->findChildren<SKin*>().size(); };
        {
            Bureau bureau;
            MainFrm* barre = bureau.principale.get();
            QVERIFY(!barre->findChild<QAction*>("WsKin")->isChecked());
            QCOMPARE(skins(bureau.Ouvrir("KiFlaXP6", "Emploi2")), 0);
            bureau.Menu("WsKin");
            QVERIFY(bureau.contexte.reglages.Lire(Cles::SKin));
            QCOMPARE(skins(Fenetre("Emploi2")), 1);
            QVERIFY(QTest::qWaitForWindowActive(Fenetre("Emploi2")));
            QCOMPARE(skins(barre), 0);
            for (int fois = 0; fois < 2; ++fois) {
                barre->activateWindow();
                QVERIFY(QTest::qWaitForWindowActive(barre));
                QTest::keyClick(barre, Qt::Key_F12);
                QCOMPARE(skins(barre), 1);
            }
            // The bar has grown by its frame; what is open keeps below it, and on the screen.
            const QRect ecran = barre->screen()->availableGeometry();
            QTRY_COMPARE(Fenetre("Emploi2")->frameGeometry().top(), barre->frameGeometry().bottom() + 1);
            QTRY_VERIFY(ecran.contains(Fenetre("Emploi2")->frameGeometry()) && ecran.contains(barre->frameGeometry()));

            // The bar takes the colours of the timetable window, and so do other windows.
            bureau.contexte.skins.Skin_Publie->Hue = 3;
            bureau.Menu("Wconcordance");
            QCOMPARE(barre->findChild<SKin*>()->reglages.Hue, 3.0);
            QCOMPARE(bureau.Ouvrir("KiFlaXP1", "XEnseignant")->findChild<SKin*>()->reglages.Hue, 3.0);
        }
        // Words of the command line win, for one run.
        for (const auto& [choisi, ligne, attendu] : {std::tuple{true, "", 1}, {true, "/NoSkin", 0}, {false, "Skin", 1}}) {
            Contexte().reglages.Ecrire(Cles::SKin, choisi);
            Bureau bureau(ligne);
            QCOMPARE(skins(bureau.principale.get()), attendu);
            QCOMPARE(bureau.principale->findChild<QAction*>("WsKin")->isChecked(), bool(attendu));
            QCOMPARE(bureau.contexte.reglages.Lire(Cles::SKin), choisi);
        }
    }

    // On a network everybody logs in, and the third wrong password ends the program.
    void Refuse_Les_Mots_De_Passe_Faux()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('Sassi', ?)", {MotDePasse::Hacher("juste")});
        {
            Bureau bureau("Net");
            QTRY_VERIFY(Fenetre("frmLogin"));
            QWidget* connexion = Fenetre("frmLogin");
            QVERIFY(!bureau.principale->findChild<QWidget*>("KiFlaXP6")->isEnabled());
            QVERIFY(!connexion->close());   // as the button of a skin's frame does
            Remplir(connexion, "txtUserName", "Sassi");
            Controle(connexion, "txtUserName")->setFocus();
            QTest::keyClick(connexion->focusWidget(), Qt::Key_Return);   // before there is a password: no attempt
            QCOMPARE(connexion->focusWidget()->objectName(), "txtPassword");
            for (const char* reste : {"2", "1", "0"}) {
                Remplir(connexion, "txtPassword", "faux");
                Cliquer(connexion, "cmdOK");
                QCOMPARE(connexion->findChild<QLabel*>("lblLabels(4)")->text(), reste);
            }
            Remplir(connexion, "txtPassword", "faux");
            Cliquer(connexion, "cmdOK");
            QTRY_VERIFY(!bureau.principale->isVisible());
        }
        Bureau bureau("Net");
        QTRY_VERIFY(Fenetre("frmLogin"));
        Remplir(Fenetre("frmLogin"), "txtUserName", "Sassi");
        Remplir(Fenetre("frmLogin"), "txtPassword", "juste");
        QTest::keyClick(Fenetre("frmLogin")->focusWidget(), Qt::Key_Tab);
        QTest::keyClick(Fenetre("frmLogin")->focusWidget(), Qt::Key_Backtab);
        QTest::keyClick(Fenetre("frmLogin")->findChild<QWidget*>("txtPassword"), Qt::Key_Return);
        QTRY_VERIFY(!Fenetre("frmLogin"));
        QVERIFY(bureau.principale->findChild<QWidget*>("KiFlaXP6")->isEnabled());
        QVERIFY(!bureau.principale->findChild<QWidget*>("KiFlaXP1")->isEnabled());
        QCOMPARE(bureau.contexte.reglages.Lire(Cles::User), "Sassi");
    }

    // Nothing can be done while a login is owed, and nothing makes the program forget it.
    void Reste_Fermee_Avant_La_Connexion()
    {
        Banc banc;
        Bureau bureau("/P");
        for (const char* bouton : {"KiFlaXP5", "KiFlaXP1", "KiFlaXP6", "KiFlaXP12", "KiFlaXP7"})
            QVERIFY2(!Controle(bureau.principale.get(), bouton)->isEnabled(), bouton);
        QVERIFY(!bureau.contexte.Locale);

        Fichiers::Ecrire(banc.Chemin("Faux.mdb"), "rien");
        QTRY_VERIFY(Fenetre("frmLogin"));
        const QPointer<QWidget> premiere = Fenetre("frmLogin");
        Message([&] { Ouvrir(bureau, banc.Chemin("Faux.mdb")); });
        QTRY_VERIFY(!premiere && Fenetre("frmLogin"));
        Cliquer(Attendre("frmLogin"), "cmdCancel");
        QTRY_VERIFY(!bureau.principale->isVisible());
    }

    // A login that nobody owes can be given up.
    void Continue_Apres_Une_Connexion_Annulee()
    {
        Banc banc;
        Bureau bureau;
        Cliquer(bureau.Ouvrir("Image1", "frmLogin"), "cmdCancel");
        bureau.Ouvrir("KiFlaXP6", "Emploi2");
    }

    // A new school: nobody has a password to type yet, and "Normal" stands first.
    void Choisit_Le_Premier_Mot_De_Passe_Quand_On_Se_Connecte()
    {
        Banc banc;
        Bureau bureau;
        QWidget* connexion = bureau.Ouvrir("Image1", "frmLogin");
        Remplir(connexion, "txtUserName", "Administrateur");
        Cliquer(connexion, "cmdOK");
        Remplir(connexion, "TxtNewPass", "juste");
        Remplir(connexion, "TxtNewPass2", "juste");
        Cliquer(connexion, "CmdValider");
        QTRY_VERIFY(!Fenetre("frmLogin"));
        QVERIFY(bureau.contexte.utilisateur.Est_Administrateur());
    }

    // Who follows the first administrator renames his account, or makes another and deletes it.
    void Demande_L_Administrateur_Qui_A_Pris_La_Place()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("DELETE FROM `Privileges`");
        base.Ecrire("INSERT INTO `Privileges` (`Nom`, `motpasse`, `Privilège`) VALUES ('Agent', ?1, 3), ('Mme Ben Salah', ?1, 0)",
            {MotDePasse::Hacher("juste")});
        Bureau bureau;
        Cliquer(bureau.principale.get(), "KiFlaXP5");
        Remplir(Fenetre("frmLogin"), "txtPassword", "juste");
        Cliquer(Fenetre("frmLogin"), "cmdOK");
        QTRY_VERIFY(Fenetre("Emploi"));
        QCOMPARE(bureau.contexte.utilisateur.User, "Mme Ben Salah");
    }

    // Whom the list of tables lets in doesn't get into the parameters by the same window.
    void Demande_L_Administrateur_Aussi_Quand_Une_Connexion_Est_Ouverte()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("UPDATE `Privileges` SET `motpasse`=? WHERE `Nom`='Administrateur'", {MotDePasse::Hacher("juste")});
        Bureau bureau;
        const QPointer<QWidget> ouverte = bureau.Ouvrir("Image1", "frmLogin");
        Cliquer(bureau.principale.get(), "KiFlaXP5");
        QTRY_VERIFY(!ouverte);
        QCOMPARE(Controle<QLineEdit>(Fenetre("frmLogin"), "txtUserName")->text(), "Administrateur");
        QVERIFY(!Controle(Fenetre("frmLogin"), "txtUserName")->isEnabled());
    }

    void Retire_Un_Mot_De_Passe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('Sassi', 'x')");
        Bureau bureau;
        QWidget* fiches = bureau.Ouvrir("KiFlaXP1", "XEnseignant");
        Cliquer(fiches, "CmdEdit");
        Controle<QAction>(fiches, "Retrait")->trigger();
        QVERIFY(!Controle<QAction>(fiches, "Retrait")->isVisible());
        Cliquer(fiches, "cmdUpdate");
        QCOMPARE(Compter(base, "`Enseignant` WHERE `motpasse` IS NULL"), 1);

        base.Ecrire("UPDATE `Enseignant` SET `motpasse`='x'");
        bureau.Menu("ModeU");
        QWidget* grille = bureau.Ouvrir("KiFlaXP1", "Enseignant");
        auto* table = Controle<QTableView>(grille, "grdDataGrid");
        for (int c = 0; c < table->model()->columnCount(); ++c)
            if (table->model()->index(0, c).data() == "••••••")
                table->edit(table->model()->index(0, c));
        Controle<QAction>(grille, "Retrait")->trigger();
        Cliquer(grille, "cmdUpdate");
        QCOMPARE(Compter(base, "`Enseignant` WHERE `motpasse` IS NULL"), 1);
    }

    // Rights are given by an administrator only, whoever has logged in and whichever way leads to them.
    void Garde_Les_Privileges()
    {
        Banc banc;
        Bureau bureau;
        bureau.contexte.utilisateur = {"Agent", Utilisateur::Etendu, 3, {}};
        int demandes = 0;
        QTimer horloge;
        connect(&horloge, &QTimer::timeout, [&] {
            if (auto* connexion = qobject_cast<frmLogin*>(QApplication::activeModalWidget())) {
                ++demandes;
                connexion->done(QDialog::Rejected);
            }
        });
        horloge.start(20);
        bureau.principale->findChild<QWidget*>("KiFlaXP9")->setFocus();   // it comes into sight
        Cliquer(bureau.principale.get(), "KiFlaXP9");
        Cliquer(bureau.principale.get(), "Image1");
        auto* tables = Controle<QComboBox>(bureau.principale.get(), "Combo1");
        emit tables->activated(tables->findText("Utilisateurs"));
        QCOMPARE(demandes, 2);
        for (const bool ouverte : {true, false}) {   // a second press gives "Rapports" back
            Cliquer(bureau.principale.get(), "Image1");
            QVERIFY(tables->isVisible() == ouverte && bureau.principale->findChild<QWidget*>("KiFlaXP10")->isHidden() == ouverte);
        }
        QVERIFY(!Fenetre("XEnseignant") && !Fenetre("Enseignant"));
        bureau.contexte.utilisateur.Niveau_Privilege = 0;
        bureau.Ouvrir("KiFlaXP9", "XEnseignant");
    }

    // A save on one station makes the other read again, four seconds later.
    void Suit_L_Autre_Poste()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
        Bureau serveur, client;
        // On a free port: other runs of this test may be using theirs.
        auto* ecoute = serveur.principale->findChild<Lien*>();
        ecoute->Demarrer_Serveur(0);
        client.principale->findChild<Lien*>()->Connecter_Client("127.0.0.1", ecoute->Port());
        QTRY_COMPARE(ecoute->etat(), Lien::Etat::Accepte);
        auto* autre = qobject_cast<Emploi2*>(serveur.Ouvrir("KiFlaXP6", "Emploi2"));
        autre->hide();
        auto* emplois = qobject_cast<Emploi2*>(client.Ouvrir("KiFlaXP6", "Emploi2"));
        const auto matiere = [&] { return emplois->Montre().semaine[{1, 1}].Matiere; };
        QCOMPARE(matiere(), "");
        Base& base = serveur.contexte.base;
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `NewNature`, `Debut`, `Durée`) "
                    "VALUES ('GL2', 'Lundi1', 1, 'Droit', '00', '08:00', 90)");
        emit autre->Enregistre();
        QTRY_COMPARE_WITH_TIMEOUT(matiere(), "Droit", 8000);

        // Not under an open dialog: what that still holds would come back as an edit, even after "Annuler".
        Dans(
            "XSaisie", [&] { emit Controle<Seance>(emplois, "Seance1(0)")->Demandee(Seance::Saisie); },
            [&](QWidget* saisie) {
                base.Ecrire("UPDATE `Emplois` SET `Matière`='Analyse'");
                emit client.principale->findChild<Lien*>()->A_Recharger();
                Cliquer(saisie, "KiflaXp2");
            });
        QVERIFY(!emplois->Changed());
        QTRY_COMPARE_WITH_TIMEOUT(matiere(), "Analyse", 8000);
    }

    // A new timetable begins as a copy of the open one. On a network its users log in again, whoever worked before.
    void Change_D_Emploi()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("UPDATE `Privileges` SET `motpasse`=?", {MotDePasse::Hacher("juste")});
        Bureau bureau("Net");
        const auto connecter = [&](const QString& domaine) {
            QTRY_VERIFY(Fenetre("frmLogin"));
            Fenetre("frmLogin")->findChild<QComboBox*>("CmbDom")->setCurrentText(domaine);
            Remplir(Fenetre("frmLogin"), "txtUserName", "Administrateur");
            Remplir(Fenetre("frmLogin"), "txtPassword", "juste");
            Cliquer(Fenetre("frmLogin"), "cmdOK");
            QTRY_VERIFY(!Fenetre("frmLogin"));
        };
        connecter("Etendu");
        QVERIFY(bureau.principale->findChild<QWidget*>("KiFlaXP10")->isEnabled());

        bureau.Ouvrir("KiFlaXP6", "Emploi2");
        Dans(
            "QFileDialog", [&] { bureau.Menu("Open"); }, [](QWidget* choix) { choix->close(); });
        QVERIFY(Fenetre("Emploi2"));   // cancelled: everything stays as it was

        Base autre = Base::Fichier(banc.Chemin("Brox.mdb"));
        autre.Copier_Vers(banc.Chemin("Autre.mdb"));
        Base::Fichier(banc.Chemin("Autre.mdb")).Ecrire("UPDATE `Etablissement` SET `Nom`='Lycée', `Type_Etab`=2");
        Ouvrir(bureau, banc.Chemin("Autre.mdb"));
        const QString titre = bureau.principale->windowTitle();   // names a file that is not the program folder's own
        QVERIFY2(titre.startsWith("Lycée") && titre.contains("Autre.mdb"), qUtf8Printable(titre));
        QCOMPARE(Texte(bureau, "KiFlaXP13"), "Elèves");
        QVERIFY(!bureau.principale->findChild<QWidget*>("KiFlaXP10")->isEnabled());
        QVERIFY(!bureau.contexte.utilisateur.Priviligie());
        connecter("Etendu");
        QCOMPARE(bureau.contexte.Nom_Base, "MonAutre");
    }

    // Else their work would go on in the timetable that was left.
    void Les_Autres_Programmes_Quittent_L_Emploi_Avec_Nous()
    {
        const Banc banc;
        Bureau bureau;
        QFile::copy(Banc::Suite() + "Ravuvede", banc.Chemin("Ravuvede"));
        QVERIFY(Programmes::Demarrer("Ravuvede", {}, {}));
        const auto ouvert = [] { return Programmes::Fenetre_Existe("Importation"); };
        QVERIFY(QTest::qWaitFor(ouvert, 30'000));
        bureau.contexte.base.Copier_Vers(banc.Chemin("Autre.mdb"));
        Ouvrir(bureau, banc.Chemin("Autre.mdb"));
        QCOMPARE(bureau.contexte.base.Chemin(), banc.Chemin("Autre.mdb"));
        QVERIFY(!ouvert());
    }

    void Remet_Une_Copie_De_Securite_A_Sa_Place()
    {
        Banc banc;
        Bureau bureau;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('Amphi')");
        Message([&] { bureau.Menu("Backup"); });
        base.Ecrire("DELETE FROM `Salle`");
        const QString dit = Message([&] { Ouvrir(bureau, banc.Chemin("Backup/Brox_000.mdb")); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("Brox_001.mdb"), qUtf8Printable(dit));
        QCOMPARE(bureau.contexte.base.Chemin(), banc.Chemin("Brox.mdb"));
        QCOMPARE(Compter(base, "Salle"), 1);
    }

    // "Edition" copies the timetable of one class to another; "Valider" stores it.
    // Not in the one in which the timetable was left last time.
    void Libere_Les_Vacataires_Du_Semestre_Montre()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Nature`) VALUES ('Sassi', 'VACataire')");
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Enseignant1`) VALUES ('GL2', 'Lundi1', 1, 'Sassi'), "
                    "('GL2', 'Lundi1', 2, 'Sassi')");
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
        base.Ecrire("UPDATE `Emplois` SET `Matière`='Droit', `NewNature`='00', `Debut`='08:00', `Durée`=90");
        Bureau bureau;
        QWidget* emplois = bureau.Ouvrir("KiFlaXP6", "Emploi2");
        Choisir(Controle<QComboBox>(emplois, "Combo3"), "Semestre 2");
        const auto* seance = Controle<Seance>(emplois, "Seance1(0)");
        QCOMPARE(seance->Montree().Enseignant, "Sassi");
        QVERIFY(Message([&] { bureau.Menu("Liberer"); }, QMessageBox::Yes).contains("Semestre Actuel 2 ?"));
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=1 AND Enseignant1='Sassi'"), 1);
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=2 AND Enseignant1=''"), 1);
        QCOMPARE(seance->Montree().Enseignant, "");
    }

    void Copie_Une_Classe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2'), ('GL3')");
        base.Ecrire(
            "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Salle`, `NewNature`, `TypeS1`, `Debut`, `Durée`, `Commune`) "
            "VALUES ('GL2', 'Mardi2', 1, 'Droit', 'S 1', '00', 1, '09:45', 90, 0)");
        const auto stockees = [&] {
            QStringList lignes;
            for (const Ligne& l : base.Lire("SELECT `Classe`, `Seance`, `Matière`, `Salle` FROM `Emplois` ORDER BY `Classe`"))
                lignes << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2) + ' ' + l.Texte(3);
            return lignes.join('|');
        };
        Bureau bureau;
        auto* emplois = qobject_cast<Emploi2*>(bureau.Ouvrir("KiFlaXP6", "Emploi2"));
        emplois->Choisir(Vue::Classe, "GL2");
        QTest::keyClick(emplois->windowHandle(), Qt::Key_C, Qt::ControlModifier);   // the keys of the bar work here
        emplois->Choisir(Vue::Classe, "GL3");
        QTest::keyClick(emplois->windowHandle(), Qt::Key_V, Qt::ControlModifier);
        QVERIFY(emplois->Changed());
        QVERIFY(emplois->Actes().Valider());
        QCOMPARE(stockees(), "GL2 Mardi2 Droit S 1|GL3 Mardi2 Droit ");
        bureau.Menu("Effacer");
        QVERIFY(emplois->Actes().Valider());
        QCOMPARE(stockees(), "GL2 Mardi2 Droit S 1");
        QCOMPARE(
            Compter(Base::Fichier(banc.Chemin("Backup/Brox_acte_000.mdb")), "Emplois"), 2);   // of what was cleared, not of what was filled

        base.Ecrire("UPDATE `Emplois` SET `Debut`='10:00'");
        emplois->Choisir(Vue::Classe, "GL2");
        emplois->Raf_Memoire();
        emplois->Actes().Aligner(0, true);
        QVERIFY(emplois->Actes().Valider());
        QCOMPARE(Compter(base, "Emplois WHERE `Debut`='09:45'"), 1);
        QCOMPARE(Compter(Base::Fichier(banc.Chemin("Backup/Brox_acte_001.mdb")), "Emplois WHERE `Debut`='10:00'"), 1);
    }

    void Dit_Qu_Un_Programme_Manque()
    {
        Banc banc;
        Reponses reponses;
        Bureau bureau;
        bureau.Menu("eMail");
        QCOMPARE(reponses.dites, QStringList{"Envoyer des eMails : le programme « Ostrevy » n'est pas installé."});
    }

    void Travaille_Sans_Pouvoir_Ecrire_Ses_Reglages()
    {
        Banc banc;
        qputenv("MIRVATE_REGLAGES", banc.Chemin("Brox.mdb/reglages").toUtf8());   // no folder can be there, even for root
        Reponses reponses;
        Bureau bureau;
        QVERIFY(bureau.Ouvrir("KiFlaXP6", "Emploi2"));
        QCOMPARE(bureau.contexte.base.Chemin(), banc.Chemin("Brox.mdb"));
        QCOMPARE(reponses.dites.size(), 1);
        QVERIFY(reponses.dites[0].startsWith("Les réglages ne peuvent pas être enregistrés"));
    }

    // Without a readable timetable there is a message; another timetable makes the program whole.
    void Survit_A_Une_Base_Illisible()
    {
        Banc banc;
        QFile::copy(banc.Chemin("Brox.mdb"), banc.Chemin("Saine.mdb"));
        Fichiers::Ecrire(banc.Chemin("Brox.mdb"), "Standard Jet DB");
        Reglages().Ecrire(Cles::Tranche, 2);
        Reponses reponses;
        Bureau bureau;
        QVERIFY2(reponses.dites.size() == 1, qPrintable(reponses.dites.join('|')));
        QVERIFY2(reponses.dites[0].contains(banc.Chemin("Brox.mdb")), qPrintable(reponses.dites[0]));
        QCOMPARE(Fichiers::Lire(banc.Chemin("Brox.mdb")), "Standard Jet DB");
        QTest::keyClick(bureau.principale.get(), Qt::Key_F1, Qt::ShiftModifier);
        for (const char* entree : {"Nouveau", "Sauvegarder", "Effacer_Base", "English"})
            QVERIFY2(!Controle<QAction>(bureau.principale.get(), entree)->isEnabled(), entree);
        QVERIFY(!Controle(bureau.principale.get(), "KiFlaXP6")->isEnabled());
        Ouvrir(bureau, banc.Chemin("Saine.mdb"));
        QCOMPARE(Reglages().Lire(Cles::Tranche), 2);   // no other year was shown
        Ouvrir(bureau, banc.Chemin("Copie"), "Sauvegarder");
        QVERIFY(Base::Fichier(banc.Chemin("Copie.mdb")).Table_Existe("Emplois"));   // the ending came by itself
        QVERIFY(bureau.principale->findChild<QAction*>("ModeU")->isChecked());
        bureau.Ouvrir("KiFlaXP6", "Emploi2");
    }

    // The next start, and every program of the suite, print where the user has chosen.
    void Garde_L_Imprimante_Choisie()
    {
        Banc banc;
        const Imprimerie imprimerie;
        imprimerie.Ajouter("bureau");
        imprimerie.Ajouter("couloir");
        Bureau bureau;
        Dans(
            "Choix_Imprimante", [&] { bureau.Menu("Chx_Printer"); },
            [](QWidget* choix) {
                choix->findChild<QComboBox*>()->setCurrentText("couloir");
                static_cast<QDialog*>(choix)->accept();
            });
        const Contexte autre;
        Page page;
        page.Imprimer("Semaine");
        Sortie::Imprimer(autre, page, "x");
        QCOMPARE(imprimerie.Travaux("couloir"), 1);
    }

    // Every button can be reached with the keyboard, also those behind the arrow.
    void Se_Parcourt_Au_Clavier()
    {
        Banc banc;
        Bureau bureau;
        bureau.principale->setFixedWidth(1024);
        auto* dernier = bureau.principale->findChild<QPushButton*>("KiFlaXP8");
        QTRY_VERIFY(dernier->x() < 0);
        bureau.principale->findChild<QPushButton*>("KiFlaXP1")->setFocus();
        QStringList atteints;
        for (int i = 0; i < 40 && !dernier->hasFocus(); ++i) {
            QTest::keyClick(bureau.principale->focusWidget(), Qt::Key_Tab);
            atteints << bureau.principale->focusWidget()->objectName();
            QVERIFY2(bureau.principale->rect().contains(bureau.principale->focusWidget()->geometry().translated(0, 40).center()),
                qPrintable(atteints.last()));
        }
        QVERIFY2(dernier->hasFocus(), qPrintable(atteints.join(' ')));
        for (const BoutonBarre& b : boutons_barre)
            QVERIFY2(atteints.contains(b.nom) || b.nom == QLatin1String("KiFlaXP1"), b.nom);

        // Back from another window, the focus does not move the bar under the mouse.
        Cliquer(bureau.principale.get(), "Image_Left");
        QWidget autre;
        for (QWidget* fenetre : std::initializer_list<QWidget*>{&autre, bureau.principale.get()}) {
            fenetre->show();
            fenetre->activateWindow();
            QVERIFY(QTest::qWaitForWindowActive(fenetre));
        }
        QVERIFY(dernier->hasFocus() && dernier->x() < 0);
    }

    // Whatever is chosen in the bar: a waiting edit is asked about first, and "Annuler" keeps it.
    void Chaque_Commande_Demande_Ce_Qui_Attend()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `NewNature`, `Debut`, `Durée`) "
                    "VALUES ('GL2', 'Lundi1', 1, 'Droit', '00', '08:00', 90)");
        Bureau bureau;
        auto* emplois = qobject_cast<Emploi2*>(bureau.Ouvrir("KiFlaXP6", "Emploi2"));
        Dans(
            "", [&] { bureau.Menu("Nouveau"); }, [](QWidget* nom) { nom->close(); });
        QVERIFY(emplois->isVisible());   // no name, no new timetable
        bureau.Menu("Effacer");
        QVERIFY(emplois->Changed());
        for (const char* nom : {"Nouveau", "Sauvegarder", "Effacer_Base", "Backup", "Compact", "Status", "Dup_Sem", "Vid_Sem", "Liberer",
                 "Liberer_Salles", "ModeU", "Horizon", "WsKin", "ArabicL", "Exit", "Occupation", "Dido_Cong", "KiFlaXP1", "KiFlaXP6",
                 "KiFlaXP12", "KiFlaXP7", "KiFlaXP5", "KiFlaXP10", "KiFlaXP14", "Image1"}) {
            const auto* entree = bureau.principale->findChild<QAction*>(nom);
            const bool coche = entree && entree->isChecked();
            Reponses reponses(QMessageBox::Cancel);
            if (entree)
                bureau.Menu(nom);
            else
                emit Controle<BarreBoutons>(bureau.principale.get(), "Barre")->Clic(nom);
            QVERIFY2(reponses.dites.size() == 1, nom);
            QVERIFY2(emplois->isVisible() && emplois->Changed() && !Fenetre("frmLogin"), nom);
            QVERIFY2(!entree || entree->isChecked() == coche, nom);
        }
        // A "no" gives it up, and the command goes on.
        {
            Reponses reponses(QMessageBox::No);
            bureau.Menu("Liberer");
            QCOMPARE(reponses.dites.size(), 2);
        }
        QVERIFY(!emplois->Changed());
        QCOMPARE((emplois->Montre().semaine[{1, 1}].Matiere), "Droit");

        bureau.contexte.utilisateur = {"Administrateur", Utilisateur::Etendu, 0, {}};
        bureau.Menu("Effacer");
        Reponses reponses(QMessageBox::No);
        bureau.Ouvrir("KiFlaXP5", "Emploi");
        QCOMPARE(reponses.dites.size(), 1);   // once, though this one looks for open windows twice
        QCOMPARE(Compter(base, "`Emplois`"), 1);
    }
};

int main(int argc, char** argv)
{
    QApplication::setAttribute(Qt::AA_DontUseNativeDialogs);
    QApplication application(argc, argv);
    application.setQuitOnLastWindowClosed(false);
    TestAccueil essai;
    return QTest::qExec(&essai, argc, argv);
}
#include "test_accueil.moc"
