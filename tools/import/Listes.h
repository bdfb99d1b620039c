#pragma once

#include "platform/Base.h"

namespace Import
{
// The values that a source column may hold: fixed ones, or those of a table.
struct ListeReference
{
    QString menu;   // name of its menu item
    QString nom;    // shown over the column
    QString table = {}, colonne = {};
    QStringList fixes = {};

    QStringList Entrees(const Base& base) const;   // those of a table begin with an empty one
};

const std::vector<ListeReference>& Listes_Reference();   // in the order of the menu
}
