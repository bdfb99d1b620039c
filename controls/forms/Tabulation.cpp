#include "controls/forms/Tabulation.h"

#include <QGridLayout>
#include <QWidget>

#include <map>

namespace
{
void Relever(const QLayout* disposition, QWidgetList& controles)
{
    const auto* grille = qobject_cast<const QGridLayout*>(disposition);
    std::multimap<std::pair<int, int>, QLayoutItem*> parties;
    for (int rang = 0; rang < disposition->count(); ++rang) {
        int ligne = rang, colonne = 0, etendue = 0;
        if (grille)
            grille->getItemPosition(rang, &ligne, &colonne, &etendue, &etendue);
        parties.emplace(std::pair(ligne, colonne), disposition->itemAt(rang));
    }
    for (const auto& [place, partie] : parties) {
        QWidget* controle = partie->widget();
        if (controle && controle->focusPolicy() != Qt::NoFocus)
            controles << controle;
        else if (const QLayout* dedans = controle ? controle->layout() : partie->layout())
            Relever(dedans, controles);
    }
}
}

void Ordonner_Tabulation(QWidget* partie)
{
    QWidgetList controles{partie};   // which may have the focus itself
    Relever(partie->layout(), controles);
    for (qsizetype rang = 1; rang < controles.size(); ++rang)
        QWidget::setTabOrder(controles[rang - 1], controles[rang]);
}
