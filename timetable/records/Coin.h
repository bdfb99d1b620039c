#pragma once

#include "platform/Base.h"

#include <QWidget>

#include <functional>

// The lower corner of an editor, inside the frame of a skin: it shows nothing, and a click on it empties the table.
class Coin : public QWidget
{
public:
    Coin(QWidget* fenetre, std::function<void()> vider);

protected:
    bool eventFilter(QObject* fenetre, QEvent* evenement) override;
    void mousePressEvent(QMouseEvent*) override {}   // so that the release comes here
    void mouseReleaseEvent(QMouseEvent* evenement) override;

private:
    std::function<void()> vider;
};

// What the question before says besides: how many records go, also where the window shows those of one department, and that marks go too.
QString Et_Toute_La_Liste(const Base& base, const QString& table);
