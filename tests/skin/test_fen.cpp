#include "controls/Apparence.h"
#include "skin/Fen.h"
#include "skin/SKin.h"
#include "tests/Gestes.h"

#include <QCloseEvent>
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

private slots:
    void initTestCase()
    {
        Appliquer_Apparence(*qApp, Langue::Francais);
        QApplication::setCursorFlashTime(0);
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
        QCOMPARE(hote.geometry(), place.marginsAdded({9, 30, 9, 9}));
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
};

QTEST_MAIN(TestFen)
#include "test_fen.moc"
