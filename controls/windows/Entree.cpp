#include "controls/windows/Entree.h"

#include <QKeyEvent>
#include <QPushButton>
#include <QToolButton>

namespace
{
// Sees the keys that no control of the window took.
class Entree : public QObject
{
public:
    explicit Entree(QAbstractButton* confirmation) : QObject(confirmation), confirmation(confirmation) {}

protected:
    bool eventFilter(QObject* fenetre, QEvent* evenement) override
    {
        const auto* frappe = evenement->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(evenement) : nullptr;
        if (!frappe || (frappe->key() != Qt::Key_Return && frappe->key() != Qt::Key_Enter) || frappe->isAutoRepeat())
            return false;
        QWidget* focus = static_cast<QWidget*>(fenetre)->focusWidget();
        const bool sur_bouton = qobject_cast<QPushButton*>(focus) || qobject_cast<QToolButton*>(focus);
        if (auto* bouton = sur_bouton ? static_cast<QAbstractButton*>(focus) : confirmation; bouton->isVisible())
            bouton->click();
        return true;
    }

private:
    QAbstractButton* confirmation;
};
}

void Confirmer_Par_Entree(QWidget* fenetre, QAbstractButton* confirmation)
{
    fenetre->installEventFilter(new Entree(confirmation));
}
