#include "controls/output/Apercu.h"
#include "tests/Essai.h"

#include <QCheckBox>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>

class TestApercu : public QObject
{
    Q_OBJECT

private slots:
    void what_is_drawn_at_a_place_is_seen_and_clicked_there()
    {
        const QRect pave(7000, 14000, 600, 600);
        Page page;
        page.ScaleLeft = -500;
        page.Nouvelle_Page();
        page.encre.FillColor = Qt::red;
        page.Pave(pave);

        Apercu apercu;
        apercu.resize(500, 400);
        apercu.Montrer(page, 1);
        apercu.show();
        auto* coche = new QCheckBox;
        apercu.Poser(coche, pave.translated(0, -700));
        QSignalSpy clics(&apercu, &Apercu::Clic);

        for (const double zoom : {0.0, 0.4, 2.0}) {
            if (zoom > 0)
                apercu.Zoomer(zoom);
            apercu.Rendre_Visible(pave);
            const QPoint milieu = apercu.En_Pixels(pave).center();
            QCOMPARE(apercu.viewport()->grab().toImage().pixelColor(milieu), QColor(Qt::red));
            QCOMPARE(coche->geometry(), apercu.En_Pixels(pave.translated(0, -700)));
            QTest::mouseClick(apercu.viewport(), Qt::LeftButton, {}, milieu);
            QCOMPARE(clics.size(), 1);
            QVERIFY((clics.takeFirst()[0].toPoint() - pave.center()).manhattanLength() < 150);
        }
    }

    void page_down_scrolls_and_then_asks_for_the_next_sheet()
    {
        Apercu apercu;
        apercu.resize(500, 400);
        apercu.show();
        QSignalSpy bouts(&apercu, &Apercu::Bout_Depasse);
        QTest::keyClick(&apercu, Qt::Key_PageDown);
        QVERIFY(bouts.isEmpty());
        QCOMPARE(apercu.verticalScrollBar()->value(), apercu.verticalScrollBar()->maximum());
        QTest::keyClick(&apercu, Qt::Key_PageDown);
        QCOMPARE(bouts.value(0), QVariantList{1});
    }
};

ESSAI(TestApercu)
#include "test_apercu.moc"
