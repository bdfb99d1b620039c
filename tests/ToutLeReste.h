#pragma once

#include "tests/Gestes.h"

// While an edit waits in a window: presses all its other buttons and takes another entry of all its lists. Every dialog, question and
// menu that comes is refused. `verifier` looks after each act whether the edit is still there, in the window or in the file.
inline void Essayer_Tout_Le_Reste(QWidget* fenetre, const QStringList& sauf, const std::function<bool()>& verifier)
{
    QTimer refus;
    QObject::connect(&refus, &QTimer::timeout, [] {
        if (QWidget* ouvert = QApplication::activePopupWidget())
            ouvert->close();
        else if (QWidget* dialogue = QApplication::activeModalWidget())
            if (!dialogue->close() && dialogue->objectName() == "frmLogin")
                static_cast<QDialog*>(dialogue)->done(QDialog::Rejected);   // it is not left by its frame
    });
    refus.start(10);
    const auto permis = [&](const QWidget* controle) {
        return controle->isVisible() && controle->isEnabled() && controle->window() == fenetre && !sauf.contains(controle->objectName());
    };
    const auto essayer = [&](const QWidget* controle, const std::function<void()>& acte) {
        const QString nom = controle->objectName();
        acte();
        QVERIFY2(verifier(), qPrintable(fenetre->objectName() + ' ' + nom));
        if (!fenetre->isVisible())
            fenetre->show();
    };
    fenetre->setAttribute(Qt::WA_DeleteOnClose, false);   // a button may close it, and the others are tried all the same
    QVERIFY2(verifier(), "before");
    for (const QPointer<QAbstractButton> bouton : fenetre->findChildren<QAbstractButton*>())
        if (bouton && permis(bouton) && !QTest::currentTestFailed())
            essayer(bouton, [&] { bouton->click(); });
    for (const QPointer<QComboBox> liste : fenetre->findChildren<QComboBox*>())
        if (liste && permis(liste) && liste->count() > 1 && !QTest::currentTestFailed())
            essayer(liste, [&] { liste->setCurrentIndex((liste->currentIndex() + 1) % liste->count()); });
}
