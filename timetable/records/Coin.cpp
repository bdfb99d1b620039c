#include "timetable/records/Coin.h"

#include "controls/windows/Messages.h"

#include <QMouseEvent>

Coin::Coin(QWidget* fenetre, std::function<void()> vider) : QWidget(fenetre), vider(std::move(vider))
{
    setObjectName("Image1");
    setFixedSize(28, 26);
    fenetre->installEventFilter(this);
}

bool Coin::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() == QEvent::Resize || evenement->type() == QEvent::ContentsRectChange) {
        move(parentWidget()->contentsRect().bottomRight() - rect().bottomRight());
        raise();
    }
    return false;
}

// Who has just missed the frame and drags to resize the window is not asked.
void Coin::mouseReleaseEvent(QMouseEvent* evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        Messages::Proteger(window(), vider);
}
