#pragma once

#include "report/viewer/Disposition.h"

#include <QDialog>

class QCheckBox;
class QListWidget;

// The two small dialogs with which the reader changes the columns of a report.
namespace Rapports
{
// Which fields are shown, and in which order. It is accepted by "Appliquer".
class Selection : public QDialog
{
public:
    Selection(const Contexte& contexte, const Rapport& rapport, QWidget* parent);

    std::vector<ChampOffert> Champs() const;

private:
    void Prendre();
    void Prendre_Tout();
    void Rendre();
    void Deplacer(int pas);

    const std::vector<ChampOffert> offerts;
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
