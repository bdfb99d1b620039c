#pragma once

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
