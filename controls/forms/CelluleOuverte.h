#pragma once

#include <QLineEdit>
#include <QTableView>

// Hands what is being typed in a grid to its model: a cell stays open when a button is pressed by its key, and while the focus goes
// to another window. False when the model refuses the text.
inline bool Fermer_Cellule(QTableView* grille)
{
    const QModelIndex courante = grille->currentIndex();
    auto* boite = qobject_cast<QLineEdit*>(grille->indexWidget(courante));
    if (!boite)
        return true;
    const bool prise = grille->model()->setData(courante, boite->text());
    emit grille->itemDelegate()->closeEditor(boite);
    return prise;
}
