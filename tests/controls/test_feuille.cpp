#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QLabel>
#include <QMenu>
#include <QMessageBox>
#include <QTabWidget>

class test_feuille : public QObject
{
    Q_OBJECT

private slots:
    void Legendes()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.textes.langue = Langue::Arabe;
        const struct
        {
            const char *controle, *index, *texte;
            int fonte;
        } lignes[] = {{"Label1", " 3 ", "trois", 1}, {"label1", "", "seul", 0}, {"mnuEmplois", "", "menu", 0}, {"Onglets", "1", "page", 0},
            {"Essai", "", "titre", 0}, {"Absent", "", "rien", 0}};
        for (const auto& l : lignes)
            contexte.langue.Ecrire(
                "INSERT INTO `Strings` (`ControlName`, `Index`, `Value`, `Fonte`, `Lang`, `Form`) VALUES (?, ?, ?, ?, 'Arabic', 'Essai')",
                {l.controle, l.index, l.texte, l.fonte});

        QWidget fenetre;
        fenetre.setObjectName("Essai");
        const auto nommer = [](auto* objet, const char* nom) { return objet->setObjectName(nom), objet; };
        auto* trois = nommer(new QLabel("x", &fenetre), "Label1(3)");
        auto* quatre = nommer(new QLabel("x", &fenetre), "Label1(4)");
        auto* seul = nommer(new QLabel("x", &fenetre), "Label1");
        auto* menu = nommer(new QMenu(&fenetre), "mnuEmplois");
        auto* onglets = new QTabWidget(&fenetre);
        onglets->addTab(new QWidget, "a");
        onglets->addTab(nommer(new QWidget, "Onglets(1)"), "b");

        Strings::Traduire_Feuille(contexte, &fenetre);
        QCOMPARE(trois->text(), "trois");
        QVERIFY(trois->font().bold());
        QCOMPARE(quatre->text(), "x");
        QCOMPARE(seul->text(), "seul");
        QVERIFY(!seul->font().bold());
        QCOMPARE(menu->title(), "menu");
        QCOMPARE(onglets->tabText(1), "page");
        QCOMPARE(fenetre.windowTitle(), "titre");
    }

    void Langue_Des_Boutons()
    {
        const std::pair<Langue, QString> cas[] = {{Langue::Arabe, "إلغاء"}, {Langue::Anglais, "Cancel"}, {Langue::Francais, "Annuler"}};
        for (const auto& [langue, annuler] : cas) {
            Appliquer_Apparence(*qApp, langue);
            QMessageBox boite(QMessageBox::NoIcon, {}, {}, QMessageBox::Cancel);
            QCOMPARE(boite.button(QMessageBox::Cancel)->text().remove('&'), annuler);
            QCOMPARE(boite.layoutDirection(), langue == Langue::Arabe ? Qt::RightToLeft : Qt::LeftToRight);
        }
    }

    void Bouton()
    {
        KiFlaXP bouton("Valider", "Valider", "valider");
        int clics = 0;
        connect(&bouton, &KiFlaXP::clicked, [&] { ++clics; });
        bouton.show();
        QVERIFY(QTest::qWaitForWindowExposed(&bouton));
        QTest::mouseClick(&bouton, Qt::LeftButton);
        QTest::mouseClick(&bouton, Qt::RightButton);
        QTest::keyClick(&bouton, Qt::Key_Space);
        QCOMPARE(clics, 3);
        QTest::mousePress(&bouton, Qt::LeftButton);
        QTest::mouseRelease(&bouton, Qt::LeftButton, {}, QPoint(-20, -20));
        bouton.setEnabled(false);
        QTest::mouseClick(&bouton, Qt::LeftButton);
        QCOMPARE(clics, 3);
    }
};

ESSAI(test_feuille)
#include "test_feuille.moc"
