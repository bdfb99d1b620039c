#include "timetable/records/Coin.h"

#include "controls/windows/Messages.h"

#include <QEvent>

Coin::Coin(QWidget* fenetre, std::function<void()> vider) : QWidget(fenetre), vider(std::move(vider))
{
    setObjectName("Image1");
    setFixedSize(28, 26);
    fenetre->installEventFilter(this);
}

bool Coin::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() == QEvent::Resize) {
        move(parentWidget()->width() - width(), parentWidget()->height() - height());
        raise();
    }
    return false;
}

void Coin::mousePressEvent(QMouseEvent*)
{
    Messages::Proteger(window(), vider);
}
