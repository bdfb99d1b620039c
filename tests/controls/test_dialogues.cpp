#include "common/output/Tirages.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/look/ClavierListes.h"
#include "controls/look/Apparence.h"
#include "controls/look/LblRotateAngle.h"
#include "controls/week/TitreEmploi.h"
#include "controls/windows/BoiteMessage.h"
#include "controls/windows/FrmInterval.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "controls/windows/XDate.h"
#include "controls/windows/frmTotale.h"
#include "tests/Avis.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/Interruption.h"

#include <QAbstractItemView>
#include <QCalendarWidget>
#include <QComboBox>
#include <QDateEdit>
#include <QFocusFrame>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QListWidget>
#include <QProcess>
#include <QProgressBar>
#include <QPushButton>
#include <QScreen>
#include <QSignalSpy>
#include <QTextLayout>
#include <QToolButton>

namespace
{
// These letters of a line as they stand on it.
QString De_Gauche_A_Droite(const QString& texte, QString lettres)
{
    QTextLayout mise(texte);
    mise.beginLayout();
    mise.createLine();
    mise.endLayout();
    std::ranges::sort(
        lettres, {}, [&](QChar lettre) { return mise.glyphRuns(int(texte.indexOf(lettre)), 1).value(0).boundingRect().left(); });
    return lettres;
}
}

class test_dialogues : public QObject
{
    Q_OBJECT

    Banc banc;
    Contexte contexte;

private slots:
    void initTestCase()
    {
        Appliquer_Apparence(*qApp, Langue::Francais);
        banc.Ouvrir(contexte);
        contexte.etablissement.Premier_Jour = 2;
    }

    void Un_Message_Porte_Le_Nom_De_Sa_Fenetre()
    {
        QWidget fenetre;
        for (const auto& [titre, attendu] : std::initializer_list<std::pair<QString, QString>>{{"Supprimer/Vider", "Supprimer/Vider"},
                 {"Ajouter / Dupliquer", "Ajouter / Dupliquer"}, {"Examens *", "Examens"}, {"Notes[*]", "Notes"},
                 {"Courrier /home/ali/ma page.html", "Courrier"}, {"Lycée · \u202A/srv/Brox.mdb\u202C", "Lycée"},
                 {"/home/ali/lettre.rtf", QCoreApplication::applicationName()}}) {
            fenetre.setWindowTitle(titre);
            QCOMPARE(BoiteMessage(&fenetre, {}, "texte").windowTitle(), attendu);
        }
    }

    // Also where no dialog does it. One that was clicked is not pressed again.
    void Entree_Presse_Le_Bouton_Atteint_Au_Clavier()
    {
        QWidget fenetre;
        auto* rangee = new QHBoxLayout(&fenetre);
        const QList<QAbstractButton*> boutons{new QPushButton("un"), Bouton_Icone("deux", "ajouter")};
        int presses = 0;
        for (QAbstractButton* bouton : boutons) {
            rangee->addWidget(bouton);
            connect(bouton, &QAbstractButton::clicked, &fenetre, [&] { ++presses; });
        }
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        Cliquer(boutons[0], {8, 8});
        QTest::keyClick(fenetre.windowHandle(), Qt::Key_Return);
        QCOMPARE(presses, 1);
        for (const int attendus : {2, 3}) {
            QTest::keyClick(fenetre.windowHandle(), Qt::Key_Tab);
            QTest::keyClick(fenetre.windowHandle(), Qt::Key_Return);
            QCOMPARE(presses, attendus);
        }
        QKeyEvent tenue(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r", true);
        QApplication::sendEvent(fenetre.focusWidget(), &tenue);
        QCOMPARE(presses, 3);
        QTest::keyClick(fenetre.windowHandle(), Qt::Key_Tab);
        Cliquer(boutons[0], {8, 8});
        QTest::keyClick(fenetre.windowHandle(), Qt::Key_Return);
        QCOMPARE(presses, 4);   // by the click

        // "Valider" rests once it has stored: the focus goes on to the next button, which a second Enter doesn't press.
        connect(boutons[0], &QAbstractButton::clicked, boutons[0], [&] { boutons[0]->setEnabled(false); });
        for (const Qt::Key touche : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return})
            QTest::keyClick(fenetre.windowHandle(), touche);
        QVERIFY(boutons[1]->hasFocus() && !fenetre.findChild<QFocusFrame*>()->isVisible());
        QCOMPARE(presses, 5);
    }

    void Une_Liste_De_Nombres_Se_Tape()
    {
        QComboBox liste;
        for (int nombre = 1; nombre <= 12; ++nombre)
            liste.addItem(QString::number(nombre));
        liste.show();
        for (const auto& [tape, choisi] : {std::pair("10", "10"), {"7", "7"}, {"23", "1"}}) {   // which stays: nobody has this number
            QTest::keyClick(&liste, Qt::Key_Home);
            QTest::keyClicks(&liste, tape);
            QCOMPARE(liste.currentText(), choisi);
        }
        QComboBox types;
        types.addItems({"TD", "C", "MP"});
        types.show();
        QTest::keyClicks(&types, "cm");   // no type is called so
        QCOMPARE(types.currentText(), "TD");
        // A choice that takes its time, as that of a week does, is no pause between two letters.
        connect(&liste, &QComboBox::activated, &liste, [] { QTest::qSleep(QApplication::keyboardInputInterval() + 50); });
        QTest::keyClick(&liste, Qt::Key_Home);
        QTest::keyClicks(&liste, "11\b2");
        QCOMPARE(liste.currentText(), "12");
    }

    // Who has only looked at the names leaves the field as it was.
    void Tab_Ne_Choisit_Rien_Que_Personne_N_A_Marque()
    {
        for (const bool libre : {false, true}) {
            QWidget fenetre;
            QComboBox liste(&fenetre);
            liste.addItems({"Assistant", "Professeur"});
            liste.setCurrentIndex(-1);
            liste.setEditable(libre);
            liste.setCurrentText("Doyen");
            fenetre.show();
            QVERIFY(QTest::qWaitForWindowActive(&fenetre));
            const QString avant = liste.currentText();
            for (const auto& [tape, choisi] : {std::pair("", avant), {"x", avant}, {"px", avant}, {"p\b", avant}, {"pr", "Professeur"},
                     {"", libre ? avant : "Professeur"}}) {
                liste.setCurrentText(avant);   // which only changes a text that can be typed
                liste.showPopup();
                QTRY_VERIFY(liste.view()->hasFocus());
                QTest::keyClicks(liste.view(), tape);
                QTest::keyClick(liste.view(), Qt::Key_Tab);
                QTRY_VERIFY(!liste.view()->isVisible());
                QCOMPARE(liste.currentText(), choisi);
            }
        }
    }

    // After too many wrong passwords, while a message tells what was refused.
    void Un_Message_Ne_Retient_Pas_Un_Programme_Qui_Finit()
    {
        QWidget fenetre;
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        QTimer::singleShot(0, qApp, &QApplication::closeAllWindows);
        Messages::Avertir(&fenetre, "Refusé");
        QVERIFY(!fenetre.isVisible());
    }

    void Une_Longue_Liste_Dit_Combien_Elle_En_Tait()
    {
        const QStringList noms(300, "Ali");
        QVERIFY(Messages::Avec_Liste("Partis :", noms).endsWith("Ali\n… et 290 de plus"));
        QVERIFY(Messages::Avec_Liste("Partis :", noms.first(10)).endsWith("Ali"));
    }

    void Un_Chemin_Garde_Son_Debut_En_Arabe()
    {
        Appliquer_Apparence(*qApp, Langue::Arabe);
        const QString texte = BoiteMessage(nullptr, {}, "الملف /home/ali/a.mdb موجود، حذف/إفراغ 1 / 2").text();
        Appliquer_Apparence(*qApp, Langue::Francais);
        QCOMPARE(De_Gauche_A_Droite(texte, "/h"), "/h");
        QCOMPARE(texte.count(QChar(0x200E)), 1);
        QCOMPARE(De_Gauche_A_Droite("حفظ الملف: " + Montrer_Chemin("Data/7 ثانوي 8/9 قسم.pdf"), "D789قp"), "D87ق9p");
    }

    void Semaine()
    {
        XDate fenetre(contexte, {2024, 3, 4});
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        fenetre.findChild<QCalendarWidget*>("MonthView1")->setSelectedDate({2024, 3, 13});
        QCOMPARE(fenetre.Date_Semaine(), QDate(2024, 3, 11));
        Cliquer(&fenetre, "CmdOK");
        QCOMPARE(fenetre.result(), int(QDialog::Accepted));
    }

    void Dates()
    {
        const Intervalle tranche{{2024, 2, 15}, {2024, 6, 30}};
        Intervalle confirme;
        bool ouverte = false;
        const auto repondre = [&](const Intervalle& attendu, std::function<void(QWidget&)> geste) {
            QTimer::singleShot(100, [&, attendu, geste] {
                QWidget* fenetre = QApplication::activeModalWidget();
                ouverte = static_cast<FrmInterval*>(fenetre)->Choisi() == attendu;
                geste(*fenetre);
            });
            const bool ok = FrmInterval::Demander(contexte, nullptr, tranche, confirme);
            return ouverte && ok;
        };
        const auto taper = [](QWidget& fenetre, const char* champ, const char* date) {
            Controle<QDateEdit>(&fenetre, champ)->setFocus(Qt::TabFocusReason);
            QTest::keyClicks(Controle<QDateEdit>(&fenetre, champ), date);
        };
        // Each button belongs to the date beside it.
        QVERIFY(repondre(tranche, [&](QWidget& f) {
            taper(f, "DTPicker1", "15/2/2024");
            QTest::keyClick(f.focusWidget(), Qt::Key_Tab);
            QTest::keyClicks(f.focusWidget(), "31/9/2024");
            Cliquer(&f, "Command2"), Cliquer(&f, "Command3"), Cliquer(&f, "Command1");
        }));
        const Intervalle choisies{{2024, 2, 1}, {2024, 9, 30}};
        QCOMPARE(confirme, choisies);
        QVERIFY(!repondre(choisies, [](QWidget& f) { Cliquer(&f, "Command2"), f.close(); }));
        QCOMPARE(confirme, choisies);

        // What is no interval is told, and can be mended.
        QStringList dites;
        QVERIFY(repondre(choisies, [&](QWidget& f) {
            for (const char* date : {"31/01/2024", "31/04/24", "30/04/202", "30/04/24"}) {
                dites.isEmpty() ? taper(f, "DTPicker2", date) : QTest::keyClicks(f.focusWidget(), date);
                const Reponses reponses;
                QTest::keyClick(f.focusWidget(), Qt::Key_Return);
                dites << reponses.dites;
                (void)QTest::qWaitForWindowActive(&f, 500);
            }
            f.close();
        }));
        QCOMPARE(dites, QStringList({"La seconde date précède la première.", "Le 31/04/2024 n'existe pas.", "Le 30/04/202 n'existe pas."}));
        QCOMPARE(confirme, (Intervalle{{2024, 2, 1}, {2024, 4, 30}}));
    }

    // Open, a list shows its longest entry beside the scroll bar. It grows away from the edge where its texts begin.
    void Une_Liste_Ouverte_Se_Lit_En_Entier()
    {
        for (const bool arabe : {false, true})
            for (const int entrees : {2, 3000}) {
                QWidget fenetre;
                fenetre.setLayoutDirection(arabe ? Qt::RightToLeft : Qt::LeftToRight);
                fenetre.resize(900, 60);
                QComboBox liste(&fenetre);
                liste.setGeometry(400, 10, 60, 26);
                for (int i = 1; i < entrees; ++i)
                    liste.addItem(QString::number(i));
                liste.addItem("PES = Professeur d'enseignement secondaire");
                fenetre.show();
                QVERIFY(QTest::qWaitForWindowActive(&fenetre));
                liste.showPopup();
                QVERIFY(liste.view()->viewport()->width() >= liste.view()->sizeHintForColumn(0));
                const QRect champ(liste.mapToGlobal(QPoint()), liste.size()), ouverte = liste.view()->window()->geometry();
                QCOMPARE(arabe ? ouverte.right() : ouverte.left(), arabe ? champ.right() : champ.left());
            }
    }

    void Une_Date_Se_Tape_Comme_On_L_Ecrit()
    {
        const std::unique_ptr<QDateEdit> champ(Champ_Date("Text1"));
        champ->show();
        QVERIFY(QTest::qWaitForWindowActive(champ.get()));
        auto* ligne = champ->findChild<QLineEdit*>();
        const auto cliquer = [&] { QTest::mouseClick(ligne, Qt::LeftButton, {}, {8, ligne->height() / 2}); };
        const auto choisir_tout = [&] { QTest::keyClick(champ.get(), Qt::Key_A, Qt::ControlModifier); };
        for (const std::function<void()>& commencer : std::initializer_list<std::function<void()>>{cliquer, choisir_tout})
            for (const auto& [tapee, lue] :
                {std::pair("01/10/2026", QDate(2026, 10, 1)), {"1/3/2027", {2027, 3, 1}}, {"05-11-2026", {2026, 11, 5}},
                    {"31012027", {2027, 1, 31}}, {"31/05/2027", {2027, 5, 31}}, {"29/2/2028", {2028, 2, 29}}, {"7", {2026, 2, 7}},
                    {"2026-12-01", {2026, 12, 1}}, {"2026/2/31", {2026, 2, 28}}, {"2027-1-15", {2027, 1, 15}}}) {
                champ->setDate({2026, 2, 26});   // a month without a 31st
                commencer();
                QTest::keyClicks(champ.get(), tapee);
                QCOMPARE(champ->date(), lue);
                champ->setDate({2026, 2, 26});
                commencer();
                for (const char signe : std::string(tapee)) {   // a French keyboard has figures and "/" above Shift
                    QTest::keyPress(champ.get(), Qt::Key_Shift);
                    QTest::keyClick(champ.get(), signe, Qt::ShiftModifier);
                    QTest::keyRelease(champ.get(), Qt::Key_Shift);
                }
                QCOMPARE(champ->date(), lue);
            }
    }

    void Une_Date_Interrompue_Se_Poursuit()
    {
        const std::unique_ptr<QDateEdit> champ(Champ_Date("Text1"));
        champ->show();
        QVERIFY(QTest::qWaitForWindowActive(champ.get()));
        const QString date = "01/02/2027";
        for (int tapes = 1; tapes < date.size(); ++tapes) {
            champ->setDate({2026, 3, 26});
            QTest::keyClick(champ.get(), Qt::Key_A, Qt::ControlModifier);
            QTest::keyClicks(champ.get(), date.first(tapes));
            Interrompre(champ.get());
            QTest::keyClicks(champ.get(), date.sliced(tapes));
            QCOMPARE(champ->date(), QDate(2027, 2, 1));
        }
    }

    // Another window closes an open list: what was typed there goes on.
    void Un_Nom_Interrompu_Se_Poursuit()
    {
        QWidget fenetre;
        QComboBox liste(&fenetre);
        liste.addItems({"", "Ibrahim", "Mohamed"});
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        for (const Qt::Key touche : {Qt::Key_Home, Qt::Key_F4}) {
            liste.setCurrentIndex(0);
            liste.setFocus();
            QTest::keyClick(&liste, touche);
            QTRY_COMPARE(liste.view()->isVisible(), touche == Qt::Key_F4);
            QTest::keyClicks(liste.view()->isVisible() ? liste.view() : static_cast<QWidget*>(&liste), "ibrahi");
            Interrompre(&fenetre);
            QTest::keyClicks(&liste, "m");
            QCOMPARE(liste.currentText(), "Ibrahim");
        }
        QTest::keyClick(&liste, Qt::Key_F4);
        QTRY_VERIFY(liste.view()->isVisible());
        QTest::keyClicks(liste.view(), "ibrahi");
        QTest::mouseClick(liste.view()->window(), Qt::LeftButton, {}, {-5, -5});   // gives that up
        QTRY_VERIFY(!liste.view()->isVisible());
        QTest::keyClicks(&liste, "m");
        QCOMPARE(liste.currentText(), "Mohamed");
    }

    // It scrolls the page that the list lies on. Where a list only turns pages, it does so once it has the keyboard.
    void La_Molette_Passe_Sur_Une_Liste_Fermee()
    {
        for (const bool tourne_les_pages : {false, true}) {
            QComboBox liste;
            liste.addItems({"Toute la Classe", "Deux Groupes"});
            liste.setProperty(ClavierListes::a_la_molette, tourne_les_pages);
            liste.show();
            QVERIFY(QTest::qWaitForWindowActive(&liste));
            QCOMPARE(liste.focusPolicy(), Qt::StrongFocus);
            for (const bool au_clavier : {false, true}) {
                au_clavier ? liste.setFocus() : liste.clearFocus();
                QWheelEvent roue({5, 5}, {5, 5}, {}, {0, -120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
                QApplication::sendEvent(&liste, &roue);
                QCOMPARE(liste.currentIndex() == 1, tourne_les_pages && au_clavier);
            }
        }
    }

    // The first letter of "Anglais" brings up a question, and the second is that of "Non".
    void Les_Lettres_D_Un_Nom_Ne_Repondent_A_Rien()
    {
        QComboBox liste;
        liste.addItems({"Chimie", "Anglais"});
        Messages::Reponse reponse = Messages::Oui;
        connect(&liste, &QComboBox::activated, &liste, [&] { reponse = Messages::Proposer(&liste, "?"); });
        liste.show();
        QVERIFY(QTest::qWaitForWindowActive(&liste));
        Dans(
            "", [&] { QTest::keyClicks(&liste, "a"); },
            [](QWidget* question) {
                QTest::keyClicks(question->focusWidget(), "n ");
                QTest::qWait(200);   // a pressed button takes its time
                if (question->isVisible())
                    QTest::keyClick(question->focusWidget(), Qt::Key_Escape);
            });
        QCOMPARE(reponse, Messages::Annuler);
    }

    void Une_Annee_Se_Tape_En_Deux_Chiffres()
    {
        const std::unique_ptr<QDateEdit> champ(Champ_Date("Text1"));
        champ->show();
        QVERIFY(QTest::qWaitForWindowActive(champ.get()));
        for (const auto& [tapee, lue] : {std::pair("31/12/26", QDate(2026, 12, 31)), {"311226", {2026, 12, 31}},
                 {"31-11-26", {2026, 11, 30}}, {"29/2/28", {2028, 2, 29}}, {"30\b1/11\b2/27\b6", {2026, 12, 31}},
                 {"30/3/27", {2027, 3, 30}}, {"30/03/2027", {2027, 3, 30}}})
            for (const Qt::Key touche : {Qt::Key_Return, Qt::Key_Tab, Qt::Key_unknown}) {
                champ->setKeyboardTracking(!champ->keyboardTracking());   // one window waits for the whole date
                champ->setDate({2027, 1, 30});
                champ->clearFocus();
                champ->setFocus(Qt::TabFocusReason);
                QTest::keyClicks(champ.get(), tapee);
                touche == Qt::Key_unknown ? champ->clearFocus() : QTest::keyClick(champ.get(), touche);
                QCOMPARE(champ->date(), lue);
            }
    }

    // What was typed before the field was left or stepped has no say in the next date.
    void Une_Date_Commencee_S_Oublie()
    {
        const std::unique_ptr<QDateEdit> champ(Champ_Date("Text1", {2026, 3, 26}));
        champ->show();
        QVERIFY(QTest::qWaitForWindowActive(champ.get()));
        champ->setSelectedSection(QDateEdit::DaySection);
        QTest::keyClicks(champ.get(), "3");
        champ->clearFocus();
        champ->setFocus(Qt::TabFocusReason);
        QTest::keyClicks(champ.get(), "12/10/2026");
        QCOMPARE(champ->date(), QDate(2026, 10, 12));

        champ->setSelectedSection(QDateEdit::DaySection);
        champ->stepBy(3);
        champ->setSelectedSection(QDateEdit::YearSection);
        QTest::keyClicks(champ.get(), "2027");
        QCOMPARE(champ->date(), QDate(2027, 10, 15));

        for (const Qt::Key touche : {Qt::Key_Home, Qt::Key_Right, Qt::Key_Backspace})
            QTest::keyClick(champ.get(), touche);
        QTest::keyClicks(champ.get(), "1/12/2027");   // behind the 1 that stayed
        QCOMPARE(champ->date(), QDate(2027, 12, 11));

        QTest::keyClick(champ.get(), Qt::Key_Return);
        QTest::keyClicks(champ.get(), "05/10/2026");
        QCOMPARE(champ->date(), QDate(2026, 10, 5));
    }

    // As from any other field; whichever way one comes in, a whole date can be typed.
    void Tab_Quitte_La_Date()
    {
        FrmInterval fenetre(contexte, {{2026, 12, 1}, {2026, 12, 31}});
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        auto* debut = fenetre.findChild<QDateEdit*>("DTPicker1");
        auto* fin = fenetre.findChild<QDateEdit*>("DTPicker2");
        debut->setFocus(Qt::TabFocusReason);
        QTest::keyClick(debut, Qt::Key_Tab);
        QVERIFY(fin->hasFocus());
        QTest::keyClicks(fin, "15/01/2027");
        QTest::keyClick(fin, Qt::Key_Backtab, Qt::ShiftModifier);
        QVERIFY(debut->hasFocus());
        QTest::keyClicks(debut, "05/10/2026");
        QCOMPARE(debut->date(), QDate(2026, 10, 5));
        QTest::keyClick(debut, Qt::Key_Home);
        QTest::keyClicks(debut, "12/11/2026");
        QCOMPARE(debut->date(), QDate(2026, 11, 12));
        QCOMPARE(fin->date(), QDate(2027, 1, 15));
    }

    void Dates_Lues_De_Droite_A_Gauche()
    {
        qApp->setLayoutDirection(Qt::RightToLeft);
        const FrmInterval fenetre(contexte, {{2024, 2, 15}, {2024, 6, 30}});
        const QString texte = fenetre.findChild<QDateEdit*>("DTPicker1")->text();
        qApp->setLayoutDirection(Qt::LeftToRight);
        QCOMPARE(texte, "15/02/2024");
    }

    void Arret_D_Une_Serie()
    {
        for (const bool par_bouton : {true, false}) {
            frmTotale avance(contexte, nullptr, "Impression des: Classes", 4);
            QVERIFY(avance.Avancer());
            QCOMPARE(avance.findChild<QLabel*>("Percent1")->text(), "25%");
            QCOMPARE(avance.findChild<QProgressBar*>("PBar1")->value(), 1);
            if (par_bouton)
                Cliquer(&avance, "Command1");
            else
                avance.close();
            QVERIFY(!avance.Avancer());
            QVERIFY(avance.Arret_Demande());
        }
        frmTotale seule(contexte, nullptr, "Création Document des: Enseignants", 1);
        seule.Avancer();
        QCOMPARE(seule.findChild<QLabel*>("Percent1")->text(), "0%");
    }

    void Apres_Une_Reponse_Le_Clavier_A_Une_Fenetre()
    {
        const PriseClavier clavier;
        QWidget fenetre;
        fenetre.show();
        for (int fois = 0; fois < 30; ++fois) {
            QDialog dialogue(&fenetre);
            QTimer::singleShot(0, &dialogue, [&] {
                const auto demander_et_fermer = [&] {
                    Messages::Demander(&dialogue, "Faut-il le faire ?");
                    dialogue.accept();
                };
                Message(demander_et_fermer, QMessageBox::Yes);
            });
            dialogue.exec();
            QTRY_VERIFY(clavier.Est_A(&fenetre));
        }
    }

    // What was read anew before the act begins would put other rows where the user saw those that he was asked about.
    void Entre_Une_Reponse_Et_Son_Acte_Rien_N_Est_Relu()
    {
        QWidget fenetre;
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        int lectures = 0;
        A_Chaque_Activation(&fenetre, [&] { ++lectures; });
        const auto supprimer = [&] {
            Messages::Demander(&fenetre, "Faut-il le faire ?");
            QCOMPARE(lectures, 0);
        };
        Message(supprimer, QMessageBox::Yes);
        QTRY_COMPARE(lectures, 1);
    }

    void Message_Long()
    {
        int largeur = 0;
        bool entier = false;
        QTimer::singleShot(200, [&] {
            QWidget* boite = QApplication::activeModalWidget();
            const auto* texte = boite->findChild<QLabel*>("qt_msgbox_label");
            largeur = boite->width();
            entier = texte->height() >= texte->heightForWidth(texte->width());
            boite->close();
        });
        QCOMPARE(Messages::Proposer(nullptr, QString("Une séance de plus. ").repeated(40)), Messages::Annuler);
        QVERIFY(largeur > 200 && largeur < 800);
        QVERIFY(entier);
    }

    void Avis()
    {
        const QString long_texte = "un texte bien plus long, avec <b> tel quel";
        Afficher_Message("court");
        QTest::qWait(1500);
        Afficher_Message(long_texte);
        QList<QPointer<FrmMess>> avis;
        for (QWidget* fenetre : QApplication::topLevelWidgets())
            if (auto* message = qobject_cast<FrmMess*>(fenetre))
                avis << message;
        QCOMPARE(avis.size(), 1);
        QCOMPARE(avis[0]->text(), long_texte);
        QVERIFY(std::abs(avis[0]->frameGeometry().center().x() - QGuiApplication::primaryScreen()->availableGeometry().center().x()) < 2);
        QWidget fenetre;
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        QTest::keyClick(&fenetre, Qt::Key_A);
        QTest::qWait(2000);
        QVERIFY(avis[0]);   // it can be read as long as the first one
        QTRY_VERIFY_WITH_TIMEOUT(!avis[0], 5000);

        Afficher_Message(long_texte);   // nobody looks
        QTest::qWait(6000);
        QCOMPARE(::Avis(), long_texte);
        fenetre.showMinimized();   // he works in another program
        QTRY_COMPARE(::Avis(), "");
        fenetre.showNormal();
        fenetre.activateWindow();
        QTRY_COMPARE(::Avis(), long_texte);
    }

    // Above the buttons and what stands between, over the last lines of a list, never its head; gone with its window, but for what a
    // dialog says as it closes.
    void Un_Avis_Ne_Cache_Aucun_Bouton()
    {
        const QRect ecran = QGuiApplication::primaryScreen()->availableGeometry();
        QWidget fenetre;
        fenetre.setGeometry(ecran.adjusted(0, 30, 0, 0));
        QPushButton bouton("Valider", &fenetre);
        bouton.setGeometry(0, fenetre.height() - 43, fenetre.width(), 33);
        QLabel moyenne("Moyenne Générale: 12,5", &fenetre);
        moyenne.setGeometry(0, bouton.y() - 40, fenetre.width(), 30);
        QListWidget liste(&fenetre);
        QSignalSpy presse(&liste, &QListWidget::pressed);
        liste.addItems(QString("ligne ").repeated(200).split(' '));
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
        liste.setGeometry(0, 200, fenetre.width(), moyenne.y() - 200);
        Afficher_Message("fait");
        QRect place;
        for (const QWidget* avis : QApplication::topLevelWidgets())
            if (avis->isVisible() && qobject_cast<const FrmMess*>(avis))
                place = avis->geometry().translated(-fenetre.mapToGlobal(QPoint()));
        QVERIFY(place.bottom() < moyenne.y() && place.bottom() > moyenne.y() - 20);
        const QPoint milieu = fenetre.mapToGlobal(place.center());
        QCOMPARE(QProcess::execute("xdotool", {"mousemove", QString::number(milieu.x()), QString::number(milieu.y()), "click", "1"}), 0);
        QTRY_COMPARE(presse.size(), 1);   // the notice lets a click through
        QTRY_COMPARE_WITH_TIMEOUT(::Avis(), "", 7000);

        Afficher_Message("fait");
        QDialog dialogue(&fenetre);
        dialogue.show();
        QTRY_COMPARE(QApplication::activeWindow(), &dialogue);
        QCOMPARE(::Avis(), "");
        Afficher_Message("le dernier mot");
        dialogue.accept();
        QTRY_COMPARE(QApplication::activeWindow(), &fenetre);
        QCOMPARE(::Avis(), "le dernier mot");
    }

    // Arabic letters reach lower than others.
    void Le_Titre_D_Une_Semaine_Est_Entier()
    {
        Appliquer_Apparence(*qApp, Langue::Arabe);
        const auto retablir = qScopeGuard([] { Appliquer_Apparence(*qApp, Langue::Francais); });
        TitreEmploi bande(contexte);
        bande.setFixedSize(1100, 54);   // on a screen of 768 lines
        Titres titres;
        titres.Titre = "القروي صالح";
        titres.Detail = "مساعد";
        bande.Aligner(0, 1100);
        bande.Montrer(titres, {Vue::Enseignant, "القروي"});
        bande.show();
        const auto* titre = Controle<QLabel>(&bande, "Label4");
        QVERIFY2(titre->height() >= titre->sizeHint().height(), qPrintable(QString::number(titre->height())));
    }

    void Texte_Tourne()
    {
        LblRotateAngle conge;
        conge.Montrer({"Congé", Apparence::Police(40, QFont::Bold), Qt::gray, Qt::white, 270, 3, true});
        QVERIFY(conge.height() > 2 * conge.width());
        QVERIFY(!conge.mask().contains(QPoint(0, 0)));   // a click beside the letters reaches what lies below
    }
};

ESSAI(test_dialogues)
#include "test_dialogues.moc"
