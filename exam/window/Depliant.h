#pragma once

#include <QWidget>

class QToolButton;

namespace Vodura
{
// A section of the side panel whose body two arrows in its heading show and hide. It starts folded.
class Depliant : public QWidget
{
public:
    Depliant(const QString& nom, const QString& titre, QToolButton* etendre, QToolButton* restreindre, QWidget* corps);

    void Recouvrir(QWidget* section) { recouvertes.push_back(section); }   // it gives way while this one is unfolded

private:
    void Deplier(bool oui);
    void Amener();

    QToolButton *etendre, *restreindre;
    QWidget* corps;
    std::vector<QWidget*> recouvertes;
};
}
