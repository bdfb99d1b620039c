#pragma once

#include "report/viewer/Disposition.h"

#include <QDialog>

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
    QListWidget *liste_offerts, *liste_choisis;
};

// What becomes of one column. However the dialog is closed, its boxes count; Escape alone gives them up.
struct SortColonne
{
    bool Non_Visible, Avec_Tri, Avec_Regroupement;
};
// Without a field it can only be hidden.
std::optional<SortColonne> Questionner(const Contexte& contexte, const QString& colonne, bool avec_champ, QWidget* parent);
}
