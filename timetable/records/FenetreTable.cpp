#include "timetable/records/FenetreTable.h"

#include "controls/Messages.h"

#include <QMouseEvent>
#include <QScreen>

#include <utility>

namespace
{
constexpr int barre_titre = 29;

// Shows nothing; a click on it is an act.
class Coin : public QWidget
{
public:
    Coin(QWidget* fenetre, std::function<void()> acte) : QWidget(fenetre), acte(std::move(acte))
    {
        setObjectName("Image1");
        setFixedSize(28, 26);
    }

protected:
    void mousePressEvent(QMouseEvent*) override { Messages::Proteger(window(), acte); }

private:
    std::function<void()> acte;
};
}

FenetreTable::FenetreTable(const QString& nom) : Image1(new Coin(this, [this] { Vider(); }))
{
    setObjectName(nom);
}

// The size is set before the window exists for the window system: resizing it later would forget that its place is that of
// its frame, and the title bar would cover the main bar.
void FenetreTable::setVisible(bool visible)
{
    if (visible && !std::exchange(placee, true)) {
        const QRect ecran = screen()->availableGeometry();
        resize(ecran.width(), Hauteur(ecran.bottom() - y() - barre_titre));
    }
    QWidget::setVisible(visible);
}

void FenetreTable::resizeEvent(QResizeEvent*)
{
    Image1->move(width() - Image1->width(), height() - Image1->height());
    Image1->raise();
}
