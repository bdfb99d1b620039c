#include "exam/window/Depliant.h"

#include "controls/week/PanneauCommandes.h"

#include <QBoxLayout>
#include <QScrollArea>
#include <QTimer>
#include <QToolButton>

namespace Vodura
{
Depliant::Depliant(const QString& nom, const QString& titre, QToolButton* etendre, QToolButton* restreindre, QWidget* corps)
    : etendre(etendre), restreindre(restreindre), corps(corps)
{
    auto* parties = new QVBoxLayout(this);
    parties->setContentsMargins(0, 0, 0, 0);
    parties->setSpacing(2);
    parties->addWidget(Panneau::Section(nom, titre, {etendre, restreindre}));
    parties->addWidget(corps);
    for (QToolButton* fleche : {etendre, restreindre})
        fleche->setFocusPolicy(Qt::TabFocus);   // from the keyboard, too, nothing else leads to what it hides
    connect(restreindre, &QToolButton::clicked, this, [this] { Deplier(false); });
    connect(etendre, &QToolButton::clicked, this, [this] {
        Deplier(true);
        QTimer::singleShot(50, this, &Depliant::Amener);   // once it has its size
    });
    Deplier(false);
}

void Depliant::Deplier(bool oui)
{
    const bool au_clavier = etendre->hasFocus() || restreindre->hasFocus();
    corps->setVisible(oui);
    etendre->setVisible(!oui);
    restreindre->setVisible(oui);
    if (au_clavier)
        (oui ? restreindre : etendre)->setFocus();
    for (QWidget* section : recouvertes)
        section->setVisible(!oui);
}

// The panel scrolls to the section that holds it.
void Depliant::Amener()
{
    for (QWidget* autour = parentWidget(); autour; autour = autour->parentWidget())
        if (auto* panneau = qobject_cast<QScrollArea*>(autour))
            return panneau->ensureWidgetVisible(parentWidget(), 0, 0);
}
}
