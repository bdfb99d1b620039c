#pragma once

#include <QFocusEvent>
#include <QLineEdit>
#include <QStyledItemDelegate>
#include <QTableView>

// Its cell stays open while another window has the keyboard: who comes back types the rest.
class CelluleReprise : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

protected:
    bool eventFilter(QObject* editeur, QEvent* evenement) override
    {
        const bool interrompue
            = evenement->type() == QEvent::FocusOut && static_cast<QFocusEvent*>(evenement)->reason() == Qt::ActiveWindowFocusReason;
        return !interrompue && QStyledItemDelegate::eventFilter(editeur, evenement);
    }
};

// Where Tab leads from an open cell: to the next one that can be changed, row after row.
inline QModelIndex Case_Suivante(const QModelIndex& de, int pas)
{
    const QAbstractItemModel* modele = de.model();
    const int colonnes = modele ? modele->columnCount() : 0, places = modele ? modele->rowCount() * colonnes : 0;
    for (int place = de.row() * colonnes + de.column() + pas; place >= 0 && place < places; place += pas)
        if (const QModelIndex ici = modele->index(place / colonnes, place % colonnes);
            ici.flags() & (Qt::ItemIsEditable | Qt::ItemIsUserCheckable))
            return ici;
    return {};
}

// Hands what is being typed in a grid to its model: a cell stays open when a button is pressed by its key, and while the focus goes
// to another window. False when the model refuses the text.
inline bool Fermer_Cellule(QTableView* grille)
{
    const QModelIndex courante = grille->currentIndex();
    auto* boite = qobject_cast<QLineEdit*>(grille->indexWidget(courante));
    if (!boite)
        return true;
    const bool prise = grille->model()->setData(courante, boite->text()), ici = grille->window()->focusWidget() == boite;
    emit grille->itemDelegate()->closeEditor(boite);
    if (ici)   // though another window may have the keys right now
        grille->setFocus();
    return prise;
}

// Who was told why a text is refused types it anew in its cell, wherever the key had led.
inline void Revenir_Au_Refus(QTableView* grille, const QModelIndex& refusee)
{
    grille->setCurrentIndex(refusee);
    grille->setFocus();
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
