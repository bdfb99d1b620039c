#include "tools/designer/Form2.h"

#include <QPainter>
#include <QRandomGenerator>

namespace Createur
{
Form2::Form2(const DossierStyle& style, QWidget* parent) : QDialog(parent), Image1(style.Lire_Image("x"))
{
    Dessin relu;
    style.Charger_Style(relu);
    fond = relu.fond;
    setObjectName("Form2");
    setWindowTitle(style.Nom_Style + "x.bmp");
    setFixedSize(FichierStyle::taille_commune);
}

void Form2::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.fillRect(rect(), couleur);
    if (!fond.isNull())
        peintre.fillRect(rect(), QBrush(fond));   // repeated, as behind the timetable
    peintre.drawImage(0, 0, Image1);
}

void Form2::mousePressEvent(QMouseEvent*)
{
    static QRandomGenerator hasard;   // the same colours in every run
    couleur = QColor::fromRgb(hasard.generate());
    update();
}
}
