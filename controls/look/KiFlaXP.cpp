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

class UnSeulClic : public QObject
{
public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject*, QEvent* evenement) override { return evenement->type() == QEvent::MouseButtonDblClick; }
};
}

KiFlaXP::KiFlaXP(const QString& nom, const QString& texte, const QString& icone, QWidget* parent) : QPushButton(texte, parent)
{
    setObjectName(nom);
    if (!icone.isEmpty())
        setIcon(Apparence::Icone(icone));
    setIconSize({18, 18});
    QFont medium = font();
    medium.setWeight(QFont::Medium);
    setFont(medium);
    Compter_Un_Clic(this, icone);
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

void Compter_Un_Clic(QAbstractButton* bouton, const QString& icone)
{
    static const QStringList sans_retour{"valider", "modifier", "supprimer", "importer", "imprimer", "courrier", "courrier-a-tous"};
    if (sans_retour.contains(icone))
        bouton->installEventFilter(new UnSeulClic(bouton));
}
