#include "exam/window/Depliant.h"

#include <QGridLayout>
#include <QScrollArea>
#include <QTimer>
#include <QToolButton>

namespace Vodura
{
Depliant::Depliant(QWidget* titre, QToolButton* etendre, QToolButton* restreindre, QWidget* corps)
    : etendre(etendre), restreindre(restreindre), corps(corps)
{
    auto* parties = new QGridLayout(this);
    parties->setContentsMargins(0, 0, 0, 0);
    parties->setSpacing(2);
    parties->addWidget(titre, 0, 0);
    parties->addWidget(etendre, 0, 1);
    parties->addWidget(restreindre, 0, 1);
    parties->addWidget(corps, 1, 0, 1, 2);
    parties->setColumnStretch(0, 1);
    connect(restreindre, &QToolButton::clicked, this, [this] { Deplier(false); });
    connect(etendre, &QToolButton::clicked, this, [this] {
        Deplier(true);
        QTimer::singleShot(50, this, &Depliant::Amener);   // once it has its size
    });
    Deplier(false);
}

void Depliant::Deplier(bool oui)
{
    corps->setVisible(oui);
    etendre->setVisible(!oui);
    restreindre->setVisible(oui);
}

// The panel scrolls to the section that holds it.
void Depliant::Amener()
{
    for (QWidget* autour = parentWidget(); autour; autour = autour->parentWidget())
        if (auto* panneau = qobject_cast<QScrollArea*>(autour))
            return panneau->ensureWidgetVisible(parentWidget(), 0, 0);
}
}
