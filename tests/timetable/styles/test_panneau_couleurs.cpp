#include "common/look/Couleurs.h"
#include "common/run/Cles.h"
#include "controls/week/GrilleSemaine.h"
#include "skin/Habillage.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/school/Ecole.h"
#include "timetable/window/Emploi2.h"

#include <QCheckBox>
#include <QComboBox>
#include <QSlider>

namespace
{
struct Essai : FenetreEssai<Emploi2>
{
    Essai()
    {
        Ecole{.classes = 2, .salles = 4, .enseignants = 4, .seances_par_classe = 12, .tranches = 1}.Remplir(contexte.base);
        Fichiers::Ecrire(banc.Chemin("Color_Themes.txt"), "Default\nVert\n\t= 0\n\t= 200\n\t= 200\n\t= 60\n\t= 200\n\t= 200\n");
        QDir().mkpath(banc.Chemin("Styles"));
        QFile::copy(QApplication::applicationDirPath() + "/../suite/Styles/Skin.bmp", banc.Chemin("Styles/Skin.bmp"));
    }

    void Regler(const QString& curseur, int valeur) const { Trouver<QSlider>(curseur)->setValue(valeur); }
    QImage Image(const QString& nom) const { return Trouver(nom)->grab().toImage(); }
    QImage Grille() const { return fenetre->findChild<GrilleSemaine*>()->grab().toImage(); }
    QColor Fond() const { return fenetre->palette().color(QPalette::Window); }
    QString Theme() const { return Trouver<QComboBox>("List2")->currentText(); }
};

bool Verte(const QColor& couleur)
{
    return couleur.green() > couleur.red() + 10 && couleur.green() > couleur.blue() + 5;
}
}

class TestPanneauCouleurs : public QObject
{
    Q_OBJECT

private slots:
    // With edits waiting and the sessions out of reach: no colour reads them.
    void Teinte_Sans_Lire_Et_Revient_A_L_Original()
    {
        Essai e;
        e.Ouvrir(false);
        e.fenetre->fLock();
        e.Trouver("List2")->setFocus();   // a session would show its focus
        const QImage origine = e.Grille();
        const QColor toile = e.Fond();
        e.contexte.base.Ecrire("ALTER TABLE `Emplois` RENAME TO `Ailleurs`");
        const Reponses reponses;
        e.Cliquer("Img_Couleurs");
        QVERIFY(e.fenetre->rect().contains(e.Trouver("Frame10")->geometry()));
        e.Regler("Hue", 201);
        e.Regler("Saturation", 80);
        QVERIFY(e.Fond() == toile && e.Trouver("Lab_PBack")->isVisible());
        e.Cliquer("Ch_KPBC");
        QVERIFY(Verte(e.Fond()));

        e.Cliquer("Op_S");
        const QImage sans_ok = e.Grille();
        e.Regler("Hue", 201);
        e.Regler("Saturation", 60);
        QVERIFY(Verte(e.Image("ImageNor").pixelColor(6, 40)));
        QCOMPARE(e.Grille(), sans_ok);
        e.Cliquer("Command3");
        QVERIFY(Verte(e.Image("Tasouira1").pixelColor(80, 5)));
        e.Cliquer("Op_B");
        QCOMPARE(e.Trouver<QSlider>("Saturation")->value(), 80);

        e.Cliquer("Command5");
        QCOMPARE(e.Fond(), toile);
        e.Cliquer("ImageNor");
        e.Trouver("List2")->setFocus();
        QVERIFY(!e.Trouver("Frame10")->isVisible());
        QCOMPARE(e.Grille(), origine);
        QVERIFY(e.fenetre->Changed());
        QCOMPARE(reponses.dites, QStringList());
    }

    void Garde_Le_Theme_Et_Les_Cases()
    {
        Essai e;
        QImage logo(400, 100, QImage::Format_RGB32);
        logo.fill(Qt::blue);
        logo.save(e.banc.Chemin("logo.jpg"));
        e.Ouvrir(false);
        const QImage entete = e.Image("Tasouira1");
        e.Cliquer("Chk_Dido");
        QTest::qWait(50);   // the sections of the panel find their places
        e.Cliquer("Img_Couleurs");
        QVERIFY(!e.Trouver<QCheckBox>("Chk_Dido")->isChecked());
        e.Cliquer("Command4");
        QTest::qWait(50);
        e.Cliquer("Img_Logo");
        for (const char* nom : {"Ch_KPBC", "Ch_kPS", "chk_AType", "Command4", "ImgD"})
            e.Cliquer(nom);
        QVERIFY(Verte(e.Fond()) && !e.Trouver("ImgD")->isEnabled());
        e.fenetre->close();

        e.Ouvrir(false);
        QCOMPARE(e.Theme(), "Vert");
        QVERIFY(Verte(e.Fond()) && Verte(e.Image("Tasouira1").pixelColor(80, 5)));
        QVERIFY(e.Trouver<QCheckBox>("Ch_kPS")->isChecked() && !e.Trouver<QCheckBox>("chk_AType")->isChecked());
        e.Trouver("Combo2")->setFocus();
        QTest::keyClick(e.fenetre->windowHandle(), Qt::Key_F4);
        QVERIFY(e.Trouver("List2")->hasFocus() && !QApplication::activePopupWidget());
        e.Cliquer("ImgG");
        QCOMPARE(e.Image("Tasouira1"), entete);

        e.Ouvrir(true);
        QVERIFY(e.Trouver("Frame10")->isAncestorOf(e.Trouver("List2")));
        QFile::remove(e.banc.Chemin("Color_Themes.txt"));
        e.Ouvrir(false);
        e.fenetre->close();
        QVERIFY(!e.fenetre->findChild<QWidget*>("List2"));
        QCOMPARE(e.contexte.reglages.Lire(Cles::Color_Themes), "Vert");
    }

    void Masque_Et_Colore_Les_Lignes()
    {
        Essai e;
        e.Ouvrir(false);
        e.Cliquer("Img_Couleurs");
        e.Trouver("ChK_E")->setFocus();   // a session would show its focus
        const QImage origine = e.Grille();
        e.Cliquer("ChK_E");
        QVERIFY(e.Grille() != origine);
        e.Cliquer("ChK_E");
        QCOMPARE(e.Grille(), origine);

        const QColor violet(70, 0, 110);
        Choisir_Couleur(violet, [&] { Cliquer(e.fenetre.get(), "ChK_E", Qt::ShiftModifier); });
        QVERIFY(e.Trouver<QCheckBox>("ChK_E")->isChecked() && e.Grille() != origine);
        QCOMPARE(e.Image("ChK_E").pixelColor(30, 9), violet);
        QCOMPARE(e.contexte.reglages.Lire(Cles::Couleurs_Texte[1]), Couleurs::Valeur(violet.rgb()));
        const QImage coloree = e.Grille();
        e.Cliquer("Command5");
        QCOMPARE(e.Grille(), coloree);
    }

    void Le_Skin_Et_La_Barre_Suivent()
    {
        Essai e;
        e.contexte.skins.Skin_Actif = e.contexte.skins.Concordance = true;
        QWidget barre;
        Habillage::Habiller(&barre, e.contexte);
        e.Ouvrir(false);
        Habillage::Suivre(&barre, e.fenetre.get(), e.contexte);
        e.Cliquer("Img_Couleurs");
        e.Regler("Hue", 199);
        e.Regler("Saturation", 70);
        QVERIFY(Verte(e.Fond()));
        QCOMPARE(Habillage::Couleurs_Portees(&barre)->Hue, 2.f);
        e.Cliquer("Command5");
        QVERIFY(!Verte(e.Fond()) && !Habillage::Couleurs_Portees(&barre)->Coulorise);
    }
};

ESSAI(TestPanneauCouleurs)
#include "test_panneau_couleurs.moc"
