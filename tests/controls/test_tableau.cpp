#include "controls/forms/Tableau.h"
#include "tests/Essai.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Erreur.h"
#include "tests/Avis.h"
#include "tests/Grilles.h"
#include "controls/forms/Collage.h"

#include <QBoxLayout>
#include <QClipboard>
#include <QDialog>
#include <QScrollBar>
#include <QSignalSpy>

namespace
{
enum { Nom, Note, Remarque, Duree };

std::optional<QString> Sur_Vingt(int, const QString& texte)
{
    bool nombre = false;
    const double note = texte.toDouble(&nombre);
    if (texte.isEmpty())
        return texte;
    return nombre && note <= 20 ? std::optional(QString::number(note, 'f', 1)) : std::nullopt;
}

// A grid in a dialog whose confirming button must never be pressed by the way.
struct Feuille : QDialog
{
    Feuille()
    {
        tableau->Poser_Colonnes({
            {.titre = "Nom", .largeur = Tableau::Reste},
            {.titre = "Note", .largeur = 70, .alignement = Qt::AlignCenter, .saisie = Tableau::Libre, .accepter = Sur_Vingt},
            {.titre = "Avis",
                .largeur = 110,
                .saisie = Tableau::Liste,
                .choix =
                    [](int) {
                        return QStringList{"", "Bien", "Passable"};
                    }},
            {.titre = "Durée", .largeur = 90, .saisie = Tableau::Libre, .choix = [this](int) { return durees(); }},
        });
        tableau->Poser_Lignes({{"Ben Ali", "12.0", "Ancien avis"}, {"شريف"}, {"Zouari"}});
        auto* valider = new KiFlaXP("Valider", "Valider");
        valider->Confirmer();
        connect(valider, &KiFlaXP::clicked, this, &QDialog::accept);
        auto* tout = new QVBoxLayout(this);
        tout->addWidget(tableau);
        tout->addWidget(valider);
        resize(520, 260);
        show();
        (void)QTest::qWaitForWindowActive(this);
    }

    QPoint Milieu(int ligne, int colonne) const
    {
        return Sur_Fenetre(tableau->viewport(), tableau->visualRect(tableau->model()->index(ligne, colonne)).center());
    }
    void Cliquer(int ligne, int colonne, Qt::MouseButton bouton = Qt::LeftButton, Qt::KeyboardModifiers touches = {})
    {
        QTest::mouseClick(windowHandle(), bouton, touches, Milieu(ligne, colonne));
    }
    void Ouvrir(int ligne, int colonne) { QTest::mouseDClick(windowHandle(), Qt::LeftButton, {}, Milieu(ligne, colonne)); }
    void Presser(Qt::Key touche) { QTest::keyClick(windowHandle(), touche); }
    void Taper(const QByteArray& texte)
    {
        for (const char lettre : texte)
            QTest::keyClick(windowHandle(), lettre);
    }
    bool Saisie_Ouverte() const { return focusWidget() && focusWidget()->objectName() == "Saisie"; }

    Tableau* tableau = new Tableau("Grille");
    std::function<QStringList()> durees = [] { return QStringList{"60", "120"}; };
};
}

class test_tableau : public QObject
{
    Q_OBJECT

private slots:
    void Copie_Sans_Case_Courante()
    {
        Feuille feuille;
        QApplication::clipboard()->setText("avant");
        feuille.tableau->Poser_Lignes({});
        QTest::keyClick(feuille.tableau, Qt::Key_C, Qt::ControlModifier);
        QCOMPARE(QApplication::clipboard()->text(), "avant");
    }

    void Ce_Qui_Est_Copie_Se_Colle_Dans_Une_Autre_Case()
    {
        Feuille f;
        f.Cliquer(0, Note);
        QTest::keyClick(f.tableau, Qt::Key_C, Qt::ControlModifier);
        f.Presser(Qt::Key_Down);
        QTest::keyClick(f.tableau, Qt::Key_V, Qt::ControlModifier);
        f.Presser(Qt::Key_Return);
        QCOMPARE(Colonne_De(f.tableau, Note), QStringList({"12.0", "12.0", ""}));
        f.Cliquer(0, Remarque);   // nothing can be typed there
        QTest::keyClick(f.tableau, Qt::Key_V, Qt::ControlModifier);
        QCOMPARE(f.tableau->Texte(0, Remarque), "Ancien avis");
    }

    void init() { Appliquer_Apparence(*qApp, Langue::Francais); }

    void Saisit_Sur_Place()
    {
        Feuille f;
        const QSignalSpy modifiees(f.tableau, &Tableau::Modifiee), refusees(f.tableau, &Tableau::Refusee);
        f.Ouvrir(0, Note);
        f.Taper("7");
        f.Presser(Qt::Key_Return);
        QCOMPARE(f.tableau->Texte(0, Note), "7.0");
        QVERIFY(f.isVisible() && !f.Saisie_Ouverte());

        f.Presser(Qt::Key_Down);
        f.Taper("15");   // the first letter opens the editor
        f.Cliquer(2, Nom);
        QCOMPARE(f.tableau->Texte(1, Note), "15.0");

        for (const auto& [texte, fin] : {std::pair("25", Qt::Key_Return), {"3", Qt::Key_Escape}}) {
            f.Ouvrir(1, Note);
            f.Taper(texte);
            f.Presser(fin);
        }
        QCOMPARE(f.tableau->Texte(1, Note), "15.0");
        QVERIFY(f.isVisible());
        QCOMPARE(modifiees.size(), 2);
        QCOMPARE(refusees.size(), 1);

        // What is being typed belongs to the rows that were shown.
        f.Ouvrir(2, Note);
        f.Taper("9");
        f.tableau->Poser_Lignes({{"A"}, {"B"}, {"C"}});
        f.Cliquer(0, Nom);
        QCOMPARE(f.tableau->Texte(2, Note), "");
    }

    void Suppr_Ouvre_La_Case_Videe()
    {
        Feuille f;
        for (const Qt::Key touche : {Qt::Key_Delete, Qt::Key_Backspace}) {
            f.Cliquer(0, Note);
            f.Taper("8");
            for (const Qt::Key cle : {Qt::Key_Return, touche, Qt::Key_Escape})
                f.Presser(cle);
            QCOMPARE(f.tableau->Texte(0, Note), "8.0");
            for (const Qt::Key cle : {touche, Qt::Key_Down})
                f.Presser(cle);
            QCOMPARE(f.tableau->Texte(0, Note), "");
            f.Cliquer(0, Duree);   // empty, with a list: nothing is chosen by the way
            for (const Qt::Key cle : {touche, Qt::Key_Down, touche, Qt::Key_Down})
                f.Presser(cle);
            QCOMPARE(Colonne_De(f.tableau, Duree), QStringList({"", "", ""}));
            QCOMPARE(f.tableau->Ligne_Courante(), 2);

            f.tableau->Poser(0, Remarque, "Bien");   // where nothing can be typed it is emptied at once, and no list drops down
            f.Cliquer(0, Remarque);
            f.Presser(touche);
            QCOMPARE(f.tableau->Texte(0, Remarque), "");
            QVERIFY(!f.tableau->En_Saisie());
        }
    }

    void Colle_Dans_Une_Case_Fermee()
    {
        Feuille f;
        QApplication::clipboard()->setText("7");
        for (const int colonne : {Note, Duree}) {
            f.Cliquer(0, colonne);
            QTest::keyClick(f.windowHandle(), Qt::Key_V, Qt::ControlModifier);
            f.Presser(Qt::Key_Down);
        }
        QCOMPARE(f.tableau->Texte(0, Note) + '|' + f.tableau->Texte(0, Duree), "7.0|7");
    }

    void Enchaine_Par_Entree()
    {
        Feuille f;
        std::vector<Tableau::Colonne> colonnes = f.tableau->Colonnes();
        colonnes[Note].enchaine = true;
        f.tableau->Poser_Colonnes(colonnes);
        f.Ouvrir(0, Note);
        for (const char* note : {"8", "9.5"}) {
            f.Taper(note);
            f.Presser(Qt::Key_Enter);
        }
        QVERIFY(f.Saisie_Ouverte());
        f.Taper("10");
        f.Cliquer(0, Nom);
        QCOMPARE(f.tableau->Texte(0, Note) + ' ' + f.tableau->Texte(1, Note) + ' ' + f.tableau->Texte(2, Note), "8.0 9.5 10.0");
        f.Ouvrir(0, Duree);
        f.Taper("5\t");   // the other columns are another list
        QCOMPARE(f.tableau->currentIndex(), f.tableau->model()->index(1, Remarque));
    }

    // Typed down the column: what is left over must not reach the last cell, by whichever key it comes.
    void Une_Liste_Finit_A_La_Derniere_Ligne()
    {
        for (const Qt::Key touche : {Qt::Key_Down, Qt::Key_Return}) {
            Feuille f;
            f.Cliquer(0, Note);
            for (const char* note : {"8", "", "10"}) {
                f.Taper(note);
                f.Presser(*note == '1' ? touche : Qt::Key_Down);
            }
            for (const char* note : {"11", "12"}) {
                f.Taper(note);
                QVERIFY(!f.Saisie_Ouverte() && Avis().startsWith("C'était la dernière case"));
                f.Presser(touche);
            }
            QCOMPARE(Colonne_De(f.tableau, Note), QStringList({"8.0", "", "10.0"}));
            f.Cliquer(2, Note);   // to correct it
            f.Taper("9");
            f.Presser(Qt::Key_Down);
            QCOMPARE(f.tableau->Texte(2, Note), "9.0");
            f.Presser(Qt::Key_Tab);   // and once more, by keyboard alone
            f.Presser(Qt::Key_Backtab);
            f.Taper("7");
            f.Presser(Qt::Key_Return);
            QCOMPARE(f.tableau->Texte(2, Note), "7.0");
        }
    }

    // Also where a cell offers a list: there the arrows choose, until something is typed.
    void Une_Liste_Tapee_Descend_Sans_Choisir()
    {
        Feuille f;
        f.Cliquer(0, Duree);
        for (const char* duree : {"60", "45"}) {
            f.Taper(duree);
            f.Presser(Qt::Key_Down);
        }
        f.Taper("30");
        f.Presser(Qt::Key_Up);
        QCOMPARE(Colonne_De(f.tableau, Duree), QStringList({"60", "45", "30"}));
        QCOMPARE(f.tableau->Ligne_Courante(), 1);
        f.Presser(Qt::Key_F2);
        f.Presser(Qt::Key_Down);
        f.Presser(Qt::Key_Return);
        QCOMPARE(f.tableau->Texte(1, Duree), "60");
        for (const auto& [page, choisie] : {std::pair(Qt::Key_PageDown, "120"), {Qt::Key_PageUp, "60"}}) {
            f.Presser(Qt::Key_F2);
            f.Presser(page);
            QVERIFY(f.Saisie_Ouverte());
            f.Presser(Qt::Key_Return);
            QCOMPARE(f.tableau->Texte(1, Duree), choisie);
        }

        f.Presser(Qt::Key_F2);
        QWheelEvent roue({5, 5}, {5, 5}, {}, {0, -120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(Controle<QComboBox>(&f, "Saisie"), &roue);
        QCOMPARE(Controle<QComboBox>(&f, "Saisie")->currentText(), "60");
        QTest::keyClick(f.windowHandle(), Qt::Key_Down, Qt::AltModifier);
        QTRY_VERIFY(QApplication::activePopupWidget());
        QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), Qt::Key_End);
        QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), Qt::Key_Return);
        QTRY_VERIFY(!f.Saisie_Ouverte());   // the line is taken: the next key leads on
        f.Presser(Qt::Key_Down);
        f.Taper("120");   // one of the choices, as its text
        f.Cliquer(0, Duree);
        QCOMPARE(Colonne_De(f.tableau, Duree), QStringList({"60", "120", "120"}));
    }

    // Whoever looks into the list and chooses nothing keeps what he typed, which may be one of its lines.
    void Un_Texte_Tape_Reste_Sous_Sa_Liste_Ouverte()
    {
        for (const char* tape : {"75", "120"})
            for (const Qt::Key touche : {Qt::Key_Tab, Qt::Key_Return, Qt::Key_Escape}) {
                Feuille f;
                f.Cliquer(0, Duree);
                f.Taper(tape);
                QTest::keyClick(f.windowHandle(), Qt::Key_Down, Qt::AltModifier);
                QTRY_VERIFY(QApplication::activePopupWidget() && f.tableau->En_Saisie());
                QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), touche);
                QTRY_VERIFY(!QApplication::activePopupWidget());
                f.tableau->Finir_Saisie();
                QCOMPARE(f.tableau->Texte(0, Duree), tape);
            }
    }

    void Qui_Est_Interrompu_Tape_La_Suite()
    {
        for (const auto& [colonne, entier, fin] :
            {std::tuple(Note, "12.0", Qt::Key_Return), {Duree, "12", Qt::Key_Return}, {Note, "8.0", Qt::Key_Escape}}) {
            Feuille f;
            f.tableau->Poser(0, Note, "8.0");
            f.Cliquer(0, colonne);
            f.Taper("1");
            QWidget aide;
            aide.show();
            aide.activateWindow();
            QVERIFY(QTest::qWaitForWindowActive(&aide));
            f.activateWindow();
            QVERIFY(QTest::qWaitForWindowActive(&f));
            QTest::keyClicks(QApplication::focusWidget(), "2");
            f.Presser(fin);
            QCOMPARE(f.tableau->Texte(0, colonne), entier);
        }
    }

    void Tab_Passe_Les_Cases_Fermees()
    {
        Feuille f;
        f.tableau->Permettre([](int ligne, int colonne) { return colonne == Note && ligne != 1; });
        f.Cliquer(0, Note);
        f.Taper("8\t9\t7\t");   // 7 is one too many
        QCOMPARE(Colonne_De(f.tableau, Note), QStringList({"8.0", "", "9.0"}));
    }

    void Une_Case_Fermee_Ne_Mene_A_Aucune_Autre()
    {
        Feuille f;
        f.tableau->Permettre([](int ligne, int) { return ligne != 1; });
        f.Cliquer(0, Note);
        f.Taper("18");
        f.Presser(Qt::Key_Down);
        f.Taper("12");   // the cell above begins with 1
        QVERIFY(!f.Saisie_Ouverte());
        QCOMPARE(f.tableau->Ligne_Courante(), 1);
        QCOMPARE(Colonne_De(f.tableau, Note), QStringList({"18.0", "", ""}));
    }

    // Whoever was told why a text is refused types it anew, wherever the key would have led.
    void Un_Refus_Explique_Garde_Dans_Sa_Case()
    {
        for (const Qt::Key touche : {Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Down, Qt::Key_Up, Qt::Key_Return})
            for (const int ligne : {0, 1, 2}) {
                Feuille f;
                connect(f.tableau, &Tableau::Refusee, &f, [&] { Messages::Avertir(&f, "refusée"); });
                f.Cliquer(std::max(ligne - 1, 0), Note);
                if (ligne > 0)
                    f.Presser(Qt::Key_8), f.Presser(Qt::Key_Down);
                f.Taper("25");
                QCOMPARE(Message([&] { f.Presser(touche); }), "refusée");
                f.Taper("9");
                f.Presser(Qt::Key_Return);
                QCOMPARE(f.tableau->Texte(ligne, Note), "9.0");
            }
    }

    void Offre_Des_Listes()
    {
        Feuille f;
        f.Ouvrir(0, Remarque);
        QTRY_VERIFY(QApplication::activePopupWidget());
        QCOMPARE(Controle<QComboBox>(&f, "Saisie")->currentText(), "Ancien avis");
        QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), Qt::Key_End);
        QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), Qt::Key_Return);
        QTRY_COMPARE(f.tableau->Texte(0, Remarque), "Passable");
        f.Cliquer(0, Remarque);
        QTest::keyClick(f.tableau, Qt::Key_B);   // opens the list, and chooses nothing yet
        QCOMPARE(f.tableau->Texte(0, Remarque), "Passable");
        QTRY_VERIFY(QApplication::activePopupWidget());
        QTest::keyClicks(Controle<QComboBox>(&f, "Saisie")->view(), "ien");
        QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), Qt::Key_Tab);
        QTRY_COMPARE(f.tableau->Texte(0, Remarque), "Bien");
        f.tableau->Finir_Saisie();
        f.Cliquer(0, Remarque);
        QTest::keyClick(f.tableau, Qt::Key_P);
        QTRY_VERIFY(QApplication::activePopupWidget());
        QTest::keyClicks(Controle<QComboBox>(&f, "Saisie")->view(), "as");
        QTest::keyClick(Controle<QComboBox>(&f, "Saisie")->view(), Qt::Key_Tab);
        QTRY_COMPARE(f.tableau->Texte(0, Remarque), "Passable");
        QCOMPARE(f.tableau->currentIndex(), f.tableau->model()->index(0, Duree));   // one step

        f.Ouvrir(1, Duree);
        f.Taper("1");
        f.tableau->Finir_Saisie();
        QCOMPARE(f.tableau->Texte(1, Duree), "1");

        f.durees = []() -> QStringList { throw Erreur("table absente"); };
        const Reponses reponses;
        f.Ouvrir(2, Duree);
        QTRY_COMPARE(reponses.dites, QStringList{"table absente"});
    }

    // Who looks into the list of a cell and leaves it by Escape goes on to the next row, and chooses nothing by that.
    void Echap_Ferme_La_Liste_Et_Sa_Case()
    {
        Feuille f;
        const auto lignes = [&] { return Controle<QComboBox>(&f, "Saisie")->view(); };
        for (const Qt::Key ouvre : {Qt::Key_Return, Qt::Key_B}) {
            f.Cliquer(0, Remarque);
            f.Presser(ouvre);
            QTRY_VERIFY(QApplication::activePopupWidget());
            QTest::keyClick(lignes(), Qt::Key_Down);
            QTest::keyClick(lignes(), Qt::Key_Escape);
            QVERIFY(!f.Saisie_Ouverte());
            f.Presser(Qt::Key_Down);
            QCOMPARE(f.tableau->Ligne_Courante(), 1);
            QCOMPARE(Colonne_De(f.tableau, Remarque), QStringList({"Ancien avis", "", ""}));
        }
    }

    void Dit_Ce_Qui_Est_Touche()
    {
        Feuille f;
        const QSignalSpy activees(f.tableau, &Tableau::Activee);
        f.tableau->Permettre([](int ligne, int) { return ligne != 1; });
        f.Ouvrir(1, Note);
        QVERIFY(!f.Saisie_Ouverte());
        f.Presser(Qt::Key_Space);
        QCOMPARE(QList<QVariantList>(activees), (QList<QVariantList>{{1, int(Note)}, {1, int(Note)}}));

        f.Cliquer(2, Duree);
        f.Cliquer(1, Note, Qt::LeftButton, Qt::ShiftModifier);
        f.Cliquer(0, Nom, Qt::RightButton);
        QCOMPARE(f.tableau->Selection(), QRect(Note, 1, 3, 2));
    }

    void Lit_Le_Presse_Papiers()
    {
        using Lignes = std::vector<QStringList>;
        for (const char* texte : {"a\tb\r\n\r\nc;d\r\n", "a\tb\n\nc;d\n", "a\tb\r\rc;d"})
            QCOMPARE(Collage::Lire(texte, "\t;"), (Lignes{{"a", "b"}, {""}, {"c", "d"}}));
        QVERIFY(Collage::Lire("").empty());
        QCOMPARE(Collage::Lire("a\tb", ""), (Lignes{{"a\tb"}}));
        QCOMPARE(Collage::Ecrire({{"a", "b\r\nc"}, {"", "d"}}), "a\tb c\t\r\n\td\t\r\n");
    }

    // The selection hides neither a mark nor a text, and Arabic begins on the right.
    void Se_Dessine()
    {
        Appliquer_Apparence(*qApp, Langue::Arabe);
        Feuille f;
        f.tableau->Teinter([](int ligne, int colonne) { return Tableau::Teinte{ligne == 2 && colonne == Note ? Qt::red : QColor()}; });
        f.Cliquer(2, Note);
        QVERIFY(f.Milieu(0, Nom).x() > f.Milieu(0, Note).x());
        const QColor marque = f.grab().toImage().pixelColor(f.Milieu(2, Note));
        QVERIFY(marque.red() > 2 * marque.blue());
        f.Cliquer(2, Remarque);
        QVERIFY(f.grab().toImage().pixelColor(f.Milieu(2, Remarque)).lightness() > 180);
    }

    // Only what is in sight is ever asked for, and a strip over the grid stays in line to the far end.
    void Reste_Vif_En_Grand()
    {
        QWidget fenetre;
        const std::vector<Tableau::Colonne> colonnes(100, {.largeur = 23});
        Tableau grand("Grand", colonnes), bande("Bande", colonnes);
        auto* tout = new QVBoxLayout(&fenetre);
        tout->addWidget(&bande);
        tout->addWidget(&grand);
        bande.Suivre(&grand, Qt::Horizontal);
        int demandes = 0;
        grand.Teinter([&](int, int) { return ++demandes, Tableau::Teinte{Qt::red}; });
        grand.Poser_Lignes(std::vector<QStringList>(5000, QStringList(100, "x")));
        QCOMPARE(grand.Nb_Lignes(), 5000);
        fenetre.resize(600, 500);
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        grand.setColumnWidth(0, 150);
        grand.Poser_Lignes(grand.Lignes());
        QCOMPARE(grand.columnWidth(0), 150);
        grand.Choisir(4999, 99);
        QTRY_VERIFY(grand.horizontalScrollBar()->value() > 0);
        QTRY_COMPARE(bande.columnViewportPosition(99), grand.columnViewportPosition(99));
        grand.grab();
        QVERIFY2(demandes > 0 && demandes < 5000, qPrintable(QString::number(demandes)));
    }
};

ESSAI(test_tableau)
#include "test_tableau.moc"
