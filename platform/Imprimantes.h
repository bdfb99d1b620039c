#pragma once

#include "platform/Page.h"

#include <QStringList>

// The printers of this machine.
namespace Imprimantes
{
QStringList Noms();                         // in the system's order
int Index_Imprimante(const QString& nom);   // without regard to case; 0, the first printer, when there is none of that name

// Sends a document as one job, "" to the system's own choice. Throws Erreur when it cannot be printed.
void Imprimer(const Page& page, const QString& nom = {});
}
