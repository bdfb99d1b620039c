#pragma once

#include <QApplication>
#include <QWidget>

// Runs the program until a widget has been painted.
class Peinture : public QObject
{
public:
    explicit Peinture(QWidget* controle) { controle->installEventFilter(this); }
    void Attendre() const
    {
        while (!peint)
            QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }

private:
    bool eventFilter(QObject*, QEvent* evenement) override
    {
        peint |= evenement->type() == QEvent::Paint;
        return false;
    }
    bool peint = false;
};
