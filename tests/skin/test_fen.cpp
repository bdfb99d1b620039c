#include "controls/look/Apparence.h"
#include "skin/Fen.h"
#include "skin/SKin.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"

#include <QCheckBox>
#include <QCloseEvent>
#include <QDir>
#include <QProcess>
#include <QSlider>
#include <QVBoxLayout>

namespace
{
// Any window of the suite: it knows nothing of skins.
class Hote : public QWidget
{
public:
    Hote()
    {
        setObjectName("Hote");
        setWindowTitle("Fenêtre d'essai");
        auto* colonne = new QVBoxLayout(this);
        texte = new QLineEdit("Salle 12");
        texte->setObjectName("Text1");
        colonne->addWidget(Apparence::Etiquette("Label1", "Salle", texte));
        colonne->addWidget(texte);
        setGeometry(200, 150, 420, 260);
    }
    int demandes = 0, activations = 0, masquee = 0;
    bool refuse = true;
    QLineEdit* texte;

protected:
    void closeEvent(QCloseEvent* evenement) override
    {
        ++demandes;
        evenement->setAccepted(!refuse);
    }
    void hideEvent(QHideEvent*) override { ++masquee; }
    void changeEvent(QEvent* evenement) override { activations += evenement->type() == QEvent::ActivationChange; }
};

QImage Photo(QWidget* fenetre)
{
    return fenetre->grab().toImage();
}

void Presser(QWidget* fenetre, int depuis_fin)
{
    Cliquer(fenetre, QPoint(fenetre->width() - depuis_fin + 6, 15));
    QCoreApplication::processEvents();
}
}

class TestFen : public QObject
{
    Q_OBJECT

    QTemporaryDir dossier;

private slots:
    void initTestCase()
    {
        qputenv("MIRVATE_DOSSIER", dossier.path().toUtf8());
        QDir(dossier.path()).mkdir("Styles");
        QVERIFY(QFile::copy(QApplication::applicationDirPath() + "/../suite/Styles/Skin.bmp", dossier.filePath("Styles/Skin.bmp")));
        Appliquer_Apparence(*qApp, Langue::Francais);
        QApplication::setCursorFlashTime(0);   // pictures are compared
    }

    void Rend_La_Fenetre()
    {
        Hote hote;
        hote.show();
        QVERIFY(QTest::qWaitForWindowActive(&hote));
        hote.texte->setFocus();
        QTest::qWait(100);
        const QImage nue = Photo(&hote);
        const QRect place = hote.geometry(), cadre = hote.frameGeometry();
        const int activations = hote.activations;

        SKin skin(&hote);
        skin.W_Demmarrer();
        skin.W_Demmarrer();
        QTest::qWait(200);
        QCOMPARE(hote.findChildren<Fen*>().size(), 1);
        QCOMPARE(hote.pos(), QPoint(place.left() - 9, cadre.top()));
        QCOMPARE(hote.size(), place.size() + QSize(18, 39));
        QCOMPARE(hote.frameGeometry(), hote.geometry());   // the desktop adds nothing
        QCOMPARE(hote.layout()->geometry().size(), place.size());

        skin.Terminer();
        skin.Terminer();
        QTest::qWait(200);
        QCOMPARE(hote.geometry(), place);
        QCOMPARE(hote.frameGeometry(), cadre);
        QCOMPARE(Photo(&hote), nue);
        QVERIFY(hote.findChildren<Fen*>().isEmpty());
        QCOMPARE(hote.masquee, 0);
        QCOMPARE(hote.activations, activations);
    }

    void Boutons()
    {
        Hote hote;
        hote.show();
        QVERIFY(QTest::qWaitForWindowActive(&hote));
        SKin skin(&hote);
        skin.W_Demmarrer();
        QTest::qWait(200);
        const QRect place = hote.geometry();

        Presser(&hote, 21);
        QCOMPARE(hote.demandes, 1);
        QVERIFY(hote.isVisible());

        Presser(&hote, 36);
        QTRY_COMPARE(hote.size(), hote.screen()->availableGeometry().size());
        Presser(&hote, 36);
        QTRY_COMPARE(hote.geometry(), place);

        Presser(&hote, 50);
        QTRY_VERIFY(hote.isMinimized());
        hote.showNormal();
        QTRY_COMPARE(hote.geometry(), place);

        hote.refuse = false;
        Presser(&hote, 21);
        QVERIFY(!hote.isVisible());
    }

    // The desktop moves and resizes: real pointer events, as it asks the pointer itself.
    void Souris()
    {
        Hote hote;
        hote.show();
        QVERIFY(QTest::qWaitForWindowActive(&hote));
        SKin skin(&hote);
        skin.W_Demmarrer();
        QTest::qWait(200);
        const QRect place = hote.geometry();
        const auto tirer = [&](const QPoint& de, const QPoint& vers) {
            const QPoint depart = hote.pos() + de, fin = depart + vers;
            const auto point = [](const QPoint& p) {
                return QStringList{"mousemove", QString::number(p.x()), QString::number(p.y()), "sleep", "0.1"};
            };
            QProcess souris;
            souris.start("xdotool",
                point(depart) + QStringList{"mousedown", "1", "sleep", "0.1"} + point(depart + vers / 2) + point(fin) + point(fin)
                    + QStringList{"mouseup", "1"});
            (void)QTest::qWaitFor([&] { return souris.state() == QProcess::NotRunning; });
            QTest::qWait(100);
        };
        tirer({100, 15}, {80, 60});
        QTRY_VERIFY(hote.x() > place.x() && hote.y() > place.y());
        QCOMPARE(hote.size(), place.size());
        tirer({hote.width() - 3, hote.height() - 3}, {50, 40});
        QTRY_VERIFY(hote.width() > place.width() && hote.height() > place.height());

        // What the user changed stays; only the frame goes.
        const QSize contenu = hote.layout()->geometry().size();
        const int haut = hote.y();
        skin.Terminer();
        QTRY_COMPARE(hote.size(), contenu);
        QTRY_COMPARE(hote.frameGeometry().top(), haut);
    }

    void Tailles_Et_Couleurs()
    {
        Hote hote;
        hote.setFixedSize(420, 260);
        SKin skin(&hote);
        skin.W_Demmarrer();   // before it is shown
        hote.show();
        QVERIFY(QTest::qWaitForWindowActive(&hote));
        QCOMPARE(hote.size(), QSize(438, 299));
        const QRgb fond = hote.palette().color(QPalette::Window).rgb();
        QCOMPARE(hote.texte->palette().color(QPalette::Base).rgb(), fond);

        // The window changes its own colours, the suite its language.
        Apparence::Fond_Gris(&hote, true);
        QCOMPARE(hote.palette().color(QPalette::Window).rgb(), fond);
        Appliquer_Apparence(*qApp, Langue::Arabe);
        Cliquer(&hote, QPoint(hote.width() - 15, 15));   // the buttons have changed sides
        QCoreApplication::processEvents();
        QCOMPARE(hote.demandes, 0);
        Cliquer(&hote, QPoint(15, 15));
        QCoreApplication::processEvents();
        QCOMPARE(hote.demandes, 1);
        Appliquer_Apparence(*qApp, Langue::Francais);

        skin.Terminer();
        QCOMPARE(hote.palette().color(QPalette::Window).rgb(), Couleurs::Gris_Absences);
        QCOMPARE(hote.minimumSize(), QSize(420, 260));
        QCOMPARE(hote.maximumSize(), QSize(420, 260));
    }

    void Les_Touches_N_Ecrivent_Rien_Et_Les_Menus_Se_Colorent()
    {
        Hote hote;
        auto* barre = new QMenuBar;
        hote.layout()->setMenuBar(barre);
        const QMenu* menu = barre->addMenu("Outils")->addMenu("Langue");
        const QColor propre = menu->palette().color(QPalette::Base);
        hote.show();
        QVERIFY(QTest::qWaitForWindowActive(&hote));
        (new SKin(&hote))->W_Demmarrer();
        QVERIFY(menu->palette().color(QPalette::Base).lightness() < 128 && menu->palette().color(QPalette::Text).lightness() > 200);

        QTest::sendKeyEvent(QTest::Click, hote.texte, Qt::Key_S, "s", Qt::AltModifier);
        QTRY_VERIFY(!hote.findChild<Fen*>());
        QCOMPARE(hote.texte->text(), "Salle 12");
        QCOMPARE(menu->palette().color(QPalette::Base), propre);
    }

    void Reglages()
    {
        auto* hote = new Hote;
        hote->show();
        QVERIFY(QTest::qWaitForWindowActive(hote));
        auto* skin = new SKin(hote);
        skin->reglages.Hue = 0.125;
        skin->W_Demmarrer();
        const auto ouvrir = [&] {
            QTest::keyClick(hote, Qt::Key_V, Qt::AltModifier);
            return Attendre("Setting2");
        };
        const auto teinte = [&] { return hote->palette().color(QPalette::Window).hslHue(); };

        // Nothing moved, nothing changed.
        const int avant = teinte();
        Cliquer(ouvrir(), "Command3");
        QCOMPARE(skin->reglages.Hue, 0.125);
        QVERIFY(!skin->reglages.Coulorise);
        QCOMPARE(teinte(), avant);

        // Cancelled changes show on the dialog alone.
        QWidget* dialogue = ouvrir();
        Controle<QSlider>(dialogue, "Saturation")->setValue(50);
        Controle<QSlider>(dialogue, "Hue")->setValue(300);
        QVERIFY(Controle<QCheckBox>(dialogue, "Coul")->isChecked());
        QCOMPARE(Controle<QLabel>(dialogue, "Label1")->text(), "2");
        QVERIFY(std::abs(dialogue->palette().color(QPalette::Window).hslHue() - 120) < 10);
        Cliquer(dialogue, "Command4");
        QCOMPARE(teinte(), avant);

        dialogue = ouvrir();
        Controle<QSlider>(dialogue, "Saturation")->setValue(50);
        Controle<QSlider>(dialogue, "Hue")->setValue(300);
        Cliquer(dialogue, "Command5");
        QVERIFY(std::abs(teinte() - 120) < 10);
        delete hote;   // a window may end with its skin on

        // The next session finds what was saved.
        hote = new Hote;
        skin = new SKin(hote);
        skin->W_Demmarrer();
        QCOMPARE(skin->reglages.Hue, 2.0);
        QVERIFY(std::abs(teinte() - 120) < 10);
        delete hote;
        QVERIFY(QFile::remove(dossier.filePath("Hote.txt")));
    }
};

ESSAI(TestFen)
#include "test_fen.moc"
