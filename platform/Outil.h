#pragma once

#include "platform/Erreur.h"

#include <QStringList>

// Runs a tool of the system to its end, without a shell, and gives what it wrote, in English whatever the desktop speaks.
// Throws Erreur with the tool's own complaint when it is missing, fails or hangs.
QByteArray Lancer_Outil(const QString& outil, const QStringList& arguments, const QByteArray& entree = {});
