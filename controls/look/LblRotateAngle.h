#pragma once

#include "controls/look/TexteTourne.h"

#include <QWidget>

// A turned, outlined line that lies over other controls: only its letters are seen and hear the mouse.
class LblRotateAngle : public QWidget
{
    Q_OBJECT

public:
    explicit LblRotateAngle(QWidget* parent = nullptr);

    void Montrer(const TexteTourne& texte);   // takes the size that the line needs
    const TexteTourne& Texte() const { return texte; }

    QSize sizeHint() const override { return texte.Etendue().toSize() + QSize(1, 1); }

signals:
    void MouseDown(Qt::MouseButton bouton);

protected:
    void paintEvent(QPaintEvent*) override;
    void resizeEvent(QResizeEvent*) override;
    void mousePressEvent(QMouseEvent* evenement) override;

private:
    TexteTourne texte;
};
