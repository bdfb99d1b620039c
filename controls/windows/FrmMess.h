#pragma once

#include "common/school/BilanPlacement.h"

#include <QLabel>
#include <QPointer>
#include <QTimer>

// A short notice above the buttons at the foot of the screen, over the last lines of a list or a grid. It stays until the user's next
// click or key in this program, so that whoever looked away still learns where his files are, and out of the way while he is in another
// one. It goes with the window that it was shown over.
class FrmMess : public QLabel
{
    Q_OBJECT

public:
    explicit FrmMess(const QString& texte);

    void Placer_Fenetre(const QString& texte);

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Placer();
    void Montrer();
    void Suivre();
    void Partir();
    void Palir();

    QPointer<QWidget> sienne;   // the window that the user was in
    QTimer lecture, effacement;
    bool vu = false;   // the user has done something since
    int alpha = 255;
};

// Tells the user how something went, without waiting for an answer. While there is a notice, its text is replaced.
void Afficher_Message(const QString& texte);
// How many of how many were done, in a phrase with %1 and %2, and the first of those that were not, and of the remarks.
void Afficher_Bilan(const char* phrase, const BilanPlacement& bilan);
