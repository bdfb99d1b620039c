#pragma once

#include "common/tables/TableGrille.h"

class QTableView;
class QWidget;

// Stores what waits in a grid, its open cell included. True when nothing waits any more. The user is taken to the cell that was refused,
// and asked before two subjects become one.
bool Valider_Saisie(QTableView* grille, TableGrille& modele, const QStringList& fusions = {});
bool Confirmer_Fusion(QWidget* fenetre, const ErreurFusion& fusion);
