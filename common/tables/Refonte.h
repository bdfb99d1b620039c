#pragma once

#include "common/tables/Schema.h"

// Gives one table of an older file the layout that the suite reads: columns, their order, widths and constraints.
namespace Refonte
{
// Makes the table when it is missing and rebuilds it when it is made otherwise. No row and no column is lost.
// Gives what the rows did not allow, one sentence each. Belongs in a transaction.
QStringList Refaire(Base& base, const Schema::Table& modele);
}
