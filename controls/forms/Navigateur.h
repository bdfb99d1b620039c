#pragma once

#include <QWidget>

class QLabel;
class QToolButton;

// Goes through the rows of a list: first, previous, next, last. Between them stands "Classe n° : 3/27";
// its words carry the navigator's name, so that they are translated.
class Navigateur : public QWidget
{
    Q_OBJECT

public:
    Navigateur(const QString& nom, const QString& entite);

    void Montrer(int rang, int nombre);   // rang from 0, -1 for none

signals:
    void Choisie(int rang);

private:
    QLabel* place;
    QToolButton* boutons[4];
    int rang = -1, nombre = 0;
};
