#pragma once

#include "tools/designer/DossierStyle.h"

#include <QDialog>

namespace Createur
{
// A style that was just saved, as its files hold it: the combined picture over the ground picture. A click tries another ground.
class Form2 : public QDialog
{
public:
    Form2(const DossierStyle& style, QWidget* parent);

protected:
    void paintEvent(QPaintEvent*) override;
    void mousePressEvent(QMouseEvent*) override;

private:
    QImage Image1, fond;
    QColor couleur{255, 128, 255};
};
}
