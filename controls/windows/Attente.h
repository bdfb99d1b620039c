#pragma once

#include <QObject>
#include <QString>

#include <functional>

class QTableView;
class QWidget;

// Work that waits in a window until it is saved. The window tells of it once, in its constructor: `new Attente(this, {…})`.
// From then on closing the window offers to save it, by whatever road it is closed, and so does every command that would lose or
// overtake it: such a command begins with Attente::Tout_Regler().
class Attente : public QObject
{
public:
    struct Travail
    {
        std::function<bool()> present;           // something waits
        std::function<bool()> enregistrer;       // false, or an exception, when it still waits
        std::function<void()> abandonner = {};   // after a "no" in a window that stays open
        QString question = {}, titre = {};       // in place of the usual words
        // What an answer does beyond what one expects, told behind the question; "" when there is nothing to tell.
        std::function<QString()> mise_en_garde = {};
        bool prudente = false;              // Enter then means "no"
        QTableView* grille = nullptr;       // its open cell is closed first; a text that it refuses keeps the user there
        std::function<bool()> finir = {};   // stores first what needs no question; false keeps the user there
    };

    Attente(QWidget* fenetre, Travail travail);
    ~Attente() override;

    // Offers to save what waits. False when the user, or a failure, keeps it waiting: the act that asked is then left out.
    bool Regler();
    static bool Tout_Regler();   // in every window of the program

private:
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    bool Peut_Quitter();

    QWidget* fenetre;
    Travail travail;
    bool accorde = false;   // the window is closing: its question has been answered
};
