#include "platform/Programmes.h"
#include "program/Demarrage.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Grilles.h"
#include "tests/Imprimerie.h"
#include "tests/Modeles.h"
#include "tests/Pdf.h"
#include "tests/school/Serveur.h"
#include "tests/tools/grades/Promotion.h"
#include "tests/ToutLeReste.h"
#include "tools/grades/Frm_SN.h"

#include <QClipboard>
#include <QHeaderView>

using namespace Notes;
using Promotion::Stockees;

namespace
{
struct Essai : FenetreEssai<Frm_SN>
{
    Essai()
    {
        Promotion::Remplir(contexte.base);
        Fichiers::Ecrire(banc.Chemin("Appreciations.txt"), "Tr\xE8s bien\r\nPassable\r\n");
        Serveur::Selon_Le_Cas(contexte.base);
        Ouvrir();
    }

    Tableau* Grille() const { return Trouver<Tableau>("Grid1"); }
    // Each text, then Enter, wherever the editor stands.
    static void Frapper(const QStringList& notes)
    {
        for (const QString& note : notes) {
            Ecrire(QApplication::focusWidget(), note);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        }
    }
    // Keys as they come from the desk, wherever the focus is: ↓, ⏎ and ⇥ are those of the keyboard.
    static void Taper_Au_Clavier(const QString& touches)
    {
        for (const QChar touche : touches) {
            const int signe = QString("↓⏎⇥").indexOf(touche);
            const Qt::Key cle = std::array{Qt::Key_unknown, Qt::Key_Down, Qt::Key_Return, Qt::Key_Tab}[size_t(signe + 1)];
            QTest::sendKeyEvent(QTest::Click, QApplication::focusWidget(), cle, signe < 0 ? QString(touche) : QString(), Qt::NoModifier);
        }
    }
    void Cliquer_Titre(int colonne) const
    {
        const QHeaderView* titres = Grille()->horizontalHeader();
        QTest::mouseClick(titres->viewport(), Qt::LeftButton, {}, {titres->sectionViewportPosition(colonne) + 9, 9});
    }
    // What the window says when its user comes back from another one, while this was written.
    QString Revenir_Apres(const QString& ecriture)
    {
        QWidget autre;
        autre.show();
        autre.activateWindow();
        (void)QTest::qWaitForWindowActive(&autre);
        contexte.base.Ecrire(ecriture);
        return Message([&] {
            fenetre->activateWindow();
            (void)QTest::qWaitForWindowActive(fenetre.get());
        });
    }
    void Ponderer(int pas) const
    {
        for (int n = 0; n < pas; ++n)
            Cliquer("ImgD");
    }
};
}

class TestNotesFenetres : public QObject
{
    Q_OBJECT

private slots:
    void Saisit_Une_Classe_Et_Montre_Son_Bulletin_data() { Serveur::Les_Deux_Bases(); }
    void Saisit_Une_Classe_Et_Montre_Son_Bulletin()
    {
        Essai e;
        Double_Cliquer(e.Grille(), 0, Fiche::Test);
        e.Frapper({"7", "12،5", "20", "15", "١٤٫٥"});
        QVERIFY(!e.Trouver("Cb_Classe")->isEnabled() && !e.Trouver("Cb_Matiere")->isEnabled());
        QCOMPARE(e.Grille()->Lignes()[0], QStringList({"1", "1", "Abid Ali", "07,0", "12,5", "20,0", "", "15,0", "13,9", "", ""}));
        Ecrire(QApplication::focusWidget(), "9");   // without Enter, here and below
        Double_Cliquer(e.Grille(), 0, Fiche::Appreciation);
        auto* phrases = Controle<QComboBox>(e.Grille(), "Saisie");
        QTRY_VERIFY(phrases->view()->isVisible());
        QTest::keyClick(phrases->view(), Qt::Key_Down);
        QTest::keyClick(phrases->view(), Qt::Key_Return);
        QTRY_COMPARE(e.Grille()->Texte(0, Fiche::Appreciation), "Très bien");
        e.Cliquer("Command1");

        // What waits outlives a look at the report cards without it.
        Message([&] { e.Cliquer("Command3"); }, QMessageBox::No);
        QWidget* bulletin = Attendre("Frm_Bul");
        QVERIFY(Controle(bulletin, "Cb_Etudiant")->hasFocus());
        QCOMPARE(Controle<QLabel>(bulletin, "Label_Moy")->text(), "");
        e.fenetre->activateWindow();
        Attendre("Frm_SN");
        Double_Cliquer(e.Grille(), 1, Fiche::DS);
        Ecrire(QApplication::focusWidget(), "10");
        e.Cliquer("CmdVal");
        QCOMPARE(Stockees(e.contexte.base, "`Test`, `TP`, `Moy`, `Rang`, `Apprecia`"),
            QStringList({"7 12.5 13.9 1 Très bien", "14.5 9 6.7 2 "}));
        QVERIFY(e.Trouver("Cb_Classe")->isEnabled() && !e.Trouver("CmdVal")->isEnabled());
        QVERIFY(e.Grille()->hasFocus());   // the next mark, not the next button
        QCOMPARE(Controle<QLabel>(bulletin, "Label_Moy")->text(), "13,9");
        QCOMPARE(Controle<QLabel>(bulletin, "Label4")->text(), "1er");

        bulletin->activateWindow();
        Choisir(Attendre("Frm_Bul"), "Cb_Ident", "2");
        QCOMPARE(Controle<QLabel>(bulletin, "Titre")->text(), "Baccar Ali");
        QCOMPARE(Controle<QLabel>(bulletin, "Label4")->text(), "2e");
        Choisir(bulletin, "Cb_Dep", "GM");   // it has no class
        QCOMPARE(Controle<Tableau>(bulletin, "Grid1")->Texte(0, Bulletin::Matiere), "");
        QVERIFY(!Controle(bulletin, "Command1")->isEnabled());
    }

    // Typed from paper, subject after subject, with two marks too many and a forgotten comma.
    void Chaque_Liste_Va_Du_Premier_Au_Dernier()
    {
        Essai e;
        for (int n = 10; n < 30; ++n)
            Promotion::Inscrire(e.contexte.base, QString("Eleve %1").arg(n), "Ali");
        e.fenetre->resize(e.fenetre->width(), 520);
        for (const QString& matiere : {Promotion::droit, Promotion::algebre}) {
            e.Choisir("Cb_Matiere", matiere);
            QCOMPARE(e.Grille()->rowAt(3), 0);
            e.Trouver("Cb_Matiere")->setFocus();
            e.Taper_Au_Clavier("⇥");
            QStringList attendues;
            for (int n = 1; n <= 25; ++n) {
                e.Taper_Au_Clavier(n == 4 ? "125↓" : QString::number(n % 20) + ",5↓");
                attendues << (n == 4 ? "" : QString::number(n % 20).rightJustified(2, '0') + ",5");
            }
            e.Taper_Au_Clavier("11↓12⏎");
            QVERIFY2(Avis().contains("dernière case"), qUtf8Printable(Avis()));
            QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), attendues);
            QVERIFY(!e.Grille()->En_Saisie());
            const QString dit = Message([&] { e.Cliquer("CmdVal"); });
            QVERIFY2(dit.contains("Dridi Ali : 125"), qUtf8Printable(dit));
            QCOMPARE(e.Grille()->Ligne_Courante(), 0);
        }
    }

    // Row by row; the first student was absent from the first test.
    void Une_Liste_Peut_Commencer_Par_Un_Blanc()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier("⏎12⏎13⏎");
        QCOMPARE(e.Grille()->Lignes()[0].mid(Fiche::Test, 3), QStringList({"", "12,0", "13,0"}));
    }

    // With the eyes on the paper, the mouse only between two lists: it chooses the test of the next one.
    void Une_Liste_Suit_L_Autre()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier("↓12↓13↓14↓15↓");   // the first student was absent
        e.Cliquer("CmdVal");
        e.Cliquer_Titre(Fiche::TP);
        e.Taper_Au_Clavier("6↓7↓8↓9↓10");
        e.Cliquer("CmdVal");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Backtab);
        e.Taper_Au_Clavier("⇥");   // the same subject once more
        QCOMPARE(e.Grille()->currentIndex(), e.Grille()->model()->index(0, Fiche::Nom));
        const QStringList deux_listes{"Droit - 6", "Droit 12 7", "Droit 13 8", "Droit 14 9", "Droit 15 10"};
        QCOMPARE(Stockees(e.contexte.base, "`Matiere`, `Test`, `TP`"), deux_listes);
    }

    // Where there are marks already, nobody but the typist knows the test of his list, nor where it goes on.
    void Une_Liste_Sans_Epreuve_N_Est_Ecrite_Nulle_Part_data()
    {
        QTest::addColumn<QStringList>("notes");
        QTest::addColumn<QString>("autre");   // a choice, and back
        QTest::newRow("venue avec un élève") << QStringList{"", "", "14"} << "Cb_Matiere";
        QTest::newRow("moitié d'une liste, autre classe") << QStringList{"7;8", "9;10", "11", "12", "13"} << "Cb_Classe";
        QTest::newRow("liste d'examen") << QStringList{"7", "8", "9", "10", "11"} << "Cb_Periode";
        QTest::newRow("tout est noté") << QStringList(5, "7;8;9;;10") << "Cb_Matiere";
        QTest::newRow("à la suite") << QStringList() << "";
    }
    void Une_Liste_Sans_Epreuve_N_Est_Ecrite_Nulle_Part()
    {
        QFETCH(QStringList, notes);
        QFETCH(QString, autre);
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        if (autre.isEmpty()) {
            e.Taper_Au_Clavier("11↓12↓13↓14↓15↓");
            e.Cliquer("CmdVal");
        } else {
            Promotion::Noter(e.contexte.base, Promotion::droit, 1, notes);
            auto* liste = e.Trouver<QComboBox>(autre);
            const QString choisie = liste->currentText();
            e.Choisir(autre, liste->itemText(liste->currentIndex() == 0 ? 1 : 0));
            e.Choisir(autre, choisie);
            e.Choisir("Cb_Matiere", Promotion::droit);
        }
        const QStringList avant = Stockees(e.contexte.base, "`Test`, `TP`, `DS`, `EX`");
        e.Taper_Au_Clavier("1↓2↓3↓4↓5");
        QVERIFY2(Avis().contains("cliquez dans une épreuve de « Droit »"), qUtf8Printable(Avis()));
        QVERIFY(!e.fenetre->isWindowModified());
        e.Cliquer_Titre(Fiche::DS);
        e.Taper_Au_Clavier("1↓2↓3↓4↓5");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::DS).mid(0, 4), QStringList({"01,0", "02,0", "03,0", "04,0"}));
        Message([&] { e.Cliquer("CmdAn"); });
        QCOMPARE(Stockees(e.contexte.base, "`Test`, `TP`, `DS`, `EX`"), avant);
    }

    // Who chooses the class of his next paper sees its first subject, which is not that of the paper.
    void Une_Classe_N_Est_Pas_Une_Matiere()
    {
        Essai e;
        for (const auto& [liste, autre] : {std::pair("Cb_Classe", "GE2"), {"Cb_Periode", "Semestre 2"}}) {
            const QString choisie = e.Trouver<QComboBox>(liste)->currentText();
            e.Choisir("Cb_Matiere", Promotion::droit);
            e.Choisir(liste, autre);
            e.Choisir(liste, choisie);
            auto* matieres = e.Trouver<QComboBox>("Cb_Matiere");
            ::Cliquer(matieres, {8, 8});
            QTRY_VERIFY(matieres->view()->isVisible());
            QTest::keyClick(matieres->view(), Qt::Key_Escape);   // only looked at
            QTRY_VERIFY(e.Grille()->hasFocus());
            e.Cliquer("ImgD");   // a weighting is no subject, either
            e.Taper_Au_Clavier("12↓13↓");
            QVERIFY2(Avis().contains("choisissez une autre matière") && Avis().contains(Promotion::algebre), qUtf8Printable(Avis()));
            QVERIFY(!e.fenetre->isWindowModified());
            QCOMPARE(e.Grille()->Ligne_Courante(), 0);   // where the list begins anew
        }
        e.Choisir("Cb_Matiere", Promotion::algebre);   // which was shown already
        e.Taper_Au_Clavier("12↓13↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::TP).mid(0, 3), QStringList({"12,0", "13,0", ""}));
        Message([&] { e.Cliquer("CmdAn"); });
    }

    void Deux_Matieres_D_Un_Nom_Arabe_Se_Distinguent()
    {
        Essai e;
        e.contexte.textes.langue = Langue::Arabe;
        e.contexte.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Nom_Ar`) VALUES (?, 'علم'), (?, 'علم')", {Promotion::algebre, Promotion::droit});
        e.Ouvrir();
        const auto* liste = e.Trouver<QComboBox>("Cb_Matiere");
        QVERIFY(liste->count() == 2 && liste->itemText(0) != liste->itemText(1));
    }

    // The button can be pressed only once something is typed, which closing the cell must not undo.
    void Une_Seule_Note_Est_Enregistree()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        for (const char* note : {"12", "⏎13"}) {
            e.Taper_Au_Clavier(note);
            e.Cliquer("CmdVal");
        }
        e.Taper_Au_Clavier("⇥125");
        QVERIFY(Message([&] { e.Cliquer("CmdVal"); }).contains("Abid Ali : 125"));
        QCOMPARE(Stockees(e.contexte.base, "`Test`, `TP`"), QStringList{"12 13"});

        // What is no mark is named, also where the next cell was to be that one.
        e.Grille()->Choisir(1, Fiche::TP);
        e.Taper_Au_Clavier("126");
        e.Grille()->Choisir(1, Fiche::Test);
        e.Taper_Au_Clavier("11");
        const QString boite = Message([&] { e.Cliquer("CmdVal"); });
        QVERIFY2(boite.contains(" : 126"), qUtf8Printable(boite));

        // Tab leads on from the list in which something was chosen, and back to the subjects once a mark is typed.
        e.Choisir("Cb_Periode", "Semestre 2");
        e.Taper_Au_Clavier("⇥");
        QVERIFY(e.Trouver("Cb_Matiere")->hasFocus());
        e.Choisir("Cb_Periode", "Semestre 1");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Backtab);
        QVERIFY(e.Trouver("Cb_Matiere")->hasFocus());
        e.Taper_Au_Clavier("⇥14");
        e.Cliquer("CmdVal");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Backtab);
        QVERIFY(e.Trouver("Cb_Matiere")->hasFocus());
    }

    void Une_Liste_S_Enregistre_Au_Clavier()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier("⇥⇥");   // meant for the next cells: Enter would choose another weighting on the arrow
        QVERIFY(!e.Grille()->hasFocus() && !e.Trouver("ImgD")->hasFocus());
        e.Grille()->setFocus();
        e.Taper_Au_Clavier("11↓12↓13↓14↓15↓⇥⏎");
        QCOMPARE(Stockees(e.contexte.base, "`Test`"), QStringList({"11", "12", "13", "14", "15"}));
    }

    // Whatever is pressed while a mark stands in its open cell, the list goes on as if nothing had been. Nobody can guess a missing arrow.
    void Aucun_Acte_N_Egare_La_Note_Suivante_data()
    {
        QTest::addColumn<QString>("acte");
        QTest::addColumn<QString>("avant");
        QTest::addColumn<QString>("apres");
        QTest::addColumn<QStringList>("notes");
        for (const char* acte : {"CmdVal", "Command3", "Grilles", "LignesV", "Picture8", "Cb_Matiere", "fermer"})
            QTest::newRow(acte) << acte << "11↓12"
                                << "↓↓14↓" << QStringList{"11,0", "12,0", "", "14,0", ""};
        QTest::newRow("dès la première note") << "CmdVal"
                                              << "11"
                                              << "↓12↓13↓" << QStringList{"11,0", "12,0", "13,0", "", ""};
        QTest::newRow("sans la flèche") << "LignesV"
                                        << "11↓12"
                                        << "13↓14↓" << QStringList{"11,0", "12,0", "", "", ""};
    }
    void Aucun_Acte_N_Egare_La_Note_Suivante()
    {
        QFETCH(QString, acte);
        QFETCH(QString, avant);
        QFETCH(QString, apres);
        QFETCH(QStringList, notes);
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier(avant);
        if (acte == "fermer")
            Message([&] { QVERIFY(!e.fenetre->close()); }, QMessageBox::Cancel);
        else if (acte == "Picture8")
            Choisir_Couleur(Qt::red, [&] { e.Cliquer(acte); });
        else if (acte == "Command3")
            Message([&] { e.Cliquer(acte); }, QMessageBox::Cancel);
        else
            ::Cliquer(e.Trouver(acte), {8, 8});
        Attendre("Frm_SN");
        e.Taper_Au_Clavier(apres);
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), notes);
        e.Cliquer("CmdVal");
        QCOMPARE(Stockees(e.contexte.base, "`Matiere`"), QStringList(notes.filter(",").size(), "Droit"));
    }

    // Neither marks that are typed there by mistake nor the wheel choose another subject or class.
    void Les_Listes_Du_Haut_Ne_Prennent_Pas_De_Note()
    {
        Appliquer_Apparence(*qApp, Langue::Francais);   // it brings the keys of lists
        Essai e;
        for (const char* nom : {"Cb_Matiere", "Cb_Classe", "Cb_Periode"}) {
            auto* liste = e.Trouver<QComboBox>(nom);
            const QString choisie = liste->currentText();
            liste->setFocus();
            e.Taper_Au_Clavier("12↓14↓");
            QWheelEvent roue({5, 5}, {5, 5}, {}, {0, -120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
            QApplication::sendEvent(liste, &roue);
            QCOMPARE(liste->currentText(), choisie);
        }
        e.Trouver("Cb_Matiere")->setFocus();
        e.Taper_Au_Clavier("⏎15↓");
        e.Trouver("Command1")->setFocus();
        e.Taper_Au_Clavier("16↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), QStringList({"15,0", "16,0", "", "", ""}));
        Message([&] { e.Cliquer("CmdAn"); });
    }

    // Whose first mark was typed into the list has begun too early: the second one isn't that of the first student.
    void Une_Liste_Commencee_Trop_Tot_N_Est_Ecrite_Nulle_Part_data()
    {
        QTest::addColumn<QString>("liste");
        QTest::addColumn<QString>("frappe");
        for (const char* touche : {"↓", "⏎", "⇥"})
            QTest::addRow("%s", touche) << "Cb_Matiere" << QString("dro12*14*2*15*").replace('*', touche);
        QTest::newRow("autre matière") << "Cb_Matiere"
                                       << "chimie⇥12↓14↓";
        QTest::newRow("autre classe") << "Cb_Classe"
                                      << "GM4⇥⇥dro⇥12↓14↓";
    }
    void Une_Liste_Commencee_Trop_Tot_N_Est_Ecrite_Nulle_Part()
    {
        QFETCH(QString, liste);
        QFETCH(QString, frappe);
        Appliquer_Apparence(*qApp, Langue::Francais);
        Essai e;
        e.contexte.base.Ecrire(
            "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`) VALUES (?, 'Lundi3', 1, '2e langue')", {Promotion::classe});
        e.Choisir("Cb_Periode", "Semestre 2");
        e.Choisir("Cb_Periode", "Semestre 1");
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Trouver(liste)->setFocus();
        e.Taper_Au_Clavier(frappe);
        QCOMPARE(e.Trouver<QComboBox>("Cb_Matiere")->currentText(), Promotion::droit);
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), QStringList(5, ""));
        QVERIFY2(Avis().contains("cliquez"), qUtf8Printable(Avis()));

        // The mouse leads to the marks of the wrong class or subject, too.
        e.Trouver(liste)->setFocus();
        e.Taper_Au_Clavier("x");
        e.Cliquer_Titre(Fiche::Test);
        e.Taper_Au_Clavier("12↓");
        e.Trouver(liste)->setFocus();
        e.Taper_Au_Clavier("x");
        ::Cliquer(e.Grille()->viewport(), e.Grille()->visualRect(e.Grille()->model()->index(0, Fiche::Test)).center());
        QCOMPARE(e.Grille()->Colonne_Courante(), int(Fiche::Test));
        e.Taper_Au_Clavier("12↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), QStringList(5, ""));

        e.Trouver("Cb_Matiere")->setFocus();
        e.Taper_Au_Clavier("dro⇥12↓14↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), QStringList({"12,0", "14,0", "", "", ""}));
        Message([&] { e.Cliquer("CmdAn"); });
    }

    // What was typed by mistake stops one arrow, not the next, also where no marks can follow.
    void Une_Liste_Du_Haut_Garde_Ses_Fleches()
    {
        Appliquer_Apparence(*qApp, Langue::Francais);
        Essai e;
        const auto essayer = [&e](QWidget* fenetre) {
            auto* periode = Controle<QComboBox>(fenetre, "Cb_Periode");
            periode->setCurrentIndex(0);
            periode->setFocus();
            e.Taper_Au_Clavier("x↓");
            QCOMPARE(periode->currentIndex(), 0);
            e.Taper_Au_Clavier("↓");
            QCOMPARE(periode->currentIndex(), 1);
        };
        e.contexte.base.Ecrire("DELETE FROM `Emplois`");
        e.Choisir("Cb_Periode", "Semestre 2");
        essayer(e.fenetre.get());
        e.Cliquer("Command3");
        essayer(Attendre("Frm_Bul"));
    }

    void Un_Titre_Mene_Au_Premier_Etudiant()
    {
        Essai e;
        for (int n = 10; n < 40; ++n)
            Promotion::Inscrire(e.contexte.base, QString("Eleve %1").arg(n), "Ali");
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Grille()->scrollToBottom();
        e.Cliquer_Titre(Fiche::DS);
        e.Taper_Au_Clavier("11↓12↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::DS).mid(0, 3), QStringList({"11,0", "12,0", ""}));

        // Wheeled out of sight, the cell comes back with what is typed.
        e.Grille()->scrollToBottom();
        e.Taper_Au_Clavier("13");
        QVERIFY(e.Grille()->viewport()->rect().contains(e.Grille()->visualRect(e.Grille()->currentIndex())));
        e.Taper_Au_Clavier("↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::DS).mid(0, 4), QStringList({"11,0", "12,0", "13,0", ""}));
    }

    // The list on paper goes by names.
    void Une_Classe_Rangee_Par_Moyenne_Ne_Prend_Pas_De_Liste()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier("11↓12↓13↓14↓15↓");
        e.Cliquer("Command1");
        e.Cliquer("CmdVal");
        e.Taper_Au_Clavier("1↓2↓3↓4↓5↓");
        QVERIFY2(Avis().contains("moyenne"), qUtf8Printable(Avis()));
        e.Cliquer_Titre(Fiche::TP);
        e.Taper_Au_Clavier("1↓2↓");
        QVERIFY(!e.fenetre->isWindowModified());
        for (const QChar suite : QString("↓⏎")) {   // a single cell takes its correction, the next student none
            ::Cliquer(e.Grille()->viewport(), e.Grille()->visualRect(e.Grille()->model()->index(0, Fiche::EX)).center());
            e.Taper_Au_Clavier(QString("16") + suite + "17" + suite);
            QCOMPARE(Colonne_De(e.Grille(), Fiche::EX), QStringList({"16,0", "", "", "", ""}));
            QVERIFY2(Avis().contains("moyenne"), qUtf8Printable(Avis()));
            Afficher_Message("");
        }
        e.Cliquer("Titre");
        e.Cliquer_Titre(Fiche::TP);
        e.Taper_Au_Clavier("1↓2↓3↓4↓5↓");
        e.Cliquer("CmdVal");
        QCOMPARE(Stockees(e.contexte.base, "`Test`, `TP`"), QStringList({"11 1", "12 2", "13 3", "14 4", "15 5"}));
    }

    // Another station has added a student, while this one was looking for the next sheet.
    void Une_Interruption_Garde_La_Place()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier("11↓12↓");
        e.Cliquer("CmdVal");
        QWidget autre;
        autre.show();
        autre.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&autre));
        Promotion::Inscrire(e.contexte.base, "يوسف", "Ali");   // behind all others
        e.fenetre->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(e.fenetre.get()));
        QTRY_COMPARE(e.Grille()->Nb_Lignes(), 6);
        e.Taper_Au_Clavier("13↓");
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), QStringList({"11,0", "12,0", "13,0", "", "", ""}));
    }

    // The keys of the comma and the point in an Arabic layout, and with Shift held or let go too soon in a French one. 125 is no mark.
    void Une_Virgule_Manquee_Ne_Donne_Pas_Vingt()
    {
        Essai e;
        for (const QChar signe : QString("ةوز?;")) {
            Double_Cliquer(e.Grille(), 0, Fiche::Test);
            e.Frapper({QString("12") + signe + '5', signe + QString("5")});
            QCOMPARE(e.Grille()->Lignes()[0].mid(Fiche::Test, 2), QStringList({"12,5", "00,5"}));
        }
        for (const QString note : {"1é", "1'", "ش", "125", "20.01"}) {   // 12 and 14 there, Shift let go too soon; the Arabic layout
            Double_Cliquer(e.Grille(), 0, Fiche::Test);
            e.Frapper({note, "6"});
            QVERIFY2(Avis().contains("« " + note + " »") && !Avis().isRightToLeft(), qUtf8Printable(Avis()));
            QCOMPARE(e.Grille()->Lignes()[0].mid(Fiche::Test, 2), QStringList({"12,5", "06,0"}));
        }
        for (const char* copie : {" 9,75\r\n", "12\r\n13\r\n14\r\n"}) {   // a cell of a spreadsheet; a column of it is no mark
            QApplication::clipboard()->setText(copie);
            Double_Cliquer(e.Grille(), 0, Fiche::Test);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_V, Qt::ControlModifier);
            e.Taper_Au_Clavier("⏎");
        }
        QVERIFY2(Avis().contains("« 12 13 14 »"), qUtf8Printable(Avis()));
        Double_Cliquer(e.Grille(), 0, Fiche::Test);
        e.Taper_Au_Clavier("⇥7⇥8⇥");
        QCOMPARE(e.Grille()->Lignes()[0].mid(Fiche::Test, 5), QStringList({"09,75", "07,0", "08,0", "", ""}));
        QCOMPARE(e.Grille()->Colonne_Courante(), int(Fiche::EX));   // past the closed column
        Message([&] { e.Cliquer("CmdAn"); });
    }

    // The list of the exam comes when the marks of the term are stored: Down stays in its column, Enter leads into them.
    void Une_Liste_Tapee_Sur_Les_Autres_Notes_Demande()
    {
        Essai e;
        Promotion::Noter(e.contexte.base, Promotion::algebre, 1, {"7", "8", "9", "10"});
        e.Cliquer("Titre");
        Double_Cliquer(e.Grille(), 0, Fiche::EX);
        for (const char* touches : {"12", "13", "14", "15"}) {
            for (const char* touche = touches; *touche != 0; ++touche)
                QTest::keyClick(QApplication::focusWidget(), *touche);   // the first one opens the cell
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Down);
        }
        e.Cliquer("CmdVal");
        QVERIFY2(Avis().contains("TP, DS.") && Avis().contains("Aucune pondération"), qUtf8Printable(Avis()));
        const QStringList deux_listes{"7 12", "8 13", "9 14", "10 15"};
        QCOMPARE(Stockees(e.contexte.base, "`Test`, `EX`"), deux_listes);

        Double_Cliquer(e.Grille(), 0, Fiche::EX);
        e.Frapper(QString("1 2 3 4 5 6 1 2 3 4 5 6 1").split(' '));
        QCOMPARE(Message([&] { e.Cliquer("CmdVal"); }, QMessageBox::Cancel), "Changer 7 notes déjà enregistrées pour « Semestre 1 » ?");
        QCOMPARE(Stockees(e.contexte.base, "`Test`, `EX`"), deux_listes);
        Message([&] { e.Cliquer("CmdAn"); });
        Attendre("Frm_SN");
        QVERIFY(e.Grille()->hasFocus());   // also behind a question
    }

    // Three have come from a class that counts the exam alone.
    void Nomme_Dont_La_Moyenne_Change_Aussi()
    {
        Essai e;
        Promotion::Noter(e.contexte.base, Promotion::algebre, 1, {"18;10;10;;12", "10;10;10;;12", ";;;;9", ";;;;9", ";;;;9"});
        e.contexte.base.Ecrire("UPDATE `Notes` SET `Id_Coeff`=5, `Moy`=`EX` WHERE `Id_Et`>2");
        const QStringList avant = Stockees(e.contexte.base, "`Id_Coeff`, `EX`, `Moy`");
        e.Cliquer("Titre");
        Double_Cliquer(e.Grille(), 1, Fiche::EX);
        e.Frapper({"13"});
        const QString question = Message([&] { e.Cliquer("CmdVal"); }, QMessageBox::Cancel);
        QVERIFY2(question.contains("pondération 5") && question.contains("Abid") && !question.contains("Baccar"), qUtf8Printable(question));
        QCOMPARE(Stockees(e.contexte.base, "`Id_Coeff`, `EX`, `Moy`"), avant);
        Message([&] { e.Cliquer("CmdVal"); });
        QCOMPARE(Stockees(e.contexte.base, "`EX`, `Moy`").mid(0, 2), QStringList({"12 12", "13 13"}));
    }

    void Suit_Le_Choix_Et_La_Ponderation()
    {
        Essai e;
        e.contexte.base.Ecrire(
            "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`) VALUES (?, 'Lundi3', 1, 'Économie')", {Promotion::classe});
        e.Choisir("Cb_Periode", "Semestre 2");
        e.Choisir("Cb_Periode", "Semestre 1");
        QCOMPARE(e.Trouver<QComboBox>("Cb_Matiere")->itemText(2), "Économie");   // behind "Droit", which week B has
        e.Choisir("Cb_Matiere", Promotion::droit);
        QCOMPARE(e.Trouver<QComboBox>("Cb_Enseignant1")->currentText(), "Sassi");
        e.Cliquer_Titre(Fiche::TP);
        for (const char* fleche : {"ImgD", "ImgG"}) {   // one step too far, and back
            e.Cliquer(fleche);
            QCOMPARE(e.Grille()->Colonne_Courante(), int(Fiche::TP));
        }
        e.Ponderer(10);
        e.Choisir("Cb_Matiere", Promotion::algebre);
        QFile::copy(e.banc.Chemin("Brox.mdb"), e.banc.Chemin("Autre.mdb"));
        Sources::Definir("MonAutre", e.banc.Chemin("Autre.mdb"));
        for (const auto& [emploi, ponderation] : {std::pair("MonAutre", "1"), {"MonBrox", "11"}}) {   // on another day
            e.fenetre.reset();
            e.contexte.Ouvrir_Base(emploi);
            e.Ouvrir();
            e.Choisir("Cb_Matiere", Promotion::droit);
            QCOMPARE(e.Trouver<QLabel>("Labc")->text(), ponderation);
        }
        e.Grille()->Choisir(3, Fiche::TP);
        e.Grille()->setFocus();
        for (const char* touches : {"1", "⏎"}) {
            e.Taper_Au_Clavier(touches);
            QVERIFY(!e.Grille()->En_Saisie());
            QVERIFY2(Avis().contains("0 %"), qUtf8Printable(Avis()));
            Afficher_Message("");
        }
        Double_Cliquer(e.Grille(), 3, Fiche::EX);
        e.Frapper({"8", "16"});
        e.Taper_Au_Clavier("9⏎10⏎");   // there is no further student
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Moy), QStringList({"", "", "", "08,0", "16,0"}));
        e.Cliquer("CmdVal");

        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 4)", {Promotion::droit});
        e.Choisir("Cb_Periode", "Semestre 2");
        QCOMPARE(e.Trouver<QLabel>("Labc")->text() + ' ' + e.Trouver<QLabel>("CoefG")->text(), "19 4");
        QCOMPARE(e.Grille()->Texte(4, Fiche::Moy), "");
        e.Choisir("Cb_Periode", "Semestre 1");
        e.Choisir("Cb_Matiere", Promotion::droit);
        QCOMPARE(e.Trouver<QLabel>("Labc")->text() + ' ' + e.Trouver<QLabel>("CoefG")->text(), "11 2");
        QCOMPARE(e.Trouver<QLabel>("SuPer")->text(), "0% 0% 0% 0% 100%");
        e.Ponderer(13);
        QVERIFY(!e.Trouver("ImgD")->isEnabled());
        QCOMPARE(e.Grille()->Texte(4, Fiche::Moy), "06,4");

        e.Cliquer("CmdAn");
        QCOMPARE(e.Trouver<QLabel>("Labc")->text(), "11");
        e.Choisir("Cb_Classe", "GE2");   // it has no session
        QVERIFY(e.Grille()->Nb_Lignes() == 1 && !e.Grille()->isEnabled());
        e.Choisir("Cb_Dep", "GM");
        QVERIFY(e.Grille()->accessibleDescription().startsWith("Aucune classe"));
    }

    // The class is ranked, the arrows go there and back, and the shares have been corrected since the marks were stored.
    void Un_Regard_Ne_Demande_Pas_D_Enregistrer()
    {
        Essai e;
        Promotion::Noter(e.contexte.base, Promotion::algebre, 1, {"10;;;;15"});
        e.contexte.base.Ecrire("UPDATE `Coefficient` SET `TEST`=40, `TP`=0, `DS`=0, `Ex`=60 WHERE `Id_C`=1");
        e.contexte.base.Ecrire("UPDATE `Notes` SET `Rang`=NULL");
        e.Cliquer("Titre");
        e.Cliquer("Command1");
        QVERIFY(e.Grille()->Texte(0, Fiche::Classement) == "1" && e.Trouver("CmdVal")->isEnabled() && !e.fenetre->isWindowModified());
        for (const char* commande : {"ImgD", "ImgG"})
            e.Cliquer(commande);
        QVERIFY(!e.fenetre->isWindowModified() && e.Trouver("CmdVal")->isEnabled());
        e.Cliquer("CmdVal");
        QCOMPARE(Stockees(e.contexte.base, "`Moy`"), QStringList{"13"});
        QVERIFY(!e.Trouver("CmdVal")->isEnabled());
        Double_Cliquer(e.Grille(), 0, Fiche::Appreciation);
        Controle<QComboBox>(e.Grille(), "Saisie")->setCurrentIndex(1);   // the window goes with its open cell: nothing asks what is gone
    }

    void Mene_A_La_Ponderation_De_L_Ecole()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Coefficient` (`Id_C`, `Coef`, `TEST`, `Ex`) VALUES (20, 1, 30, 70)");   // 19 was deleted
        e.Ponderer(18);
        QCOMPARE(e.Trouver<QLabel>("Labc")->text() + ": " + e.Trouver<QLabel>("SuPer")->text(), "20: 30% 0% 0% 0% 70%");
        QVERIFY(!e.Trouver("ImgD")->isEnabled());
        e.Cliquer("ImgG");
        QCOMPARE(e.Trouver<QLabel>("Labc")->text(), "18");
    }

    // Law was marked when nobody could choose 4; what was chosen stays as it is.
    void Propose_Le_Coefficient_De_La_Fiche()
    {
        Essai e;
        Base& base = e.contexte.base;
        Promotion::Noter(base, Promotion::droit, 3, {";;;;9", ";;;;12"});
        Promotion::Noter(base, Promotion::algebre, 9, {";;;;5"});
        base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 4), (?, 4)", {Promotion::droit, Promotion::algebre});
        e.Choisir("Cb_Matiere", Promotion::droit);
        auto* etat = e.Trouver<QLabel>("Lab_Etat");
        QVERIFY2(etat->text().contains("a le coefficient 4"), qUtf8Printable(etat->text()));
        QTest::mouseClick(etat, Qt::LeftButton, {}, {20, etat->height() / 2});
        QCOMPARE(e.Trouver<QLabel>("Labc")->text() + ' ' + e.Trouver<QLabel>("CoefG")->text(), "21 4");
        QCOMPARE(Stockees(base, "`Id_Coeff`"), QStringList({"3", "9", "3"}));
        e.Cliquer("CmdVal");
        QCOMPARE(Stockees(base, "`Id_Coeff`, `EX`, `Moy`"), QStringList({"21 9 3.6", "9 5 2", "21 12 4.8"}));
        QCOMPARE(etat->text(), "");
        e.Choisir("Cb_Matiere", Promotion::algebre);
        QCOMPARE(etat->text(), "");

        e.Ouvrir();
        QVERIFY(e.Trouver("Cb_Dep")->hasFocus());   // the first thing that is pressed closes the lists
        e.Ponderer(1);
        QCOMPARE(e.Trouver<QLabel>("Labc")->text(), "10");
    }

    // The right arrow comes first to the school's own weighting with another subject's coefficient.
    void Propose_Le_Coefficient_Des_L_Enregistrement()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 3)", {Promotion::droit});
        e.contexte.base.Ecrire("INSERT INTO `Coefficient` (`Id_C`, `Coef`, `TEST`, `Ex`) VALUES (19, 2, 40, 60), (20, 3, 40, 60)");
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Ponderer(6);
        QCOMPARE(e.Trouver<QLabel>("Labc")->text(), "19");
        Double_Cliquer(e.Grille(), 0, Fiche::EX);
        e.Frapper({"12"});
        e.Cliquer("CmdVal");
        QVERIFY(e.Trouver<QLabel>("Lab_Etat")->text().contains("a le coefficient 3"));
        Double_Cliquer(e.Grille(), 1, Fiche::EX);
        e.Frapper({"11"});
        QVERIFY(e.fenetre->isWindowModified() && e.Trouver<QLabel>("Lab_Etat")->text().contains("a le coefficient 3"));
    }

    // Whoever comes back with a click into the grid means the student whom he saw there.
    void Dit_Qui_A_Quitte_La_Classe()
    {
        Essai e;
        const QString dit = e.Revenir_Apres("DELETE FROM `Etudiant` WHERE `Ident`=2");
        QVERIFY2(dit.endsWith("Baccar Ali"), qUtf8Printable(dit));
        QCOMPARE(e.Grille()->Texte(1, Fiche::Nom), "Chaabane Ali");
    }

    // Under its old name the class would seem to have lost its marks.
    void Dit_Qu_Une_Matiere_A_Change_De_Nom()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        const QString dit = e.Revenir_Apres("UPDATE `Emplois` SET `MatièreB`='Droit civil' WHERE `MatièreB`='Droit'");
        QVERIFY2(dit.startsWith("Droit n'est plus dans l'emploi de GE1/A."), qUtf8Printable(dit));
        e.Taper_Au_Clavier("12↓");   // another subject is shown: nothing is written there
        QVERIFY(!e.Trouver("CmdVal")->isEnabled());
        e.Choisir("Cb_Matiere", "Droit civil");

        // So has another one of the list, by the time that it is chosen.
        e.contexte.base.Ecrire("UPDATE `Emplois` SET `Matière`='Analyse' WHERE `Matière`=?", {Promotion::algebre});
        QVERIFY(Message([&] { e.Choisir("Cb_Matiere", Promotion::algebre); }).startsWith(Promotion::algebre + " n'est plus"));
        e.Taper_Au_Clavier("12↓");
        QVERIFY(!e.Trouver("CmdVal")->isEnabled());
        e.Choisir("Cb_Matiere", "Analyse");
    }

    // Somebody renames both in the main program while a list is typed.
    void Une_Liste_Suit_Sa_Classe_Et_Sa_Matiere()
    {
        Essai e;
        e.Cliquer("Command3");
        QWidget* bulletin = Attendre("Frm_Bul");
        bulletin->close();
        Attendre("Frm_SN");
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Autre'), (?)", {Promotion::algebre});
        e.Choisir("Cb_Matiere", Promotion::algebre);
        e.Taper_Au_Clavier("11↓12↓");
        for (const char* colonne : {"Emplois` SET `Classe", "Etudiant` SET `Classe", "Classe` SET `Nom"})
            e.contexte.base.Ecrire(
                QString("UPDATE `%1`='GE3' WHERE `%2`=?").arg(colonne, QString(colonne).section('`', -1)), {Promotion::classe});
        for (const char* colonne : {"Emplois` SET `Matière", "Matière` SET `Nom"})
            e.contexte.base.Ecrire(
                QString("UPDATE `%1`='Analyse' WHERE `%2`=?").arg(colonne, QString(colonne).section('`', -1)), {Promotion::algebre});
        e.Taper_Au_Clavier("13↓");
        e.Cliquer("CmdVal");
        QCOMPARE(Stockees(e.contexte.base, "`Matiere`, `Test`"), QStringList({"Analyse 11", "Analyse 12", "Analyse 13"}));
        QCOMPARE(e.Trouver<QComboBox>("Cb_Classe")->currentText(), "GE3");
        QCOMPARE(e.Trouver<QComboBox>("Cb_Matiere")->currentText(), "Analyse");
        e.Cliquer("Command3");
        QCOMPARE(Controle<QComboBox>(bulletin, "Cb_Etudiant")->count(), 5);

        // Cards that stay open lose who leaves the class: his would be empty.
        QWidget autre;
        autre.show();
        autre.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&autre));
        e.contexte.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GE2' WHERE `Ident`=1");
        bulletin->activateWindow();
        QTRY_COMPARE(Controle<QComboBox>(bulletin, "Cb_Etudiant")->count(), 4);
        QCOMPARE(Controle<QComboBox>(bulletin, "Cb_Etudiant")->currentText(), "");   // nor does another's card take its place
        QVERIFY(!Controle<QAbstractButton>(bulletin, "Command2")->isEnabled());
    }

    // The next list on paper has him at his place. The marks that were typed meanwhile stay with their students.
    void Un_Nouveau_Prend_Sa_Place_Dans_La_Liste()
    {
        Essai e;
        e.Choisir("Cb_Matiere", Promotion::droit);
        e.Taper_Au_Clavier("11↓12↓");
        Promotion::Inscrire(e.contexte.base, "Baccar", "Ali");
        e.Taper_Au_Clavier("133↓14↓15↓");
        QVERIFY(Message([&] { e.Cliquer("CmdVal"); }).contains("Sont arrivés dans cette classe :\n\nBaccar Ali"));
        QCOMPARE(Colonne_De(e.Grille(), Fiche::Test), QStringList({"11,0", "12,0", "", "", "14,0", "15,0"}));

        // A notice tells namesakes apart.
        e.Grille()->Choisir(2, Fiche::Test);
        e.Taper_Au_Clavier("99↓");
        QVERIFY2(Avis().contains("« Baccar Ali (7) »"), qUtf8Printable(Avis()));
        QVERIFY(Message([&] { e.Cliquer("CmdVal"); }).contains("Baccar Ali (7) : 99"));

        // Nor has it who has left.
        Attendre("Frm_SN");
        e.Grille()->Choisir(0, Fiche::TP);
        e.Taper_Au_Clavier("9↓");
        e.contexte.base.Ecrire("UPDATE `Etudiant` SET `Classe`='GE2' WHERE `Nom`='Chaabane'");
        QVERIFY(Message([&] { e.Cliquer("CmdVal"); }).contains("Ne sont plus dans cette classe :\n\nChaabane Ali"));
    }

    void Ne_Perd_Rien_Sans_Demander()
    {
        Essai e;
        Double_Cliquer(e.Grille(), 4, Fiche::DS);
        e.Frapper({"12", "10"});
        for (const char* fleche : {"ImgD", "ImgG"})
            e.Cliquer(fleche);
        for (const char* commande : {"CmdAn", "Titre"}) {
            QVERIFY(Message([&] { e.Cliquer(commande); }, QMessageBox::Cancel).contains("perdues"));
            Attendre("Frm_SN");
        }
        Message([&] { QVERIFY(!e.fenetre->close()); }, QMessageBox::Cancel);
        Attendre("Frm_SN");

        Promotion::Noter(e.contexte.base, Promotion::algebre, 1, {"", "", "", "", ";;;;5"});
        QVERIFY(Message([&] { e.Cliquer("CmdVal"); }).contains("العياري"));
        Attendre("Frm_SN");
        QCOMPARE(Stockees(e.contexte.base, "`EX`"), QStringList{"5"});
        Message([&] { QVERIFY(e.fenetre->close()); }, QMessageBox::Yes);
        QCOMPARE(Stockees(e.contexte.base, "`EX`"), QStringList{"10"});
    }

    // Who leaves his marks for later prints the whole class without another question. New ones are another matter.
    void Non_Vaut_Pour_Tous_Les_Bulletins()
    {
        Essai e;
        Installer_Modeles();
        Double_Cliquer(e.Grille(), 0, Fiche::Test);
        e.Taper_Au_Clavier("12↓");
        Message([&] { e.Cliquer("Command3"); }, QMessageBox::No);
        QWidget* bulletin = Attendre("Frm_Bul");
        {
            const Reponses reponses;
            Cliquer(bulletin, "Command1");
            QCOMPARE(reponses.dites, QStringList());
        }
        e.fenetre->activateWindow();
        Attendre("Frm_SN");
        e.Taper_Au_Clavier("13");
        bulletin->activateWindow();
        Attendre("Frm_Bul");
        Message([&] { Cliquer(bulletin, "Command1"); }, QMessageBox::Cancel);
        Attendre("Frm_SN");
        Message([&] { QVERIFY(e.fenetre->close()); }, QMessageBox::No);   // this loses them
    }

    // The lists of subjects and of marks were imported while the window was open.
    void Le_Bulletin_A_Le_Coefficient_D_Une_Matiere_Importee()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 4)", {Promotion::droit});
        e.contexte.base.Ecrire(
            "INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `Test`, `TP`, `DS`, `EX`) VALUES (1, 1, ?, 10, 12, 14, 15)",
            {Promotion::droit});
        e.Cliquer("Command3");
        QCOMPARE(Controle<Tableau>(Attendre("Frm_Bul"), "Grid1")->Texte(0, Bulletin::Co), "4");
    }

    // Who stored the tests was told so, months ago. Students without any mark in a subject don't have it on their card, and rise in rank.
    void Le_Bulletin_Nomme_Les_Notes_Qui_Manquent()
    {
        Essai e;
        Installer_Modeles();
        Promotion::Noter(e.contexte.base, Promotion::algebre, 5, {";;;;13", ";;;;9", ";;;;8", ";;;;7", ";;;;6"});
        Promotion::Noter(e.contexte.base, Promotion::droit, 2, {";12;10", ";11", ";9;9;;9", ";8;8;;8"});
        e.Cliquer("Command3");
        QWidget* bulletin = Attendre("Frm_Bul");
        const QString questions = Message([&] { Cliquer(bulletin, "Command1"); });
        for (const char* dit : {"\n\nDroit : DS (1) / EX (2)\n\n", "\n\nDroit (1)\n\n"})
            QVERIFY2(questions.contains(dit), qUtf8Printable(questions));
    }

    // Who reads a sheet against his list before he saves it prints what he sees. He is asked once.
    void La_Feuille_Propose_D_Enregistrer()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("scolarite", true);
        Essai e;
        Promotion::Noter(e.contexte.base, Promotion::algebre, 5, {";;;;13,25"});
        e.Cliquer("Titre");
        Double_Cliquer(e.Grille(), 0, Fiche::EX);
        e.Taper_Au_Clavier("7,5↓");
        Message([&] { e.Cliquer("Command2"); }, QMessageBox::Cancel);
        QCOMPARE(imprimerie.Travaux("scolarite"), 0);
        Attendre("Frm_SN");
        Message([&] { e.Cliquer("Command2"); }, QMessageBox::No);
        e.Cliquer("Command2");
        QCOMPARE(imprimerie.Travaux("scolarite"), 2);
        QVERIFY2(imprimerie.Texte(2).contains("7,5"), qUtf8Printable(imprimerie.Texte(2)));
        QCOMPARE(Stockees(e.contexte.base, "`EX`"), QStringList{"13.25"});
        Message([&] { e.Cliquer("Command3"); }, QMessageBox::Cancel);   // report cards would lack it
        Attendre("Frm_SN");
        Double_Cliquer(e.Grille(), 0, Fiche::EX);
        e.Taper_Au_Clavier("8,5↓");
        Message([&] { e.Cliquer("Command2"); }, QMessageBox::Yes);
        QCOMPARE(Stockees(e.contexte.base, "`EX`"), QStringList{"8.5"});

        // A guest tries a weighting, which locks nothing and asks nothing.
        e.contexte.utilisateur.domaine = Utilisateur::Etendu;
        e.Cliquer("ImgG");
        e.Cliquer("Command2");
        QVERIFY(e.Trouver("Cb_Matiere")->isEnabled());
        QCOMPARE(imprimerie.Travaux("scolarite"), 4);
    }

    // A colleague stores the exam while this window stays open.
    void La_Feuille_Et_Les_Rangs_Ont_Les_Notes_D_Un_Collegue()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("scolarite", true);
        Essai e;
        Promotion::Noter(e.contexte.base, Promotion::algebre, 5, {";;;;13,25", ";;;;9"});
        e.Cliquer("Command2");
        QVERIFY2(imprimerie.Texte(1).contains("13,25"), qUtf8Printable(imprimerie.Texte(1)));
        e.contexte.base.Ecrire("UPDATE `Notes` SET `EX`=19 WHERE `Id_Et`=2");
        e.Cliquer("Command1");
        QCOMPARE(e.Grille()->Texte(0, Fiche::Nom), "Baccar Ali");

        // Without a connection it is printed as it stands.
        e.contexte.base.Ecrire("ALTER TABLE `Emplois` RENAME TO `Ailleurs`");
        e.Cliquer("Command2");
        QCOMPARE(imprimerie.Travaux("scolarite"), 2);
        e.contexte.base.Ecrire("ALTER TABLE `Ailleurs` RENAME TO `Emplois`");

        // Nor is the sheet of a renamed subject an empty one.
        e.contexte.base.Ecrire("UPDATE `Emplois` SET `Matière`='Analyse' WHERE `Matière`=?", {Promotion::algebre});
        e.contexte.base.Ecrire("UPDATE `Notes` SET `Matiere`='Analyse'");
        QVERIFY(Message([&] { e.Cliquer("Command2"); }).startsWith(Promotion::algebre + " n'est plus"));
        QCOMPARE(imprimerie.Travaux("scolarite"), 2);
    }

    void Imprime_La_Feuille_Et_Le_Bulletin()
    {
        const Imprimerie imprimerie;
        Essai e;
        Installer_Modeles();
        Promotion::Noter(e.contexte.base, Promotion::algebre, 5, {";;;;13,25"});
        e.Cliquer("Titre");
        QVERIFY(Message([&] { e.Cliquer("Command2"); }).contains("Aucune imprimante"));
        imprimerie.Ajouter("scolarite", true);
        Attendre("Frm_SN");
        e.Cliquer("Command2");
        e.Cliquer("Command3");
        QWidget* bulletin = Attendre("Frm_Bul");
        e.contexte.base.Ecrire("UPDATE `Notes` SET `EX`=9.75, `Moy`=9.75");   // another station, while the card is shown
        Cliquer(bulletin, "Command2");
        QCOMPARE(imprimerie.Travaux("scolarite"), 2);
        QVERIFY(imprimerie.Texte(1).contains("Dridi Ali") && imprimerie.Texte(1).contains("13,25"));
        QVERIFY(imprimerie.Texte(2).contains("Bulletin de : Abid Ali") && imprimerie.Texte(2).contains("9,75"));

        // An imported subject that would count 0 on paper. Who prints the whole class all the same says so once.
        e.contexte.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `EX`) VALUES (1, 2, 'Droit', 12)");
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES ('Droit', 3)");
        ::Choisir(bulletin, "Cb_Ident", "2");
        QVERIFY(Message([&] { Cliquer(bulletin, "Command2"); }, QMessageBox::Cancel).contains("Droit"));
        QCOMPARE(imprimerie.Travaux("scolarite"), 2);
        QCOMPARE(Message([&] { Cliquer(bulletin, "Command2"); }).count("Droit"), 1);
        ::Choisir(bulletin, "Cb_Ident", "3");
        Cliquer(bulletin, "Command2");
        QCOMPARE(imprimerie.Travaux("scolarite"), 4);
        e.contexte.base.Ecrire("DELETE FROM `Notes` WHERE `Matiere`='Droit'");
        e.contexte.base.Ecrire("INSERT INTO `Matière` (`Nom`, `Coefficient`) VALUES (?, 4)", {Promotion::algebre});
        ::Choisir(bulletin, "Cb_Ident", "1");
        const QString question = Message([&] { Cliquer(bulletin, "Command2"); }, QMessageBox::Cancel);
        QVERIFY2(question.endsWith("Algèbre d'été : 1 au lieu de 4\n\nFaire les bulletins quand même ?"), qUtf8Printable(question));
        QCOMPARE(imprimerie.Travaux("scolarite"), 4);
        Message([&] { Cliquer(bulletin, "Command1"); });
        e.contexte.base.Ecrire("UPDATE `Coefficient` SET `Test`=20, `Ex`=80 WHERE `Id_C`=5");
        QVERIFY(Message([&] { Cliquer(bulletin, "Command2"); }, QMessageBox::Cancel).contains("ancienne pondération"));
        e.contexte.base.Ecrire("UPDATE `Coefficient` SET `Test`=0, `Ex`=100 WHERE `Id_C`=5");

        // What the council says outlives a look at another card.
        Ecrire(::Trouver(bulletin, "Text1"), "A encourager");
        for (const char* etudiant : {"2", "1"})
            ::Choisir(bulletin, "Cb_Ident", etudiant);
        bulletin->close();
        QVERIFY(Message([&] { QVERIFY(!e.fenetre->close()); }, QMessageBox::Cancel).endsWith("perdue pour :\n\nAbid Ali"));
        Attendre("Frm_SN");
        e.Cliquer("Command3");
        Attendre("Frm_Bul");
        Cliquer(bulletin, "Opt_File");
        Cliquer(bulletin, "Command2");
        QCOMPARE(imprimerie.Travaux("scolarite"), 4);
        QVERIFY(Lire_Fichier_Pdf(e.banc.Chemin("Data/Brox/P1/Emplois/Notes/Etudiants/GE1_A/Abid Ali.pdf")).contains("A encourager"));

        // A corrected mark is on the next card; one that was given up with the entry window asks no more.
        const auto corriger = [&](const QString& note) {
            e.fenetre->activateWindow();
            Attendre("Frm_SN");
            Double_Cliquer(e.Grille(), 0, Fiche::EX);
            e.Frapper({note});
        };
        corriger("19,25");
        bulletin->activateWindow();
        Attendre("Frm_Bul");
        Message([&] { Cliquer(bulletin, "Command1"); }, QMessageBox::Yes);
        QCOMPARE(Controle<Tableau>(bulletin, "Grid1")->Texte(0, Bulletin::Exa), "19,25");

        // A refused one is named before the card is printed with the old mark.
        const QString carte = e.banc.Chemin("Data/Brox/P1/Emplois/Notes/Etudiants/GE1_A/Abid Ali.pdf");
        QVERIFY(QFile::remove(carte));
        corriger("1é3");
        bulletin->activateWindow();
        Attendre("Frm_Bul");
        QVERIFY(Message([&] { Cliquer(bulletin, "Command2"); }, QMessageBox::Yes).contains("Abid Ali : 1é3") && !QFile::exists(carte));
        Attendre("Frm_SN");
        QVERIFY(!e.Trouver("CmdAn")->isEnabled());
        corriger("3");
        Message([&] { QVERIFY(e.fenetre->close()); }, QMessageBox::No);
        Attendre("Frm_Bul");
        {
            const Reponses reponses;
            Cliquer(bulletin, "Command1");
            QCOMPARE(reponses.dites, QStringList());
        }

        // A card that cannot be read is not printed empty.
        Cliquer(bulletin, "Opt_File");
        const int travaux = imprimerie.Travaux("scolarite");
        e.contexte.base.Ecrire("ALTER TABLE `Notes` RENAME TO `Ailleurs`");
        QVERIFY(Message([&] { Cliquer(bulletin, "Command2"); }).contains("table Notes"));
        QCOMPARE(imprimerie.Travaux("scolarite"), travaux);
    }

    void La_Connexion_Finit_Au_Quatrieme_Echec()
    {
        const Banc banc;
        Contexte contexte;
        bool admis = true;
        Dans(
            "frmLogin", [&] { admis = Demarrer(contexte, {.connexion = Demarrage::Toujours}, LigneCommande()); },
            [](QWidget* connexion) {
                for (const char* reste : {"2", "1", "0"}) {
                    Cliquer(connexion, "cmdOK");
                    QCOMPARE(Controle<QLabel>(connexion, "lblLabels(4)")->text(), reste);
                }
                Cliquer(connexion, "cmdOK");
            });
        QVERIFY(!admis);
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Note()
    {
        Essai e;
        Double_Cliquer(e.Grille(), 1, Fiche::TP);
        Ecrire(QApplication::focusWidget(), "17");
        const auto presente
            = [&] { return Colonne_De(e.Grille(), Fiche::TP).contains("17,0") || e.Compter("Notes", "`TP` LIKE '%17%'") > 0; };
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"CmdAn", "CmdVal"}, [&] { return presente() || e.Grille()->En_Saisie(); });
    }
};

ESSAI(TestNotesFenetres)
#include "test_notes_fenetres.moc"
