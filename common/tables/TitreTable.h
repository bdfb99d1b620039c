#pragma once

#include <QString>

// What the user calls a table, in the language of the window; a table that is not of the suite keeps its own name.
QString Titre_Table(const QString& table);
