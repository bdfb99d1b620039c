#include "controls/look/ClavierListes.h"

#include <QApplication>
#include <QTimer>
#include <QToolTip>

#include <algorithm>

namespace
{
constexpr const char* explication = "explication_frappe";

// Below the list, or above it while it is open. Once the next field is being filled it lies on the list itself, and hides nothing else.
void Montrer_Explication(QComboBox* liste)
{
    const QWidget* lignes = QApplication::activePopupWidget();
    const bool ouverte = lignes && lignes->parentWidget() == liste;
    const QPoint place(0, ouverte ? -2 * liste->height() : liste->hasFocus() ? liste->height() : -liste->height());
    QToolTip::showText(liste->mapToGlobal(place), ClavierListes::Explication(liste), liste);
    if (ouverte || liste->hasFocus() || liste->isRightToLeft())
        return;
    const int bord = liste->mapToGlobal(QPoint(liste->width(), 0)).x();   // the next field may stand beside it
    for (QWidget* bulle : QApplication::topLevelWidgets())
        if (bulle->inherits("QTipLabel"))
            bulle->move(std::max(0, std::min(bulle->x(), bord - bulle->width())), bulle->y());
}
}

void ClavierListes::Expliquer(QComboBox* liste, const QString& texte)
{
    if (texte.isEmpty() && !Explication(liste).isEmpty())
        QToolTip::hideText();
    liste->setProperty(explication, texte);
    if (!texte.isEmpty())
        Montrer_Explication(liste);
}

QString ClavierListes::Explication(const QComboBox* liste)
{
    return liste->property(explication).toString();
}

// Who types without looking has gone on already, and the bubble goes with the focus.
void ClavierListes::Rappeler(QComboBox* liste)
{
    constexpr int rendu = 100;   // milliseconds, until the desktop has given the focus back
    QTimer::singleShot(rendu, liste, [liste] {
        if (liste->isVisible() && liste->isActiveWindow() && !Explication(liste).isEmpty())
            Montrer_Explication(liste);
    });
}
