#include "controls/look/KiFlaXP.h"

#include "controls/look/Apparence.h"

#include <QMouseEvent>
#include <QStyleOptionButton>

namespace
{
QMouseEvent Gauche(const QMouseEvent& e)
{
    const auto enfonces = e.type() == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton;
    return {e.type(), e.position(), e.globalPosition(), Qt::LeftButton, enfonces, e.modifiers()};
}
}

KiFlaXP::KiFlaXP(const QString& nom, const QString& texte, const QString& icone, QWidget* parent)
    : QPushButton(texte, parent), un_seul_clic(icone == "supprimer" || icone == "importer")
{
    setObjectName(nom);
    if (!icone.isEmpty())
        setIcon(Apparence::Icone(icone));
    setIconSize({18, 18});
    QFont medium = font();
    medium.setWeight(QFont::Medium);
    setFont(medium);
}

void KiFlaXP::Confirmer()
{
    QFont gras = font();
    gras.setBold(true);
    setFont(gras);
    setDefault(true);
}

void KiFlaXP::initStyleOption(QStyleOptionButton* option) const
{
    QPushButton::initStyleOption(option);
    // Its window is open: a golden frame.
    if (property("ouvert").toBool())
        option->state |= QStyle::State_On;
    const QColor& couleur = isDown() ? ForeColorON : underMouse() ? ForeColorOver : QColor();
    if (isEnabled() && couleur.isValid())
        option->palette.setColor(QPalette::ButtonText, couleur);
}

// It was made before it had a window. Now its window learns which answer is the usual one, and keeps it wherever the focus goes.
void KiFlaXP::showEvent(QShowEvent* evenement)
{
    QPushButton::showEvent(evenement);
    if (isDefault()) {
        setDefault(false);
        setDefault(true);
    }
}

void KiFlaXP::mousePressEvent(QMouseEvent* evenement)
{
    QMouseEvent gauche = Gauche(*evenement);
    QPushButton::mousePressEvent(&gauche);
}

void KiFlaXP::mouseReleaseEvent(QMouseEvent* evenement)
{
    QMouseEvent gauche = Gauche(*evenement);
    QPushButton::mouseReleaseEvent(&gauche);
}

// The second click would delete what has come into the place of the first, or open a second import.
void KiFlaXP::mouseDoubleClickEvent(QMouseEvent* evenement)
{
    if (!un_seul_clic)
        QPushButton::mouseDoubleClickEvent(evenement);
}
