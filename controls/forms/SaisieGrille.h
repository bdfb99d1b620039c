#pragma once

#include "common/tables/TableGrille.h"

#include <QTableView>

// The grid of a whole table. Its keys are those of a Tableau: Enter opens a cell, Suppr empties it, Tab leads to the next one that can be
// changed, and leaves the grid where none is open.
class GrilleTable : public QTableView
{
public:
    explicit GrilleTable(TableGrille& modele);

protected:
    QModelIndex moveCursor(CursorAction mouvement, Qt::KeyboardModifiers touches) override;
    void currentChanged(const QModelIndex& courante, const QModelIndex& quittee) override;
    void keyPressEvent(QKeyEvent* evenement) override;
};

// Stores what waits in a grid, its open cell included. True when nothing waits any more. The user is taken to the cell that was refused,
// and asked before two subjects become one.
bool Valider_Saisie(QTableView* grille, TableGrille& modele, const QStringList& fusions = {});
bool Confirmer_Fusion(QWidget* fenetre, const ErreurFusion& fusion);
