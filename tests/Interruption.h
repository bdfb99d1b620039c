#pragma once

#include <QTest>
#include <QWidget>

// Another window takes the keyboard, and gives it back.
inline void Interrompre(QWidget* fenetre)
{
    QWidget autre;
    for (QWidget* suivante : {&autre, fenetre}) {
        suivante->show();
        suivante->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(suivante));
    }
}
