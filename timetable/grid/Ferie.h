#pragma once

#include <QPainterPath>
#include <QWidget>

// The large word over the column of a holiday. Only its letters take the mouse: the sessions below stay within reach.
class Ferie : public QWidget
{
    Q_OBJECT

public:
    explicit Ferie(QWidget* parent);

    // In the place of the day, written downwards or across.
    void Poser(const QRect& jour, const QString& texte, bool tourner);
    void Colorer(QRgb texte, QRgb contour);

signals:
    void Pressee(Qt::MouseButton bouton);

protected:
    void paintEvent(QPaintEvent*) override;
    void mousePressEvent(QMouseEvent* evenement) override;

private:
    QPainterPath lettres;
    QRgb texte = 0xffC0C0C0, contour = 0xffffffff;
};
