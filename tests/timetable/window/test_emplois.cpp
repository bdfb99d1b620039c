#include "common/run/Cles.h"
#include "controls/week/GrilleSemaine.h"
#include "tests/Essai.h"
#include "tests/timetable/window/FenetreEmplois.h"
#include "timetable/window/ActesSeances.h"

#include <QCalendarWidget>
#include <QCheckBox>
#include <QClipboard>
#include <QInputDialog>
#include <QListWidget>
#include <QProcess>
#include <QRadioButton>
#include <QScrollBar>
#include <QWindow>

class TestEmplois : public QObject
{
    Q_OBJECT

private slots:
    void Montre_Ce_Qui_Est_Choisi()
    {
        FenetreEmplois poste;
        const QString premiere = poste.Trouver<QComboBox>("Combo2")->currentText();
        QCOMPARE(poste.Texte("Label4"), premiere);
        QVERIFY(poste.Montrees(Semestre::Classe, premiere) > 10);

        poste.Choisir("Combo2", poste.Trouver<QComboBox>("Combo2")->itemText(3));
        const QString classe = poste.Trouver<QComboBox>("Combo2")->currentText();
        QVERIFY(classe != premiere);
        QCOMPARE(poste.Texte("Label4"), classe);
        QVERIFY(poste.Montrees(Semestre::Classe, classe) > 10);

        poste.Choisir("Combo3", "Semestre 2");
        QCOMPARE(poste.Texte("Label11"), "2");
        QCOMPARE(poste.Texte("Label8"), "01 février 2027");
        QVERIFY(poste.Montrees(Semestre::Classe, classe) > 10);

        for (const auto& [bouton, genre] :
            {std::pair{"Enseignant", Semestre::Enseignant}, {"Salle", Semestre::Salle}, {"Matière", Semestre::Matiere}}) {
            poste.Cliquer(bouton);
            const QString nom = poste.Trouver<QComboBox>("Combo2")->currentText();
            QVERIFY2(poste.Montrees(genre, nom) > 0, bouton);
        }
    }

    // After a look at a teacher, the next change goes to the class that the user was working on.
    void Revient_A_Qui_Etait_Montre()
    {
        FenetreEmplois poste;
        const QComboBox* noms = poste.Trouver<QComboBox>("Combo2");
        QStringList montres;
        for (const int tour : {1, 2})
            for (const char* genre : {"Classe", "Enseignant", "Salle", "Matière"}) {
                poste.Cliquer(genre);
                if (tour == 1)
                    poste.fenetre->Choisir_Nom(noms->itemData(3).toString());
                montres << poste.Texte("Label4");
            }
        QCOMPARE(montres.mid(4), montres.mid(0, 4));
        poste.Cliquer("ImgRaz");   // all names again
        QCOMPARE(noms->currentIndex(), 3);
    }

    void Echap_Demande_Avant_D_Inverser_Une_Semaine()
    {
        FenetreEmplois poste;
        poste.Cliquer("Enseignant");
        const Semaine& semaine = poste.fenetre->Montre().semaine;
        const Icones avant = semaine.icones;
        for (const auto touche : {Qt::NoModifier, Qt::ShiftModifier}) {
            const auto presser = [&] { QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Escape, touche); };
            QVERIFY(Message(presser, QMessageBox::No).contains(poste.fenetre->Montre().vue.nom));
            QVERIFY(semaine.icones == avant && !poste.fenetre->Changed());
        }
        Message([&] { QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Escape); }, QMessageBox::Yes);
        QVERIFY(semaine.icones != avant && poste.fenetre->Changed());
        Message([&] { poste.fenetre->close(); }, QMessageBox::No);
    }

    // A timetable can be given out for one week, with a message.
    void Porte_Ses_Dates_Et_Un_Message()
    {
        FenetreEmplois poste;
        Dans(
            "XDate", [&] { poste.Cliquer("Label10"); },
            [](QWidget* dialogue) {
                dialogue->findChild<QCalendarWidget*>()->setSelectedDate({2026, 10, 15});
                static_cast<QDialog*>(dialogue)->accept();
            });
        QCOMPARE(poste.Texte("Label8") + poste.Texte("Label10"),
            "12 octobre 2026"
            "17 octobre 2026");
        auto* ligne = poste.Trouver("Lab_Ram")->parentWidget();   // still empty
        const auto cliquer = [&] { QTest::mouseClick(ligne, Qt::LeftButton, {}, QPoint(ligne->width() / 3, 5)); };
        Dans({}, cliquer, [](QWidget* dialogue) {
            auto* question = qobject_cast<QInputDialog*>(dialogue);
            question->setTextValue("Visite du centre");
            question->accept();
        });
        QCOMPARE(poste.Texte("Lab_Ram"), "Visite du centre");
        poste.Choisir("Combo3", "Semestre 2");
        QCOMPARE(poste.Texte("Label8"), "01 février 2027");
    }

    void Va_De_Semaine_En_Semaine()
    {
        FenetreEmplois poste(true, [](Contexte& contexte) {
            contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=date('now', '-9 days'), `Fin`=date('now', '+90 days') WHERE `Ident`=1");
            contexte.base.Ecrire(
                "UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour`=strftime('%d/%m', 'now', 'weekday 0', '+4 days')");   // next Thursday
        });
        const QDate lundi = Debut_Semaine(QDate::currentDate(), 0);
        const EmploiMontre& emploi = poste.fenetre->Montre();
        QCOMPARE(emploi.Date_Semaine(), lundi);
        const int numero = poste.Texte("Semaine_Paire").section(' ', 0, 0).toInt();
        QVERIFY(!poste.Trouver("Ferie(3)")->isVisible());
        poste.Cliquer("Image2");
        QCOMPARE(emploi.Date_Semaine(), lundi.addDays(7));
        QCOMPARE(poste.Texte("Semaine_Paire").section(' ', 0, 0).toInt(), numero + 1);
        QVERIFY(poste.Trouver("Ferie(3)")->isVisible());
        QVERIFY(!poste.Trouver("Ferie(2)")->isVisible());
        poste.Cliquer("Image4");
        QCOMPARE(emploi.Date_Semaine(), lundi);
    }

    void Garde_Semaine_Et_Horaires_Quand_Un_Autre_Poste_Change_Une_Periode()
    {
        const FenetreEmplois poste;
        poste.fenetre->Choisir_Semaine({2026, 11, 11});
        poste.Cliquer("Command2");
        Base("DSN=MonBrox").Ecrire("UPDATE `Tranche` SET `Fin`=date(`Fin`, '+7 days')");
        poste.fenetre->Raf_Memoire();
        QCOMPARE(poste.Texte("Label8"), "09 novembre 2026");
        QCOMPARE(poste.fenetre->Montre().Horaire(), 2);
    }

    // A click on the start of a session: its teacher was there. A second one takes it back.
    void Pointe_Les_Presences()
    {
        FenetreEmplois poste(true, [](Contexte& contexte) {
            contexte.reglages.Ecrire(Cles::Montrer_Heure, 1);
            contexte.base.Ecrire("DELETE FROM `Présence`");
            contexte.base.Ecrire("UPDATE `Emplois` SET `NewNature`='00', `Enseignant2`='', `Enseignant3`='' WHERE `Seance`='Lundi2'");
        });
        auto* seance = poste.Trouver<Seance>("Seance1(1)");
        const QString enseignant = seance->Montree().seine.Enseignant();
        QTest::mouseClick(seance, Qt::LeftButton, {}, QPoint(14, 8));
        QVERIFY(seance->Montree().Presence);
        const Lignes lignes = poste.contexte.base.Lire("SELECT `Nom`, `Seance`, `Jour` FROM `Présence`");
        QCOMPARE(lignes.Nombre(), 1);
        QCOMPARE(lignes[0].Texte(0) + lignes[0].Texte(1), enseignant + "Lundi2");
        QCOMPARE(lignes[0].Date(2), Debut_Semaine(QDate::currentDate(), 0));
        Base autre("DSN=MonBrox");
        autre.Ecrire("CREATE TABLE `Copie` AS SELECT * FROM `Présence`");
        Message([&] { QTest::mouseClick(seance, Qt::LeftButton, {}, QPoint(14, 8)); }, QMessageBox::Yes);
        QVERIFY(!seance->Montree().Presence);

        // A colleague marks it, too. The click that brings the window back is for what was seen before.
        poste.fenetre->showMinimized();
        QTRY_VERIFY(!QGuiApplication::focusWindow());
        autre.Ecrire("INSERT INTO `Présence` SELECT * FROM `Copie`");
        poste.fenetre->showNormal();
        poste.fenetre->activateWindow();
        QTRY_COMPARE(QGuiApplication::focusWindow(), poste.fenetre->windowHandle());
        QTest::mouseClick(seance, Qt::LeftButton, {}, QPoint(14, 8));
        QCOMPARE(poste.Compter("Présence"), 1);

        // Left open over the weekend, behind another window: a click on last week's lesson must not change this week's.
        const QDate jour = QDate::currentDate(), avant = jour.addDays(-7);
        EmploiMontre& emploi = poste.fenetre->Montre();
        poste.fenetre->Choisir_Semaine(avant);
        QVERIFY(!emploi.Est_Passee(avant));   // as it was then
        const Reponses reponses;
        const QPoint heure(14, 8), milieu = seance->rect().center();
        const auto revenir = [&](const QPoint& point, const QStringList& clic) {
            const QPoint ou = seance->mapToGlobal(point);
            QWidget devant;
            devant.setGeometry(ou.x() + 300, ou.y() + 300, 200, 100);
            devant.show();
            QVERIFY(QTest::qWaitForWindowActive(&devant));
            // Later than a double click.
            QCOMPARE(QProcess::execute(
                         "xdotool", QStringList{"mousemove", QString::number(ou.x()), QString::number(ou.y()), "sleep", "0.5"} + clic),
                0);
            QTRY_VERIFY(poste.fenetre->isActiveWindow() && !QApplication::activeModalWidget());
            QCOMPARE(poste.Compter("Présence"), 1);
            QCOMPARE(emploi.Date_Semaine(), Debut_Semaine(jour, 0));
        };
        revenir(heure, {"click", "1"});
        revenir(milieu, {"click", "1"});
        QCOMPARE(reponses.dites.size(), 1);   // it is told once

        // The roll that a click calls is that of the week behind it.
        poste.fenetre->Choisir_Semaine(avant);
        QVERIFY(!emploi.Est_Passee(avant));
        Dans(
            "Etudiant",
            [&] {
                revenir(milieu, {"keydown", "ctrl", "click", "1", "keyup", "ctrl"});
            },
            [&](QWidget* appel) {
                QCOMPARE(emploi.Date_Semaine(), Debut_Semaine(avant, 0));
                appel->close();
            });
        QCOMPARE(reponses.dites.size(), 2);

        // Left open in front of all others, it is not activated again.
        poste.fenetre->Choisir_Semaine(avant);
        QVERIFY(!emploi.Est_Passee(avant));
        QTest::mouseClick(seance, Qt::LeftButton, {}, heure);
        QCOMPARE(poste.Compter("Présence"), 1);
        QCOMPARE(emploi.Date_Semaine(), Debut_Semaine(jour, 0));
        QCOMPARE(reponses.dites.size(), 3);
        // Who goes back to last week means it.
        poste.fenetre->Choisir_Semaine(avant);
        QVERIFY(!emploi.Est_Passee(avant));
        poste.fenetre->Choisir_Semaine(jour);
        poste.fenetre->Choisir_Semaine(avant);
        QTest::mouseClick(seance, Qt::LeftButton, {}, heure);
        QCOMPARE(poste.Compter("Présence"), 2);
        QCOMPARE(reponses.dites.size(), 3);
    }

    void Garde_Ce_Que_L_Utilisateur_Prefere()
    {
        FenetreEmplois poste;
        const auto vides = [&] {
            const auto seances = poste.fenetre->findChildren<Seance*>();
            return std::count_if(seances.begin(), seances.end(), [](const Seance* s) { return s->isVisible() && s->Montree().Vide(); });
        };
        QVERIFY(vides() > 0);
        poste.Cliquer("ChK_Vide");
        QCOMPARE(vides(), 0);
        QWindow* clavier = poste.fenetre->windowHandle();
        QTest::keyClick(clavier, Qt::Key_F6);
        QTest::keyClick(clavier, Qt::Key_F6);
        QTest::keyPress(clavier, Qt::Key_Shift);
        QTest::keyPress(clavier, Qt::Key_F6, Qt::ShiftModifier);
        QTest::keyRelease(clavier, Qt::Key_Shift);   // the hand leaves it first
        QTest::keyRelease(clavier, Qt::Key_F6);
        QCOMPARE(poste.Trouver<QCheckBox>("Grille")->text(), "Grille2");
        poste.Choisir("Combo3", "Semestre 2");
        poste.fenetre->close();

        const Reglages& reglages = poste.contexte.reglages;
        QCOMPARE(reglages.Lire(u"Settings", u"Montrer_Vide"), "0");
        QCOMPARE(reglages.Lire(u"Settings", u"Montrer_Type", "never written"), "never written");
        poste.Ouvrir(false);
        QCOMPARE(vides(), 0);
        QCOMPARE(poste.Texte("Label11"), "2");
        QCOMPARE(poste.Trouver<QCheckBox>("Grille")->text(), "Grille2");
    }

    void Relit_Les_Conges()
    {
        FenetreEmplois poste(true, [](Contexte& contexte) { contexte.base.Ecrire("UPDATE `Conges` SET `Nom`=''"); });
        QVERIFY(!poste.Trouver("Ferie(2)")->isVisible());
        poste.contexte.base.Ecrire("UPDATE `Conges` SET `Nom`='Fête'");
        poste.fenetre->Rafraichir();
        QVERIFY(poste.Trouver("Ferie(2)")->isVisible());
    }

    // What cannot be read is not replaced by the timetable that was shown before.
    void Ne_Montre_Rien_De_Faux()
    {
        FenetreEmplois poste;
        Base autre("DSN=MonBrox");
        autre.Ecrire("ALTER TABLE `Emplois` RENAME TO `Perdue`");
        QTimer::singleShot(100, [] { QApplication::activeModalWidget()->close(); });
        auto* noms = poste.Trouver<QComboBox>("Combo2");
        noms->setCurrentIndex(1);
        const auto visible = [&] {
            const auto seances = poste.fenetre->findChildren<Seance*>();
            return std::any_of(seances.begin(), seances.end(), [](const Seance* s) { return s->isVisible(); });
        };
        QVERIFY(!visible() && !poste.Trouver("Seance1(0)")->isEnabled());
        autre.Ecrire("ALTER TABLE `Perdue` RENAME TO `Emplois`");
        poste.fenetre->Actes().Effacer_Totalite_Classe();
        QVERIFY(!poste.fenetre->Changed());   // what was not read is not stored as empty
        noms->setCurrentIndex(0);
        QVERIFY(visible() && poste.Trouver("Seance1(0)")->isEnabled());
    }

    void Se_Rafraichit_Apres_Une_Autre_Fenetre()
    {
        FenetreEmplois poste;
        const QString classe = poste.Trouver<QComboBox>("Combo2")->currentText();
        QVERIFY(!poste.Trouver<Seance>("Seance1(0)")->Montree().Vide());
        QLabel autre("another window");
        autre.show();
        QVERIFY(QTest::qWaitForWindowActive(&autre));
        poste.contexte.base.Ecrire("DELETE FROM `Emplois` WHERE `Classe`=?", {classe});
        poste.fenetre->activateWindow();
        QTRY_VERIFY(poste.Trouver<Seance>("Seance1(0)")->Montree().Vide());
    }

    // What another station has written meanwhile is read; what was typed and chosen here stays.
    void Se_Rafraichit_Apres_Un_Autre_Programme()
    {
        FenetreEmplois poste;
        auto* seance = poste.Trouver<Seance>("Seance2(1)");
        poste.fenetre->findChild<GrilleSemaine*>()->Choisir(Position{2, 2});
        Dans(
            {}, [&] { poste.Cliquer("Label4"); },
            [](QWidget* dialogue) {
                auto* question = qobject_cast<QInputDialog*>(dialogue);
                question->setTextValue("Conseil");
                question->accept();
            });
        Base("DSN=MonBrox").Ecrire("DELETE FROM `Emplois`");
        QVERIFY(!seance->Montree().Vide());
        const auto sortir = [&] {
            QTRY_COMPARE(QGuiApplication::focusWindow(), poste.fenetre->windowHandle());   // a dialog has just closed
            poste.fenetre->showMinimized();
            QTRY_VERIFY(!QGuiApplication::focusWindow());
        };
        const auto revenir = [&] {
            poste.fenetre->showNormal();
            poste.fenetre->activateWindow();
        };
        sortir();
        revenir();
        QTRY_VERIFY(seance->Montree().Vide());
        QVERIFY(seance->Etat().selectionnee);
        QCOMPARE(poste.Texte("Label4"), "Conseil");
        const QString classe = poste.fenetre->Montre().vue.nom;
        poste.fenetre->Choisir_Tranche(1);
        QCOMPARE(poste.Texte("Label4"), classe);

        sortir();
        Base("DSN=MonBrox").Ecrire("UPDATE `Classe` SET `Nom`='GL9' WHERE `Nom`=?", {classe});
        Base("DSN=MonBrox").Ecrire("UPDATE `Emplois` SET `Classe`='GL9' WHERE `Classe`=?", {classe});
        const Reponses reponses;
        revenir();
        QTRY_VERIFY(reponses.dites.value(0).contains("« " + classe + " » a été renommé"));
        QCOMPARE(poste.fenetre->Montre().vue.nom, classe);   // no other one comes in its place unseen
        QVERIFY(poste.Trouver<QComboBox>("Combo2")->findText("GL9") >= 0);
    }

    // "Ramadan" was shown last, and its own program has taken it out: before the window opens, and while it is open.
    void Revient_Du_Ramadan_Au_Semestre_Courant()
    {
        const QDate jour = QDate::currentDate();
        for (const bool ouverte : {false, true}) {
            FenetreEmplois poste(false, [&](Contexte& contexte) {
                contexte.base.Ecrire("DELETE FROM `Tranche`");
                for (const auto& [numero, debut, fin] : {std::tuple{1, -150, -40}, {2, -30, 60}, {3, -20, -1}})
                    if (numero < 3 || ouverte)
                        contexte.base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Debut`, `Fin`) VALUES (?, ?, ?)",
                            {numero, jour.addDays(debut), jour.addDays(fin)});
                contexte.reglages.Ecrire(Cles::Tranche, 3);
            });
            QCOMPARE(poste.fenetre->Montre().vue.tranche, ouverte ? 3 : 2);
            poste.contexte.base.Ecrire("DELETE FROM `Tranche` WHERE `Ident`=3");
            poste.fenetre->Rafraichir();
            QCOMPARE(poste.fenetre->Montre().vue.tranche, 2);
        }
    }

    void Ne_Montre_A_Un_Enseignant_Que_Ce_Qui_Le_Concerne()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) {
            contexte.Locale = false;
            contexte.utilisateur.domaine = Utilisateur::Normal;
            contexte.utilisateur.User = "Trabelsi";
            contexte.base.Ecrire("DELETE FROM `Refus`");
        });
        auto* noms = poste.Trouver<QComboBox>("Combo2");
        QCOMPARE(noms->count(), 1);
        QCOMPARE(noms->currentText(), "Trabelsi");
        // What he refuses he tells himself.
        poste.Cliquer("Img_Ref(1)");
        poste.Cliquer("Valider");
        QCOMPARE(poste.contexte.base.Lire("SELECT `Lundi` FROM `Refus` WHERE `Nom`='Trabelsi'")[0].Entier(0), 2);
        QVERIFY(!poste.Trouver("Salle")->isEnabled());
        poste.Cliquer("Classe");
        const auto semestre = poste.contexte.semestres.Lire(poste.contexte.base, 1);
        QVERIFY(noms->count() > 0);
        for (int i = 0; i < noms->count(); ++i) {
            const auto& lignes = semestre->De(Semestre::Enseignant, "Trabelsi");
            QVERIFY(std::any_of(lignes.begin(), lignes.end(), [&](int l) { return (*semestre)[l].classe == noms->itemText(i); }));
        }
    }

    void Restreint_La_Liste()
    {
        FenetreEmplois poste;
        auto* noms = poste.Trouver<QComboBox>("Combo2");
        const int tous = noms->count();
        poste.Cliquer("ImgEx");
        auto* liste = poste.Trouver<QListWidget>("ListEx");
        for (int rang : {2, 5})
            QTest::mouseClick(liste->viewport(), Qt::LeftButton, Qt::ControlModifier, liste->visualItemRect(liste->item(rang)).center());
        const QString deuxieme = liste->item(5)->text();
        poste.Cliquer("ImgRaz");
        QCOMPARE(noms->count(), 3);   // with the one that is shown
        QCOMPARE(poste.fenetre->focusWidget(), noms);
        QVERIFY(noms->isVisible() && noms->findText(deuxieme) >= 0);
        poste.fenetre->Rafraichir();
        QCOMPARE(noms->count(), 3);
        poste.contexte.base.Ecrire("UPDATE `Classe` SET `Nom` = 'Ex ' || `Nom`");
        poste.fenetre->Rafraichir();
        QCOMPARE(noms->count(), tous);   // none of the picked names is left
    }

    // Whoever clicks a box types the next name: its blank would untick "avec eMail", or press "Aff. Salles" again.
    void Un_Clic_Laisse_Le_Clavier_Aux_Noms()
    {
        FenetreEmplois poste;
        poste.Cliquer("Chk_Dido");
        poste.Cliquer("Image7");
        for (const char* panneau : {"KiFlaXP13", "Chk_Excel"})
            QVERIFY2(poste.Trouver(panneau)->isVisible(), panneau);
        QStringList prennent;
        for (const Vue::Genre genre : {Vue::Classe, Vue::Enseignant}) {
            poste.fenetre->Choisir(genre);
            for (const auto* bouton : poste.fenetre->findChildren<QAbstractButton*>())
                if (bouton->isVisible() && bouton->focusPolicy() & Qt::ClickFocus && !qobject_cast<const QRadioButton*>(bouton))
                    prennent << bouton->objectName();
        }
        QCOMPARE(prennent, QStringList());   // over a radio button a name begins, as over the grid

        poste.fenetre->Choisir(Vue::Classe);
        poste.Trouver("Combo2")->setFocus();
        poste.Cliquer("KiFlaXP13");   // what it changes locks the names
        QVERIFY(qobject_cast<Seance*>(poste.fenetre->focusWidget()));
    }

    // The week of a teacher beside that of a class, whose edits stay.
    void Montre_Un_Enseignant_A_Part()
    {
        FenetreEmplois poste;
        const QString classe = poste.Texte("Label4"), enseignant = poste.Trouver<Seance>("Seance1(1)")->Montree().seine.Enseignant();
        poste.fenetre->fLock();
        poste.fenetre->Montrer_Emp_Ens(enseignant);
        QWidget* image = Fenetre("Frm_Img_Ens");
        QVERIFY(image);
        QCOMPARE(image->windowTitle(), enseignant);
        QVERIFY(QTest::qWaitForWindowExposed(image));
        QTRY_VERIFY(image->geometry().top() > 0 && image->frameGeometry().top() == 0);       // its title bar can be reached
        QCOMPARE(image->windowHandle()->transientParent(), poste.fenetre->windowHandle());   // a click on the week does not bury it
        QImage contenu = image->grab().toImage();
        QVERIFY(contenu.pixelColor(contenu.width() / 2, 3) != contenu.pixelColor(contenu.width() / 2, contenu.height() - 3));
        QCOMPARE(poste.Texte("Label4"), classe);
        QVERIFY(poste.fenetre->Changed());
        QVERIFY(!QGuiApplication::clipboard()->image().isNull());
        poste.fenetre->funLock();
        image->move(200, 100);
        QTRY_COMPARE(image->pos(), QPoint(200, 100));
        poste.fenetre->close();
        QCOMPARE(poste.contexte.reglages.Lire(Cles::xFen), 3000);
    }

    // Taken by its ground, the panel stays where it is dropped until the layout of the window changes.
    void Deplace_Le_Panneau()
    {
        FenetreEmplois poste;
        auto* panneau = poste.Trouver("PictCmd");
        auto* fond = qobject_cast<QScrollArea*>(panneau)->widget();
        const QPoint avant = panneau->pos(), prise = fond->mapToGlobal(QPoint(3, 3));
        QTest::mousePress(fond, Qt::LeftButton, {}, {3, 3});
        for (int pas = 1; pas <= 3; ++pas)
            QTest::mouseMove(fond, fond->mapFromGlobal(prise - QPoint(100, -20) * pas));
        QTest::qWait(50);
        QCOMPARE(panneau->pos(), avant - QPoint(300, -60));
        QTest::mouseMove(fond, fond->mapFromGlobal(prise - QPoint(300, 5000)));
        QCOMPARE(panneau->y(), 0);   // it stays in sight
        QTest::mouseRelease(fond, Qt::LeftButton, {}, {3, 3});
    }

    // On a small screen the strip holds all that a teacher's week needs; when it has to scroll, it does so one way only.
    void La_Bande_Empile_Ses_Sections()
    {
        for (const bool rattrapages : {false, true}) {
            FenetreEmplois poste(rattrapages);
            poste.Cliquer("Enseignant");
            poste.fenetre->showMaximized();
            auto* panneau = poste.Trouver<QScrollArea>("PictCmd");
            QTRY_VERIFY(panneau->width() > panneau->height());
            QTRY_VERIFY(panneau->widget()->minimumSizeHint().width() <= 1366);
            std::vector<QRect> prises;
            for (const QWidget* section : panneau->widget()->findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
                if (section->isHidden())
                    continue;
                QTRY_VERIFY(panneau->viewport()->rect().contains(section->geometry()));
                QVERIFY(std::ranges::none_of(prises, [&](const QRect& prise) { return prise.intersects(section->geometry()); }));
                prises.push_back(section->geometry());
            }
            const int hauteur = panneau->viewport()->height();
            panneau->setMaximumWidth(800);
            QTRY_VERIFY(panneau->horizontalScrollBar()->isVisible());
            QTRY_COMPARE(panneau->viewport()->height(), hauteur);
        }
    }

    // Until another one is pressed, the keys act on the first session of the week.
    void La_Premiere_Seance_Est_Courante_Des_L_Ouverture()
    {
        FenetreEmplois poste(true);
        const Semaine& semaine = poste.fenetre->Montre().semaine;
        poste.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
            ColonnesSeance::Valeurs(semaine[{1, 1}].seine, "GL1 A", {1, 1}, poste.fenetre->Montre().vue.tranche)
                + QVariantList{semaine.dates[0]});
        poste.contexte.base.Ecrire("DELETE FROM `Emplois`");
        const int avant = poste.Compter("Ratrap");
        poste.Ouvrir(true);
        QVERIFY(poste.Trouver<Seance>("Seance1(0)")->Montree().RattrapageL);
        poste.Trouver("Seance1(0)")->setFocus();
        poste.Trouver("Frame5")->show();   // lies over it
        for (const int reste : {avant, avant - 1}) {
            QTest::keyClick(poste.fenetre->windowHandle(), Qt::Key_Delete, Qt::KeypadModifier);   // there are two such keys
            QCOMPARE(poste.Compter("Ratrap"), reste);
            poste.Trouver("Frame5")->hide();
        }
    }

    void Une_Lettre_Mene_A_La_Liste_Des_Noms()
    {
        FenetreEmplois poste;
        for (const char16_t lettre : {u'M', u'\u0645'}) {
            poste.Trouver("Seance1(0)")->setFocus();
            QTest::sendKeyEvent(QTest::Click, poste.fenetre->windowHandle(), Qt::Key(lettre), QString(lettre), Qt::NoModifier);
            QCOMPARE(poste.fenetre->focusWidget()->objectName(), "Combo2");
        }
        const auto taper = [&](const char* nom) {
            for (const char lettre : QByteArray(nom).toLower())
                QTest::keyClick(poste.fenetre->focusWidget(), lettre);
        };
        for (const char* nom : {"GL1 E", "RT1 B"}) {   // its first letter counts, too
            poste.Trouver("Seance1(0)")->setFocus();
            taper(nom);
            QCOMPARE(poste.Texte("Label4"), nom);
        }
        poste.Cliquer("Enseignant");   // as soon as it is said whose week is meant
        taper("Haddad");
        QCOMPARE(poste.Trouver<QComboBox>("Combo2")->currentText(), "Haddad");
        poste.fenetre->fLock();   // edits wait: no other week can be shown
        poste.Trouver("Seance1(0)")->setFocus();
        QVERIFY(Message([&] { taper("g"); }).startsWith("Validez ou annulez d'abord"));
    }

    // Places that are not shown come up where they are clicked, covered sessions while the right button is held.
    void Repond_Sur_Le_Fond()
    {
        FenetreEmplois poste(false, [](Contexte& contexte) { contexte.base.Ecrire("DELETE FROM `Emplois`"); });
        poste.Cliquer("ChK_Vide");
        auto* place = poste.Trouver("Seance2(1)");
        QVERIFY(!place->isVisible());
        const QPoint point = place->geometry().center(), avant = place->pos();
        QTest::mouseClick(place->parentWidget(), Qt::LeftButton, {}, point);
        QVERIFY(place->isVisible() && !poste.Trouver("Seance2(2)")->isVisible());
        const QPoint fond(poste.Trouver("Seance2(0)")->x() - 2, 60);
        QTest::mousePress(place->parentWidget(), Qt::RightButton, {}, fond);
        QVERIFY(place->x() > avant.x());
        QTest::mouseRelease(place->parentWidget(), Qt::RightButton, {}, fond);
        QCOMPARE(place->pos(), avant);
        QVERIFY(place->isVisible());
    }

    // An empty file, and a window that is lower than the grid.
    void Tient_Dans_Toute_Fenetre()
    {
        FenetreEmplois poste;
        poste.fenetre->resize(900, 400);
        auto* defilement = poste.Trouver("Seance1(0)")->parentWidget()->parentWidget()->parentWidget();
        auto* barre = qobject_cast<QScrollArea*>(defilement)->verticalScrollBar();
        QTRY_VERIFY(barre->maximum() > 0);
        const QPoint entete = poste.Trouver("Tasouira1")->mapToGlobal(QPoint());
        barre->setValue(barre->maximum());
        QCOMPARE(poste.Trouver("Tasouira1")->mapToGlobal(QPoint()), entete);
        QVERIFY(poste.Trouver("Valider")->isVisible());

        // Maximised, the panel lies below the grid.
        auto *panneau = poste.Trouver("PictCmd"), *grille = poste.Trouver("Tasouira1")->parentWidget();
        const auto sous_la_grille
            = [&] { return panneau->mapTo(poste.fenetre.get(), QPoint()).y() > grille->mapTo(poste.fenetre.get(), QPoint()).y(); };
        QVERIFY(!sous_la_grille());
        poste.fenetre->showMaximized();
        QTRY_VERIFY(sous_la_grille());
        poste.fenetre->showNormal();
        QTRY_VERIFY(!sous_la_grille());

        for (const char* table : {"Classe", "Enseignant", "Salle", "Tranche", "TypeSeance", "Seances"})
            poste.contexte.base.Ecrire("DELETE FROM " + Base::Nom(table));
        QTimer::singleShot(300, [] {   // no row starts with the afternoon
            if (QWidget* message = QApplication::activeModalWidget())
                message->close();
        });
        poste.Ouvrir(false);
        poste.Cliquer("Enseignant");
        QCOMPARE(poste.Texte("Label4"), "");
    }
};

ESSAI(TestEmplois)
#include "test_emplois.moc"
