#pragma once

#include "common/sessions/Semaine.h"

#include <QWidget>

class Seance;

// Where a session takes its mark by a click: over the mark that the session shows. An absent mark is hinted at under the pointer.
// On a place whose cell is hidden, the zone shows the mark itself.
class ZoneMarque : public QWidget
{
    Q_OBJECT

public:
    explicit ZoneMarque(QWidget* parent);

    // In the corner of a session. `offerte` is what a click sets where there is no mark; with nothing the zone takes no clicks.
    void Placer(const Seance& seance, Icone offerte);

signals:
    void Pressee();

protected:
    void paintEvent(QPaintEvent*) override;
    void enterEvent(QEnterEvent*) override { update(); }
    void leaveEvent(QEvent*) override { update(); }
    void mousePressEvent(QMouseEvent*) override {}
    void mouseReleaseEvent(QMouseEvent* evenement) override;

private:
    Icone peinte = Icone::Aucune, suggeree = Icone::Aucune;
};
