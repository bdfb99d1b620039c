#pragma once

#include "common/sessions/Semaine.h"

#include <QWidget>

// Where a session takes its mark by a click: over the mark that the session shows. An absent mark is hinted at under the pointer.
class ZoneMarque : public QWidget
{
    Q_OBJECT

public:
    explicit ZoneMarque(QWidget* parent);

    // In the corner of a session; `offerte` is what a click would set, nothing when there is a mark to take away.
    void Placer(const QPoint& seance, Icone offerte);

signals:
    void Pressee();

protected:
    void paintEvent(QPaintEvent*) override;
    void enterEvent(QEnterEvent*) override { update(); }
    void leaveEvent(QEvent*) override { update(); }
    void mousePressEvent(QMouseEvent*) override {}
    void mouseReleaseEvent(QMouseEvent* evenement) override;

private:
    Icone offerte = Icone::Aucune;
};
