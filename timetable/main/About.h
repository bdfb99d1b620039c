#pragma once

#include "common/run/Contexte.h"

#include <QWidget>

class QLabel;

// The window that says what this program is: while it starts, on demand, and with the read-me text as help page.
// It fades once the pointer moves over it, and a click closes it.
class About : public QWidget
{
    Q_OBJECT

public:
    About(const Contexte& contexte, bool Mode_Aide, QWidget* parent = nullptr);

    void Titrer(const QString& etablissement);   // once the institution is known

protected:
    void keyPressEvent(QKeyEvent* evenement) override;
    void mouseMoveEvent(QMouseEvent* evenement) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void timerEvent(QTimerEvent* evenement) override;
    void paintEvent(QPaintEvent* evenement) override;

private:
    static QLayout* Page_Titre();
    QWidget* Page_Aide(const QString& texte);

    QLabel* etablissement;
    bool Mode_Aide;
    int opacite = 255, fondu = 0;
};
