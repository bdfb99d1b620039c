#include "controls/forms/Controles.h"

#include "controls/look/Apparence.h"

#include <QComboBox>
#include <QGuiApplication>
#include <QToolButton>

QToolButton* Bouton_Icone(const QString& nom, const QString& icone, const QString& bulle)
{
    auto* bouton = Nomme<QToolButton>(nom);
    if (!icone.isEmpty())
        bouton->setIcon(Apparence::Icone(icone));
    bouton->setToolTip(bulle);
    bouton->setAccessibleName(bulle);
    return bouton;
}

QToolButton* Bouton_Plat(const QString& nom, const QString& icone, const QString& bulle, int cote)
{
    auto* bouton = Bouton_Icone(nom, icone, bulle);
    bouton->setIconSize({cote, cote});
    bouton->setAutoRaise(true);
    bouton->setFixedHeight(cote + 4);
    bouton->setFocusPolicy(Qt::NoFocus);
    return bouton;
}

void Remplir(QComboBox* liste, const QStringList& noms, const QString& choisi)
{
    const QSignalBlocker silence(liste);
    liste->clear();
    liste->addItems(noms);
    liste->setCurrentIndex(std::max(0, int(noms.indexOf(choisi))));
}

Sablier::Sablier()
{
    QGuiApplication::setOverrideCursor(Qt::WaitCursor);
}

Sablier::~Sablier()
{
    QGuiApplication::restoreOverrideCursor();
}
