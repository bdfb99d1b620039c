#pragma once

#include <QWidget>

class QToolButton;

namespace Vodura
{
// A heading of the side panel with a part that two arrows show and hide. It starts folded.
class Depliant : public QWidget
{
public:
    Depliant(QWidget* titre, QToolButton* etendre, QToolButton* restreindre, QWidget* corps);

private:
    void Deplier(bool oui);
    void Amener();

    QToolButton *etendre, *restreindre;
    QWidget* corps;
};
}
