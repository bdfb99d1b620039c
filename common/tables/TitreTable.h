#pragma once

#include <QString>

// What the user calls a table, in the language of the window; one that he meets nowhere else keeps its own name.
QString Titre_Table(const QString& table);
