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

// Puts the user on the last row, which stands for a new record, in the first column that can be typed in.
inline void Aller_A_La_Ligne_Neuve(QTableView* grille)
{
    const QAbstractItemModel& modele = *grille->model();
    int colonne = 0;
    while (colonne + 1 < modele.columnCount() && !(modele.flags(modele.index(0, colonne)) & Qt::ItemIsEditable))
        ++colonne;
    const QModelIndex neuve = modele.index(modele.rowCount() - 1, colonne);
    grille->setFocus();
    grille->setCurrentIndex(neuve);
    grille->scrollTo(neuve);
}
