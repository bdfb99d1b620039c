#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/ToutLeReste.h"
#include "tests/tools/designer/Atelier.h"
#include "timetable/styles/StyleFenetre.h"
#include "tools/designer/FenetreStyle.h"

#include <QAction>
#include <QClipboard>
#include <QColorDialog>
#include <QPlainTextEdit>

namespace
{
struct Atelier : FenetreEssai<Createur::FenetreStyle>
{
    explicit Atelier(const QString& ligne)
    {
        Livrer_Styles(banc);
        Ouvrir(LigneCommande(ligne));
    }

    void Enregistrer() const
    {
        Dans(
            "Form2", [&] { Cliquer("Command3"); }, [](QWidget* apercu) { apercu->close(); });
    }

    void Enregistrer_Sous(const QString& nom) const
    {
        const auto choisir = [&](QWidget* choix) {
            choix->findChild<QLineEdit*>()->setText(nom);
            QTest::keyClick(choix->findChild<QLineEdit*>(), Qt::Key_Return);
        };
        Dans(
            "Form2",
            [&] {
                Dans(
                    "QFileDialog", [&] { Trouver<QAction>("SaveAs")->trigger(); }, choisir);
            },
            [](QWidget* apercu) { apercu->close(); });
    }

    QString Texte(const QString& style) const { return Fichiers::Lire_Texte(banc.Chemin("Styles/" + style + ".qzv")); }
};
}

class TestCreateur : public QObject
{
    Q_OBJECT

private slots:
    void Demande_Avant_De_Perdre_Un_Dessin()
    {
        const Atelier a({});
        a.Cliquer("Command1");
        QVERIFY(!Message([&] { a.fenetre->close(); }, QMessageBox::Cancel).isEmpty());
        QVERIFY(a.fenetre->isVisible());
        a.Enregistrer_Sous("Mien");
        a.fenetre->close();
        QVERIFY(!a.fenetre->isVisible());
    }

    void Dessine_Un_Style_Que_L_Emploi_Porte()
    {
        const Atelier a({});
        QCOMPARE(a.fenetre->windowTitle(), "Sans nom");
        const auto avant = Etat_Des_Styles(a.banc);
        a.Cliquer("Command3");
        QCOMPARE(Etat_Des_Styles(a.banc), avant);

        for (const char* bouton : {"Command1", "Command2", "Command4", "Image4"})
            a.Cliquer(bouton);
        QImage peinte(128, 70, QImage::Format_RGB32);
        peinte.fill(qRgb(200, 10, 10));
        peinte.setPixel(0, 0, qRgb(1, 1, 1));
        QGuiApplication::clipboard()->setImage(peinte);
        a.Cliquer("Command8");
        Dans(
            {}, [&] { a.Cliquer("PicCoul(13)"); },
            [](QWidget* choix) {
                static_cast<QColorDialog*>(choix)->setCurrentColor(QColor(9, 8, 7));
                static_cast<QDialog*>(choix)->accept();
            });
        a.Cliquer("Command9");
        a.Enregistrer_Sous("Mien");
        QCOMPARE(a.fenetre->windowTitle(), "Mien");

        StyleFenetre emploi;
        emploi.Rendre_Style("Mien");
        QCOMPARE(emploi.Seances().Couleurs_Lab[13], qRgb(9, 8, 7));
        QCOMPARE(emploi.Seances().ImageEnf.pixel(60, 30), qRgb(200, 10, 10));
        QCOMPARE(emploi.Seances().ImageNor.pixel(60, 10), Createur::Dessin().Cadre({128, 70}).pixel(60, 10));
    }

    void Enregistre_Le_Texte_Du_Moment()
    {
        const Atelier a("Arrondi");
        a.Enregistrer();
        a.Cliquer("Modif");
        a.Enregistrer();
        QVERIFY(a.Texte("Arrondi").contains("Modify_Skin = 1\r\n"));
        Ecrire(a.Trouver<QPlainTextEdit>("Text3"), "à la main ");
        a.Enregistrer();
        QVERIFY(a.Texte("Arrondi").startsWith("à la main Hue"));
    }

    void Retablit_Un_Element()
    {
        const Atelier a("Arrondi");
        const auto avant = Etat_Des_Styles(a.banc);
        QVERIFY(Message([&] { QTest::mouseDClick(a.Trouver("Picture6"), Qt::LeftButton); }, QMessageBox::Cancel).endsWith(": 1"));
        QVERIFY(Message([&] { QTest::keyClick(a.Trouver("Picture1"), Qt::Key_Space); }, QMessageBox::Cancel).endsWith(": 4"));
        QCOMPARE(Etat_Des_Styles(a.banc), avant);
        Message([&] { QTest::mouseDClick(a.Trouver("Picture6"), Qt::LeftButton); });
        QVERIFY(!a.Trouver<QAbstractButton>("Check9")->isChecked());
        a.Enregistrer();
        const auto etat = Etat_Des_Styles(a.banc);
        QVERIFY(!etat.contains("Arrondi9.bmp") && etat.contains("Arrondi8.bmp"));
        QVERIFY(Message([&] { a.Cliquer("Command10"); }, QMessageBox::Cancel).contains("10 images"));
        QCOMPARE(Etat_Des_Styles(a.banc), etat);
        Message([&] { a.Cliquer("Command10"); });
        QCOMPARE(Etat_Des_Styles(a.banc).keys().filter("Arrondi"), QStringList({"Arrondi.qzv", "Arrondiy.bmp"}));
    }

    void Aucune_Autre_Commande_Ne_Perd_Le_Texte_Du_Style()
    {
        const Atelier a("Arrondi");
        auto* texte = a.Trouver<QPlainTextEdit>("Text3");
        ::Ecrire(texte, "9");
        const QString tape = texte->toPlainText();
        Essayer_Tout_Le_Reste(a.fenetre.get(), {"Command3"}, [&] { return texte->toPlainText() == tape || a.Texte("Arrondi") == tape; });
    }
};

ESSAI(TestCreateur)
#include "test_createur.moc"
