// The entry dialog, the drops and the popup menu in the real window, with the mouse.

#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/exam/FenetreExamens.h"
#include "tests/exam/editing/PosteExamens.h"

#include <QCheckBox>
#include <QClipboard>
#include <QContextMenuEvent>
#include <QDir>
#include <QListWidget>
#include <QMenu>
#include <QPushButton>

namespace
{
// After a box that was answered at once, the desktop may give the focus to nobody.
QWidget* Reprendre(QWidget* fenetre)
{
    const auto active = [fenetre] {
        fenetre->activateWindow();
        return QApplication::activeWindow() == fenetre;
    };
    if (!QTest::qWaitFor(active))
        qFatal("%s is not active", qPrintable(fenetre->objectName()));
    return fenetre;
}

struct Secretariat : FenetreExamens
{
    Secretariat()
    {
        Poser({"GL1 A", "Lundi2", "Analyse", {"S 2"}, {"Haddad"}, {"Keller"}});
        Poser({"GL1 B", "Mardi1", "Chimie", {"S 3"}, {"Haddad"}});
        Ouvrir();
        fenetre->Choisir(Vue::Classe, "GL1 A");
    }

    void Saisir(const QString& code, const std::function<void(QWidget*)>& travail)
    {
        Dans(
            "XSaisie2", [&] { Cliquer_Case(code); }, travail);
        Reprendre(fenetre.get());
    }

    QMenu* Menu() const
    {
        auto* menu = Controle<QMenu>(fenetre.get(), "Menu");
        QTest::mouseClick(fenetre->windowHandle(), Qt::RightButton, {}, Sur_Fenetre(&Bureau().grille, {12, 130}));
        return QTest::qWaitFor([&] { return menu->isVisible() && Prete(menu); }) ? menu : nullptr;
    }

    void Commander(const QString& nom) const
    {
        QMenu* menu = Menu();
        QVERIFY(menu);
        menu->setActiveAction(Controle<QAction>(menu, nom));
        QTest::keyClick(menu, Qt::Key_Return);
    }

    QStringList Examens() const { return Stockes(contexte.base); }
    const QStringList depart{"GL1 A Lundi2 Analyse", "GL1 B Mardi1 Chimie"};
};

QString Texte(const QWidget* dialogue, const QString& nom)
{
    const QWidget* controle = Controle(dialogue, nom);
    return controle->property(qobject_cast<const QComboBox*>(controle) ? "currentText" : "text").toString();
}

void Cocher(const QWidget* dialogue, const QString& classe, Qt::KeyboardModifiers touches)
{
    auto* liste = Trouver<QListWidget>(dialogue, "List1");
    Cliquer(liste->viewport(), liste->visualItemRect(liste->findItems(classe, Qt::MatchExactly).first()).center(), touches);
    QCoreApplication::processEvents();
}
}

class TestXSaisie2 : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    // Where lessons last 55 minutes, so do the tests: the dialog takes the length that it proposes, also of one that was longer.
    void Un_Examen_Dure_Aussi_Peu_Que_Sa_Seance()
    {
        FenetreExamens s;
        s.contexte.base.Ecrire("UPDATE `Seances_Exam` SET `Horaire2`='08h55' WHERE `Seance`='Lundi1'");
        s.Ouvrir();
        s.fenetre->Choisir(Vue::Classe, "GL1 A");
        for (const auto& [proposee, duree, salle] : {std::tuple("55", "90", "S 2"), {"90", "55", "S 3"}, {"55", "55", "S 2"}}) {
            Dans(
                "XSaisie2", [&] { s.Cliquer_Case("Mardi1"); },
                [&](QWidget* d) {
                    QCOMPARE(Texte(d, "Text1"), proposee);
                    if (Texte(d, "CbMat").isEmpty())
                        Choisir(d, "CbMat", Controle<QComboBox>(d, "CbMat")->itemText(1));
                    Choisir(d, "CbSalle1", salle);
                    Remplir(d, "Text1", "54");
                    QCOMPARE(Message([&] { Cliquer(d, "KiflaXP1"); }), "55 minutes au moins");
                    Remplir(Reprendre(d), "Text1", duree);
                    Cliquer(d, "KiflaXP1");
                    const bool prise = !d->isVisible();
                    d->close();
                    QVERIFY(prise);
                });
            Reprendre(s.fenetre.get());
        }
        s.Cliquer("Valider");
        QCOMPARE(Stockes(s.contexte.base, "Seance, Salle, `Durée`"), QStringList("Mardi1 S 2 55"));
    }

    void Un_Examen_Se_Saisit_Et_S_Enregistre()
    {
        Secretariat s;
        QString matiere;
        s.Saisir("Mardi1", [&](QWidget* d) {
            QCOMPARE(d->windowTitle(), "Classe");
            QCOMPARE(Texte(d, "Text1") + ' ' + Texte(d, "Text2") + ' ' + Texte(d, "Nb") + ' ' + Texte(d, "NS"), "90 08:00 23 13");
            QCOMPARE(Controle<QComboBox>(d, "CbEns1")->findText("Haddad"), -1);
            matiere = Controle<QComboBox>(d, "CbMat")->itemText(1);
            Choisir(d, "CbEns1", "Mrad");
            QCOMPARE(Message([&] { Cliquer(d, "KiflaXP1"); }), "Choisissez d'abord une matière.");
            Choisir(Reprendre(d), "CbMat", matiere);
            QVERIFY(!Texte(d, "Resp").isEmpty() && !Controle(d, "CbEns11")->isEnabled());
            Controle(d, "CbEns1")->setFocus();
            Cliquer(d, "Command2");
            for (const char lettre : {'n', '\'', 'd'})   // the first list keeps its own
                QTest::keyClick(d->focusWidget(), lettre);
            Choisir(d, "CbSalle1", "S 2");
            Choisir(d, "CbSalle3", "S 5");
            Remplir(d, "Text1", "59");
            QCOMPARE(Message([&] { Cliquer(d, "KiflaXP1"); }), "60 minutes au moins");
            Reprendre(d);
            Cliquer(Controle(d, "UpDown1"), {11, 5});
            Controle(d, "Text1")->setFocus();
            QTest::keyClick(d->focusWidget(), Qt::Key_Tab);
            Ecrire(d->focusWidget(), "1O:00");
            QVERIFY(Message([&] { Cliquer(d, "KiflaXP1"); }).startsWith("Le début est une heure"));
            Remplir(Reprendre(d), "Text2", "8h5");
            Cliquer(d, "KiflaXP1");
        });
        QCOMPARE(s.Lignes("Mardi1"), matiere + " | Mrad/N'Diaye | S 2/S 5");
        QVERIFY(s.Bureau().Changed());
        QCOMPARE(s.Examens(), s.depart);

        s.Cliquer("Valider");
        QVERIFY(!s.Bureau().Changed());
        QCOMPARE(Stockes(s.contexte.base, "Seance, `Durée`, Debut, Enseignant2")[1], "Mardi1 69 08:05 N'Diaye");
    }

    // Two hours, and a second supervisor, whose list the button before it opens.
    void Un_Examen_Se_Tape_Sans_Souris()
    {
        Secretariat s;
        s.Saisir("Mardi1", [&](QWidget* d) {
            Choisir(d, "CbMat", Controle<QComboBox>(d, "CbMat")->itemText(1));
            Controle(d, "Resp")->setFocus();
            for (const char* texte : {"", "2", "10", "mrad", "n'diaye", ""}) {
                for (; *texte; ++texte)
                    QTest::keyClick(QApplication::focusWidget(), *texte);
                QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            }
            while (!qobject_cast<QPushButton*>(d->focusWidget()))
                QTest::keyClick(d->focusWidget(), Qt::Key_Tab);
            QTest::keyClick(d->focusWidget(), Qt::Key_Return);
        });
        s.Cliquer("Valider");
        QCOMPARE(Stockes(s.contexte.base, "Seance, `Durée`, Debut, Enseignant1, Enseignant2")[1], "Mardi1 120 10:00 Mrad N'Diaye");
    }

    void Entree_Ne_Change_Et_N_Efface_Rien()
    {
        Secretariat s;
        s.Saisir("Lundi2", [&](QWidget* d) { QTest::keyClick(d->focusWidget(), Qt::Key_Return); });
        QVERIFY(!s.Bureau().Changed());
        s.Saisir("Lundi2", [&](QWidget* d) {
            QTest::keyClick(d->focusWidget(), Qt::Key_Home);
            QCOMPARE(Message([&] { QTest::keyClick(d->focusWidget(), Qt::Key_Return); }), "Choisissez la matière, ou pressez « Effacer »");
            Ecrire(Controle(Reprendre(d), "CbSalle1"), "s 3");   // Haddad is there on Tuesday only
            QCOMPARE(Texte(d, "CbSalle1"), "S 3");
            QTest::keyClick(d, Qt::Key_Escape);
        });
        QCOMPARE(s.Lignes("Lundi2"), "Analyse | Haddad | S 2");
    }

    // GL1 B has Mrad and S 3 at that hour, which Zouari refuses.
    void Qui_Est_Pris_N_Est_Pas_Remplace_Par_Son_Voisin()
    {
        Secretariat s;
        s.contexte.base.Ecrire("UPDATE EXAMEN SET Enseignant1='Mrad' WHERE Seance='Mardi1'");
        s.contexte.base.Ecrire("INSERT INTO Enseignant (Nom) VALUES ('Mrad Sami')");
        s.contexte.base.Ecrire("DELETE FROM Refus");
        s.contexte.base.Ecrire("INSERT INTO Refus (Nom, Tranche, Mardi) VALUES ('Zouari', 1, 1)");
        s.fenetre->Choisir_Nom("GL1 A");
        QStringList choisis;
        s.Saisir("Mardi1", [&](QWidget* d) {
            for (const auto& [liste, lettres] : {std::pair("CbEns1", "mrad"), {"CbSalle1", "s 3"}, {"CbEns1", "zouari"}}) {
                auto* choix = Controle<QComboBox>(d, liste);
                Ecrire(choix, lettres);
                choisis << choix->currentText() << ClavierListes::Explication(choix);
            }
            QTest::keyClick(d, Qt::Key_Escape);
        });
        QCOMPARE(choisis,
            (QStringList{"", "Mrad n'est pas libre à cette heure", "", "S 3 n'est pas libre à cette heure", "",
                "Zouari refuse cette rangée dans l'emploi hebdomadaire (« Souhaits des Enseignants »)"}));
    }

    // The rooms stand side by side.
    void Une_Explication_Laisse_Voir_La_Salle_Suivante()
    {
        Secretariat s;
        s.Saisir("Lundi2", [&](QWidget* d) {
            Ecrire(Controle(d, "CbSalle1"), "xyz");
            QTest::keyClick(d->focusWidget(), Qt::Key_Tab);
            const QWidget* suivante = d->focusWidget();
            QTest::qWait(200);   // it comes back once the focus has gone
            int bulles = 0;
            for (const QWidget* bulle : QApplication::topLevelWidgets())
                if (bulle->inherits("QTipLabel") && bulle->isVisible()) {
                    ++bulles;
                    QVERIFY(!bulle->geometry().intersects({suivante->mapToGlobal(QPoint()), suivante->size()}));
                }
            QCOMPARE(bulles, 1);
            QTest::keyClick(d, Qt::Key_Escape);
        });
    }

    void Un_Examen_Rouvert_Montre_Ce_Qu_Il_A()
    {
        Secretariat s;
        s.Saisir("Lundi2", [&](QWidget* d) {
            Choisir(d, "CbSalle1", "S 5");
            Cliquer(d, "Chk_An");
            QCOMPARE(Texte(d, "CbMat") + ' ' + Texte(d, "CbEns1") + ' ' + Texte(d, "CbSalle1") + ' ' + Texte(d, "Resp"),
                "Analyse Haddad S 5 Keller");
            Cliquer(d, "KiflaXp2");
        });
        QVERIFY(!s.Bureau().Changed());
        s.Saisir("Lundi2", [&](QWidget* d) { Cliquer(d, "KiflaXP3"); });
        QVERIFY(s.Bureau().Changed() && s.Lignes("Lundi2").isEmpty());
        s.Cliquer("KiFlaXP1");
        QCOMPARE(s.Lignes("Lundi2"), "Analyse | Haddad | S 2");
    }

    // Who answers for an exam is typed: in an Arabic window by Arabic names, which lead back to the stored ones.
    void Les_Responsables_Se_Nomment_En_Arabe()
    {
        Secretariat s;
        s.contexte.textes.langue = Langue::Arabe;
        const auto arabe = [&](const QString& nom) { return s.contexte.noms.Traduire_Nom(nom, Noms::Enseignant); };
        s.Saisir("Lundi2", [&](QWidget* d) {
            QVERIFY(arabe("Keller").isRightToLeft());
            QCOMPARE(Texte(d, "Resp"), arabe("Keller"));
            Cliquer(d, "Chk_An");
            QCOMPARE(Texte(d, "Resp"), arabe("Keller"));
            Remplir(d, "Resp", arabe("Keller") + "\\" + arabe("Mrad") + "\\Dupont");
            QVERIFY(Message([&] { Cliquer(d, "KiflaXP1"); }, QMessageBox::No).contains(": Dupont"));
            Remplir(Reprendre(d), "Resp", arabe("Keller") + "، " + arabe("Mrad"));
            Cliquer(d, "KiflaXP1");
        });
        s.Cliquer("Valider");
        QCOMPARE(Stockes(s.contexte.base, "Resp1, Resp2, Resp3")[0], "Keller Mrad");
    }

    void Maj_Clic_Donne_L_Examen_A_Une_Classe()
    {
        Secretariat s;
        s.contexte.base.Ecrire("UPDATE Classe SET Capacite=18");   // both find room
        s.contexte.base.Ecrire("UPDATE EXAMEN SET Resp1=NULL");
        Poser(s.contexte.base, "GL1 A", "Jeudi1", Seance_De("Analyse", "S1", "Jaziri", "08:00"));
        s.Saisir("Lundi2", [&](QWidget* d) {
            QVERIFY(!Controle(d, "List1")->isVisible());
            QCOMPARE(Texte(d, "Resp"), "Jaziri");   // offered, and not typed
            Cliquer(d, "Chk_Com");
            const auto* liste = Controle<QListWidget>(d, "List1");
            QCOMPARE(liste->item(0)->checkState(), Qt::Checked);
            Cliquer(liste->viewport(), {8, liste->visualItemRect(liste->item(0)).center().y()});   // its box
            QCOMPARE(liste->item(0)->checkState(), Qt::Unchecked);
            Cocher(d, "GL1 C", {});
            QVERIFY(Message([&] { Cliquer(d, "KiflaXP1"); }).contains("n'ont pas reçu l'examen : GL1 C."));
            QVERIFY(Reprendre(d)->isVisible());
            QCOMPARE(Message([&] { Cocher(d, "GL1 B", Qt::ShiftModifier); }), "Séance Dupliquée pour GL1 B");
            Reprendre(d);
            Ecrire(Controle(d, "Text1"), "95");
            QVERIFY(Message([&] { Cocher(d, "GL1 C", Qt::ShiftModifier); }).endsWith("changer ici n'y est pas."));
            Reprendre(d);
            QTest::keyClick(d, Qt::Key_Escape);
        });
        QVERIFY(!s.Bureau().Changed());
        QCOMPARE(s.Examens(), (QStringList{s.depart[0], "GL1 B Lundi2 Analyse", s.depart[1], "GL1 C Lundi2 Analyse"}));
        QCOMPARE(Compter(s.contexte.base, "EXAMEN WHERE Seance='Lundi2' AND Commune=1"), 3);   // also for the class that it comes from

        // Who watches changes for all classes that the cell shows, and for no other.
        for (const auto& [vue, nom, ailleurs] : {std::tuple(Vue::Classe, "GL1 A", true), {Vue::Salle, "S 2", false}}) {
            s.fenetre->Choisir(vue, nom);
            QString conseil;
            s.Saisir("Lundi2", [&](QWidget* d) {
                conseil = Texte(d, "Conseil");
                QTest::keyClick(d, Qt::Key_Escape);
            });
            QCOMPARE(conseil.contains("Les surveillants et les salles n'y changent pas."), ailleurs);
        }
    }

    void Un_Enseignant_Recoit_Un_Examen_Et_Refuse_Une_Seance()
    {
        Secretariat s;
        s.fenetre->Choisir(Vue::Enseignant, "Mrad");
        s.Saisir("Mardi1", [&](QWidget* d) {
            QVERIFY(d->windowTitle() == "Enseignant" && Texte(d, "CbEns1") == "Mrad" && !Controle(d, "CbEns1")->isEnabled());
            const auto choisir = [d](const QString& classe) {
                Choisir(d, "CbCl2", classe);
                Choisir(d, "CbMat", Controle<QComboBox>(d, "CbMat")->itemText(1));
            };
            choisir("GL1 B");
            QVERIFY(Message([&] { Cliquer(d, "KiflaXP1"); }).startsWith("Classe : GL1 B occupée : Chimie, S 3, Mardi"));
            Reprendre(d);
            choisir("GL1 C");
            Cliquer(d, "Chk_An");
            QVERIFY(Controle<QComboBox>(d, "CbMat")->count() > 2);   // still those of the class
            Cliquer(d, "KiflaXP1");
        });
        s.Cliquer("Img_Ref(22)");
        QCOMPARE(s.Case("Mercredi3")->Etat().icone, Icone::Refus);
        s.Cliquer("Valider");
        QCOMPARE(Stockes(s.contexte.base, "Classe, Seance, Enseignant1").last(), "GL1 C Mardi1 Mrad");
        QCOMPARE(Compter(s.contexte.base, "Refus_Ex WHERE Nom='Mrad' AND Mercredi=4"), 1);
        QCOMPARE(s.Case("Mercredi3")->Etat().icone, Icone::Refus);
    }

    // The class box is emptied by a click beside it, the subject by the choice of a class: the exam keeps the one and is not lost.
    void Un_Examen_Survit_Aux_Boites_Videes()
    {
        Secretariat s;
        s.fenetre->Choisir(Vue::Salle, "S 2");
        s.Saisir("Lundi2", [&](QWidget* d) {
            Cliquer(d, "Resp");
            QCOMPARE(Texte(d, "CbCl2"), "");
            Remplir(d, "Resp", "Jaziri");
            Cliquer(d, "KiflaXP1");
        });
        s.Saisir("Lundi2", [&](QWidget* d) {
            Choisir(d, "CbCl2", "GL1 C");
            QCOMPARE(Message([&] { Cliquer(d, "KiflaXP1"); }), "Choisissez d'abord une matière.");
            Cliquer(Reprendre(d), "KiflaXp2");
        });
        s.Cliquer("Valider");
        QCOMPARE(Stockes(s.contexte.base, "Classe, Seance, `Matière`, Resp1")[0], "GL1 A Lundi2 Analyse Jaziri");
    }

    void Un_Examen_Se_Glisse_Sauf_Conflit()
    {
        Secretariat s;
        QVERIFY(Message([&] { s.Glisser("Lundi2", "Mardi1"); }).startsWith("Enseignant Haddad occupé par : GL1 B, Chimie, S 3, Mardi"));
        QVERIFY(!s.Bureau().Changed());
        Reprendre(s.fenetre.get());
        s.Glisser("Lundi2", "Jeudi3");
        QVERIFY(s.Lignes("Lundi2").isEmpty() && s.Lignes("Jeudi3").startsWith("Analyse"));

        Base("DSN=MonBrox").Ecrire("UPDATE EXAMEN SET Salle='S 5' WHERE Seance='Lundi2'");
        QVERIFY(Message([&] { s.Cliquer("Valider"); }).contains("un autre poste"));
        QVERIFY(s.Bureau().Changed() && s.Lignes("Jeudi3").startsWith("Analyse"));
        QCOMPARE(s.Examens(), s.depart);
    }

    // The exam of Lundi2 is pushed out of its place by the one of Lundi1, which still runs when the next session begins.
    void Un_Examen_Deloge_Ne_Se_Perd_Pas()
    {
        Secretariat s;
        Poser_Examen(s.contexte.base, {.classe = "GL1 A", .place = "Lundi1", .matiere = "Long", .duree = 180});
        s.fenetre->Choisir_Nom("GL1 A");
        QCOMPARE(s.Lignes("Lundi1"), "Long |  | ");
        s.Glisser("Lundi1", "Lundi2");
        Seance* flottante = s.Bureau().grille.Seance_Flottante();
        QTRY_VERIFY(flottante->isVisible());
        QVERIFY(Message([&] { s.Glisser("Lundi2", "Lundi2"); }).startsWith("Placez d'abord l'examen qui flotte : Analyse"));
        Reprendre(s.fenetre.get());
        QVERIFY(Message([&] { s.Cliquer("Valider"); }, QMessageBox::No).startsWith("L'examen qui flotte n'a pas de place : Analyse"));
        QVERIFY(s.Bureau().Changed() && s.Examens().contains("GL1 A Lundi2 Analyse"));
        Reprendre(s.fenetre.get());
        Glisser(flottante, flottante->rect().center(), s.Case("Jeudi1"));
        s.Cliquer("Valider");
        QCOMPARE(s.Examens(), (QStringList{"GL1 A Lundi2 Long", "GL1 A Jeudi1 Analyse", "GL1 B Mardi1 Chimie"}));
    }

    void L_Examen_Suivant_Commence_Apres_Celui_Qui_Dure()
    {
        Secretariat s;
        Poser_Examen(s.contexte.base, {.classe = "GL1 A", .place = "Mardi1", .matiere = "Long", .duree = 180});
        s.fenetre->Choisir(Vue::Classe, "GL1 A");
        s.Saisir("Mardi2", [](QWidget* d) {
            QCOMPARE(Texte(d, "Text2"), "11:00");
            Choisir(d, "CbMat", Controle<QComboBox>(d, "CbMat")->itemText(1));
            Remplir(d, "Text2", "09:45");
            QVERIFY(Message([&] { Cliquer(d, "KiflaXP1"); }).startsWith("Classe : GL1 A occupée : Long"));
            Cliquer(Reprendre(d), "KiflaXp2");
        });
    }

    void La_Cellule_Flottante_Se_Modifie_Et_Change_De_Classe()
    {
        Secretariat s;
        s.Glisser("Lundi2", "Lundi2");
        s.fenetre->Choisir_Nom("GL1 B");
        Seance* flottante = s.Bureau().grille.Seance_Flottante();
        QTRY_VERIFY(flottante->isVisible());
        Dans(
            "XSaisie2", [&] { Cliquer(flottante, flottante->rect().center()); },
            [](QWidget* d) {
                Choisir(Reprendre(d), "CbSalle1", "S 5");
                Cliquer(d, "KiflaXP1");
            });
        Reprendre(s.fenetre.get());
        Glisser(flottante, flottante->rect().center(), s.Case("Jeudi1"));
        QTest::keyClick(s.Case("Jeudi1"), Qt::Key_Plus);
        s.Cliquer("Valider");
        QVERIFY(!flottante->isVisible());
        QCOMPARE(Stockes(s.contexte.base, "Classe, Seance, Salle, `Durée`, Debut"),
            (QStringList{"GL1 A Lundi2 S 2 90 09:45", "GL1 B Mardi1 S 3 90 08:00", "GL1 B Jeudi1 S 5 120 08:00"}));
    }

    void Le_Menu_Copie_Colle_Et_Vide()
    {
        Secretariat s;
        QVERIFY(!Controle<QAction>(s.fenetre.get(), "Coller")->isEnabled());
        s.Commander("Copier");
        QCOMPARE(QGuiApplication::clipboard()->text() + "\r\n", Fichiers::Lire_Texte(Fichiers::Chemin("Seine.tmp")));
        s.fenetre->Choisir(Vue::Classe, "GL1 B");
        s.Cliquer("ChK_Vide");
        QVERIFY(Message([&] { s.Commander("Coller"); }, QMessageBox::Yes).contains("Haddad occupé par : GL1 A, Analyse"));
        Reprendre(s.fenetre.get());
        QVERIFY(s.Bureau().Changed() && s.Case("Jeudi1")->isVisible());
        s.Cliquer("Valider");
        QCOMPARE(s.Examens(), (QStringList{s.depart[0], "GL1 B Lundi2 Analyse"}));

        QVERIFY(Message([&] { s.Commander("Vider_Session"); }, QMessageBox::No).contains("Semestre 1, 1ère Sem. d'Examens"));
        QCOMPARE(s.Examens().size(), 2);
        Reprendre(s.fenetre.get());
        Message([&] { s.Commander("Vider_Session"); }, QMessageBox::Yes);
        QVERIFY(s.Examens().isEmpty() && s.Lignes("Lundi2").isEmpty() && !s.Bureau().Changed());
    }

    void La_Touche_Menu_Ouvre_Le_Menu()
    {
        Secretariat s;
        const auto* menu = Controle<QMenu>(s.fenetre.get(), "Menu");
        QContextMenuEvent touche(QContextMenuEvent::Keyboard, {}, {}, {});   // as the desktop tells it
        QApplication::sendEvent(s.Case("Lundi2"), &touche);
        QVERIFY(menu->isVisible());
    }

    void Vider_La_Semaine_Dit_Combien_Et_Garde_Une_Copie()
    {
        Secretariat s;
        for (const char* classe : {"GL1 A", "GL1 B"})   // entered elsewhere, since the window was opened
            s.Poser({.classe = classe, .place = "Jeudi1", .matiere = "Droit", .commune = true});
        s.Poser({.classe = "GL1 A", .place = "Jeudi1", .matiere = "Droit", .semaine = SemaineExamen::Examen2});
        const QString copie = s.banc.Chemin("Backup");
        Fichiers::Ecrire(copie, "in the way");
        const QString dit = Message([&] { s.Commander("Vider_Session"); }, QMessageBox::Yes);
        QVERIFY2(dit.contains("Examens concernés : 3, classes : 2") && dit.contains("rien n'est changé"), qPrintable(dit));
        QCOMPARE(s.Examens().size(), 5);

        QFile::remove(copie);
        Reprendre(s.fenetre.get());
        Message([&] { s.Commander("Vider_Session"); }, QMessageBox::Yes);
        QCOMPARE(s.Examens(), QStringList("GL1 A Jeudi1 Droit"));
        s.Commander("Vider_Session");   // a question would stop here, and a copy of the emptied week take the place of the good one
        QCOMPARE(QDir(copie).entryList({"*.mdb"}), QStringList("Brox_000.mdb"));
        for (const QString& gardee : {copie + "/Brox_000.mdb", s.banc.Chemin("Brox.Bak")})
            QCOMPARE(Compter(Base::Fichier(gardee), "EXAMEN"), 5);
    }
};

ESSAI(TestXSaisie2)
#include "test_xsaisie2.moc"
