#include "controls/Apparence.h"
#include "controls/frmLogin.h"
#include "tests/Banc.h"
#include "timetable/main/MainFrm.h"
#include "timetable/window/ActesSeances.h"
#include "timetable/window/Emploi2.h"

#include <QAction>
#include <QApplication>
#include <QComboBox>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMessageBox>
#include <QPushButton>
#include <QTabWidget>
#include <QTest>
#include <QTimer>
#include <QToolButton>

namespace
{
QWidget* Fenetre(const QString& nom)
{
    for (QWidget* fenetre : QApplication::topLevelWidgets())
        if (fenetre->objectName() == nom && fenetre->isVisible())
            return fenetre;
    return nullptr;
}

void Cliquer(QWidget* fenetre, const QString& nom)
{
    auto* bouton = fenetre->findChild<QWidget*>(nom);
    QVERIFY2(bouton && bouton->isVisible() && bouton->isEnabled(), qPrintable(nom));
    QTest::mouseClick(bouton, Qt::LeftButton);
}

void Choisir(QWidget* fenetre, const QString& nom)
{
    auto* entree = fenetre->findChild<QAction*>(nom);
    QVERIFY2(entree && entree->isVisible() && entree->isEnabled(), qPrintable(nom));
    entree->trigger();
}

void Taper(QWidget* fenetre, const QString& nom, const QString& texte)
{
    auto* champ = fenetre->findChild<QLineEdit*>(nom);
    QVERIFY2(champ && champ->isEnabled(), qPrintable(nom));
    champ->selectAll();
    QTest::keyClicks(champ, texte);
}

// "Ouvrir un Emploi", and its file dialog.
void Ouvrir(QWidget* fenetre, const QString& chemin)
{
    QTimer::singleShot(500, [&] {
        auto* choix = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
        QVERIFY(choix);
        choix->findChild<QLineEdit*>()->setText(chemin);
        QTest::keyClick(choix->findChild<QLineEdit*>(), Qt::Key_Return);
    });
    Choisir(fenetre, "Open");
}

// Closes the message boxes that come up, and keeps what they said.
struct Messager
{
    Messager()
    {
        QObject::connect(&horloge, &QTimer::timeout, [this] {
            if (auto* boite = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
                dits << boite->text();
                boite->accept();
            }
        });
        horloge.start(20);
    }
    QTimer horloge;
    QStringList dits;
};

struct Programme
{
    explicit Programme(const QString& ligne = {}) : fenetre(contexte, Commande::Lire(ligne))
    {
        Appliquer_Apparence(*qApp, Langue::Francais);
        if (fenetre.Form_Load())
            fenetre.show();
        (void)QTest::qWaitForWindowActive(&fenetre);
    }
    QString Texte(const QString& bouton) const { return fenetre.findChild<QPushButton*>(bouton)->text(); }

    Contexte contexte;
    MainFrm fenetre;
};
}

class TestAccueil : public QObject
{
    Q_OBJECT

private slots:
    // A new school: the administrator chooses a password, and the parameters open.
    void Ouvre_Une_Nouvelle_Ecole()
    {
        Banc banc;
        Programme p;
        QVERIFY(Fenetre("About"));
        Cliquer(&p.fenetre, "KiFlaXP5");
        QVERIFY(!Fenetre("About"));
        QWidget* connexion = Fenetre("frmLogin");
        QVERIFY(connexion);
        QVERIFY(!connexion->findChild<QLineEdit*>("TxtPassWord2")->isEnabled());
        Taper(connexion, "TxtNewPass", "Jasmin 12");
        Cliquer(connexion, "CmdValider");
        QTRY_VERIFY(Fenetre("Emploi"));
        QVERIFY(!Fenetre("frmLogin"));
        QVERIFY(p.contexte.utilisateur.Priviligie());
        QVERIFY(p.fenetre.findChild<QWidget*>("KiFlaXP1")->isEnabled());

        // Nobody asks again in this run.
        Cliquer(&p.fenetre, "KiFlaXP1");
        QVERIFY(Fenetre("XEnseignant"));
        Choisir(&p.fenetre, "ModeU");
        QVERIFY(!Fenetre("XEnseignant"));
        Cliquer(&p.fenetre, "KiFlaXP3");
        QVERIFY(Fenetre("Enseignant"));
        Cliquer(&p.fenetre, "KiFlaXP5");
        QVERIFY(Fenetre("Emploi"));
    }

    void Change_De_Langue()
    {
        Banc banc;
        Programme p;
        const auto premier = [&] { return p.fenetre.findChild<QWidget*>("KiFlaXP1")->x(); };
        const int depart = premier();
        Cliquer(&p.fenetre, "KiFlaXP6");
        QVERIFY(Fenetre("Emploi2"));
        Choisir(&p.fenetre, "ArabicL");
        QVERIFY(!Fenetre("Emploi2"));
        QTRY_VERIFY(premier() > p.fenetre.width() / 2);
        QCOMPARE(p.Texte("KiFlaXP13"), "الطلبـة");
        QCOMPARE(p.contexte.reglages.Lire(Cles::Langue), "Arabic");
        Choisir(&p.fenetre, "English");
        QCOMPARE(p.Texte("KiFlaXP3"), "Rooms");
        QVERIFY(!p.fenetre.findChild<QAction*>("ArabicL")->isChecked());
        Choisir(&p.fenetre, "French");
        QTRY_COMPARE(premier(), depart);
        QCOMPARE(p.Texte("KiFlaXP3"), "Salles");
    }

    // On a network everybody logs in, and the fourth wrong password ends the program.
    void Refuse_Les_Mots_De_Passe_Faux()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('Sassi', ?)", {MotDePasse::Hacher("juste")});
        {
            Programme p("Net");
            QTRY_VERIFY(Fenetre("frmLogin"));
            QWidget* connexion = Fenetre("frmLogin");
            QVERIFY(!p.fenetre.findChild<QWidget*>("KiFlaXP6")->isEnabled());
            Taper(connexion, "txtUserName", "Sassi");
            for (int essai = 1; essai <= 3; ++essai) {
                Taper(connexion, "txtPassword", "faux");
                Cliquer(connexion, "cmdOK");
                QCOMPARE(connexion->findChild<QLabel*>("lblLabels(4)")->text(), QString::number(3 - essai));
            }
            Taper(connexion, "txtPassword", "faux");
            Cliquer(connexion, "cmdOK");
            QTRY_VERIFY(!p.fenetre.isVisible());
        }
        Programme p("Net");
        QTRY_VERIFY(Fenetre("frmLogin"));
        Taper(Fenetre("frmLogin"), "txtUserName", "Sassi");
        Taper(Fenetre("frmLogin"), "txtPassword", "juste");
        QTest::keyClick(Fenetre("frmLogin")->focusWidget(), Qt::Key_Tab);
        QTest::keyClick(Fenetre("frmLogin")->focusWidget(), Qt::Key_Backtab);
        QTest::keyClick(Fenetre("frmLogin")->findChild<QWidget*>("txtPassword"), Qt::Key_Return);
        QTRY_VERIFY(!Fenetre("frmLogin"));
        QVERIFY(p.fenetre.findChild<QWidget*>("KiFlaXP6")->isEnabled());
        QVERIFY(!p.fenetre.findChild<QWidget*>("KiFlaXP1")->isEnabled());
        QCOMPARE(p.contexte.reglages.Lire(Cles::User), "Sassi");
    }

    // Rights are given by an administrator only, whoever has logged in and whichever way leads to them.
    void Garde_Les_Privileges()
    {
        Banc banc;
        Programme p;
        p.contexte.utilisateur = {"Agent", Utilisateur::Etendu, 3, {}};
        int demandes = 0;
        QTimer horloge;
        connect(&horloge, &QTimer::timeout, [&] {
            if (auto* connexion = qobject_cast<frmLogin*>(QApplication::activeModalWidget())) {
                ++demandes;
                connexion->done(QDialog::Rejected);
            }
        });
        horloge.start(20);
        p.fenetre.findChild<QWidget*>("KiFlaXP9")->setFocus();   // it comes into sight
        Cliquer(&p.fenetre, "KiFlaXP9");
        emit p.fenetre.findChild<QComboBox*>("Combo1")->textActivated("Privileges");
        QCOMPARE(demandes, 2);
        QVERIFY(!Fenetre("XEnseignant") && !Fenetre("Enseignant"));
        p.contexte.utilisateur.Niveau_Privilege = 0;
        Cliquer(&p.fenetre, "KiFlaXP9");
        QVERIFY(Fenetre("XEnseignant"));
    }

    // A save on one station makes the other read again, four seconds later.
    void Suit_L_Autre_Poste()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2')");
        Programme serveur, client;
        // On a free port: other runs of this test may be using theirs.
        auto* ecoute = serveur.fenetre.findChild<Lien*>();
        ecoute->Demarrer_Serveur(0);
        client.fenetre.findChild<Lien*>()->Connecter_Client("127.0.0.1", ecoute->Port());
        QTRY_COMPARE(ecoute->etat(), Lien::Etat::Accepte);
        Cliquer(&serveur.fenetre, "KiFlaXP6");
        auto* autre = qobject_cast<Emploi2*>(Fenetre("Emploi2"));
        QVERIFY(autre);
        autre->hide();
        Cliquer(&client.fenetre, "KiFlaXP6");
        auto* emplois = qobject_cast<Emploi2*>(Fenetre("Emploi2"));
        QVERIFY(emplois);
        const auto matiere = [&] { return emplois->Montre().semaine[{1, 1}].Matiere; };
        QCOMPARE(matiere(), "");
        Base& base = serveur.contexte.base;
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `NewNature`, `Debut`, `Durée`) "
                    "VALUES ('GL2', 'Lundi1', 1, 'Droit', '00', '08:00', 90)");
        emit autre->Enregistre();
        QTRY_COMPARE_WITH_TIMEOUT(matiere(), "Droit", 8000);
    }

    // A new timetable begins as a copy of the open one. On a network its users log in again, whoever worked before.
    void Change_D_Emploi()
    {
        Banc banc;
        Base("DSN=MonBrox").Ecrire("UPDATE `Privileges` SET `motpasse`=?", {MotDePasse::Hacher("juste")});
        Programme p("Net");
        const auto connecter = [&](const QString& domaine) {
            QTRY_VERIFY(Fenetre("frmLogin"));
            Fenetre("frmLogin")->findChild<QComboBox*>("CmbDom")->setCurrentText(domaine);
            Taper(Fenetre("frmLogin"), "txtUserName", "Administrateur");
            Taper(Fenetre("frmLogin"), "txtPassword", "juste");
            Cliquer(Fenetre("frmLogin"), "cmdOK");
            QTRY_VERIFY(!Fenetre("frmLogin"));
        };
        connecter("Etendu");
        QVERIFY(p.fenetre.findChild<QWidget*>("KiFlaXP10")->isEnabled());

        Base autre = Base::Fichier(banc.Chemin("Brox.mdb"));
        autre.Copier_Vers(banc.Chemin("Autre.mdb"));
        Base::Fichier(banc.Chemin("Autre.mdb")).Ecrire("UPDATE `Etablissement` SET `Nom`='Lycée', `Type_Etab`=2");
        Ouvrir(&p.fenetre, banc.Chemin("Autre.mdb"));
        QCOMPARE(p.fenetre.windowTitle(), "Lycée");
        QCOMPARE(p.Texte("KiFlaXP13"), "Elèves");
        QVERIFY(!p.fenetre.findChild<QWidget*>("KiFlaXP10")->isEnabled());
        QVERIFY(!p.contexte.utilisateur.Priviligie());
        connecter("Etendu");
        QCOMPARE(p.contexte.Nom_Base, "MonAutre");
    }

    // "Edition" copies the timetable of one class to another; "Valider" stores it.
    void Copie_Une_Classe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL2'), ('GL3')");
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Salle`, `NewNature`, `TypeS1`, `Debut`, `Durée`, `Commune`) "
                    "VALUES ('GL2', 'Mardi2', 1, 'Droit', 'S 1', '00', 1, '09:45', 90, 0)");
        const auto stockees = [&] {
            QStringList lignes;
            for (const Ligne& l : base.Lire("SELECT `Classe`, `Seance`, `Matière`, `Salle` FROM `Emplois` ORDER BY `Classe`"))
                lignes << l.Texte(0) + ' ' + l.Texte(1) + ' ' + l.Texte(2) + ' ' + l.Texte(3);
            return lignes.join('|');
        };
        Programme p;
        Cliquer(&p.fenetre, "KiFlaXP6");
        auto* emplois = qobject_cast<Emploi2*>(Fenetre("Emploi2"));
        QVERIFY(emplois);
        emplois->Choisir_Classe("GL2");
        Choisir(&p.fenetre, "Copier");
        emplois->Choisir_Classe("GL3");
        Choisir(&p.fenetre, "Coller");
        QVERIFY(emplois->Changed());
        QVERIFY(emplois->Actes().Valider());
        QCOMPARE(stockees(), "GL2 Mardi2 Droit S 1|GL3 Mardi2 Droit ");
        Choisir(&p.fenetre, "Effacer");
        QVERIFY(emplois->Actes().Valider());
        QCOMPARE(stockees(), "GL2 Mardi2 Droit S 1");
    }

    void Dit_Qu_Un_Programme_Manque()
    {
        Banc banc;
        Messager messager;
        Programme p;
        Choisir(&p.fenetre, "eMail");
        QCOMPARE(messager.dits, QStringList{"Envoyer des eMails : le programme « Ostrevy » n'est pas installé."});
    }

    // Without a readable timetable there is a message; another timetable makes the program whole.
    void Survit_A_Une_Base_Illisible()
    {
        Banc banc;
        QFile::copy(banc.Chemin("Brox.mdb"), banc.Chemin("Saine.mdb"));
        Fichiers::Ecrire(banc.Chemin("Brox.mdb"), "Standard Jet DB");
        Messager messager;
        Programme p;
        QVERIFY2(messager.dits.size() == 1, qPrintable(messager.dits.join('|')));
        QVERIFY2(messager.dits[0].contains(banc.Chemin("Brox.mdb")), qPrintable(messager.dits[0]));
        QCOMPARE(Fichiers::Lire(banc.Chemin("Brox.mdb")), "Standard Jet DB");
        Ouvrir(&p.fenetre, banc.Chemin("Saine.mdb"));
        QVERIFY(p.fenetre.findChild<QAction*>("ModeU")->isChecked());
        Cliquer(&p.fenetre, "KiFlaXP6");
        QVERIFY(Fenetre("Emploi2"));
    }

    // Every button can be reached with the keyboard, also those behind the arrow.
    void Se_Parcourt_Au_Clavier()
    {
        Banc banc;
        Programme p;
        p.fenetre.setFixedWidth(1024);
        auto* dernier = p.fenetre.findChild<QPushButton*>("KiFlaXP8");
        QTRY_VERIFY(dernier->x() < 0);
        p.fenetre.findChild<QPushButton*>("KiFlaXP1")->setFocus();
        QStringList atteints;
        for (int i = 0; i < 40 && !dernier->hasFocus(); ++i) {
            QTest::keyClick(p.fenetre.focusWidget(), Qt::Key_Tab);
            atteints << p.fenetre.focusWidget()->objectName();
            QVERIFY2(p.fenetre.rect().contains(p.fenetre.focusWidget()->geometry().translated(0, 40).center()), qPrintable(atteints.last()));
        }
        QVERIFY2(dernier->hasFocus(), qPrintable(atteints.join(' ')));
        for (const BoutonBarre& b : boutons_barre)
            QVERIFY2(atteints.contains(b.nom) || b.nom == QLatin1String("KiFlaXP1"), b.nom);
    }

    // The last one, because no dialog opens in a program that ends: without a readable timetable the first button ends it.
    void Finit_Sans_Base_Lisible()
    {
        Banc banc;
        Fichiers::Ecrire(banc.Chemin("Brox.mdb"), "Standard Jet DB");
        Messager messager;
        Programme p;
        Cliquer(&p.fenetre, "KiFlaXP6");
        QVERIFY(!Fenetre("Emploi2"));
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
