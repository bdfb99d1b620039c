#pragma once

#include <QStringList>

#include <vector>

// Rows of cells as the plain text that goes through the clipboard.
namespace Collage
{
// Lines end in LF, CR LF or CR; the last one needs no end. Each character of `separateurs` parts two cells; without any, a line is
// one cell. Empty lines stay, so that row n is line n + 1 of the text.
std::vector<QStringList> Lire(const QString& texte, const QString& separateurs = QStringLiteral("\t"));

// Each cell followed by a tab, each row by CR LF. Tabs and line ends inside a cell become blanks.
QString Ecrire(const std::vector<QStringList>& lignes);
}
