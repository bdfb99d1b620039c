#pragma once

#include <QMouseEvent>
#include <QStyledItemDelegate>

// A click anywhere in a line of a list ticks it, as does the space bar: forty students are called in one go.
class Bascule : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    bool editorEvent(QEvent* evenement, QAbstractItemModel* modele, const QStyleOptionViewItem&, const QModelIndex& index) override
    {
        const bool clic
            = evenement->type() == QEvent::MouseButtonRelease && static_cast<QMouseEvent*>(evenement)->button() == Qt::LeftButton;
        const bool espace = evenement->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(evenement)->key() == Qt::Key_Space;
        if ((!clic && !espace) || !(index.flags() & Qt::ItemIsUserCheckable))
            return false;
        const bool coche = index.data(Qt::CheckStateRole).toInt() == Qt::Checked;
        return modele->setData(index, coche ? Qt::Unchecked : Qt::Checked, Qt::CheckStateRole);
    }
};
