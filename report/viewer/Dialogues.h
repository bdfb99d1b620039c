#pragma once

#include "report/lists/Rangees.h"

#include <QDialog>

class Contexte;
class QCheckBox;
class QListWidget;

// The two small dialogs with which the reader changes the columns of a report.
namespace Rapports
{
// Which fields are shown, and in which order. It is accepted by "Appliquer".
class Selection : public QDialog
{
public:
    Selection(const Contexte& contexte, const Rangees& rangees, QWidget* parent);

    std::vector<int> Champs() const;

private:
    void Prendre();
    void Prendre_Tout();
    void Rendre();
    void Deplacer(int pas);

    QListWidget *List1, *List2;
};

// What becomes of one column. However it is closed, its boxes count.
class Question : public QDialog
{
public:
    // A column without a field can only be hidden.
    Question(const Contexte& contexte, const QString& colonne, bool avec_champ, QWidget* parent);

    bool Non_Visible() const;
    bool Avec_Tri() const;
    bool Avec_Regroupement() const;

private:
    QCheckBox *Check3, *Check1, *Check2;
};
}
