#pragma once

#include "common/run/Contexte.h"
#include "tools/import/Ecriture.h"

class QWidget;

namespace Import
{
// Tells how an import ended: in a message, or over the list of the rows that were refused and the values that were cut or left out.
void Montrer_Bilan(const Contexte& contexte, QWidget* fenetre, const QString& table, const Bilan& bilan);
}
