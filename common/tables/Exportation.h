#pragma once

#include "platform/Base.h"

// Tables of the timetable file, written to texts, workbooks and other timetable files. Passwords are never among them.
// What stood at the target is replaced only when the new content is complete.
namespace Exportation
{
// What the table list of the main window offers until "T Tables" asks the file itself (Base::Tables).
extern const QStringList tables_usuelles;

// Fields as the editors show them, followed by a tab each, no heading; the rows in the order of this column, "" for stored order.
void Exporter_Table_Texte(Base& base, const QString& table, const QString& tri, const QString& fichier);

// A table that stands in the other file under this name gives way, but for the passwords of those whom both know.
// The open file itself is refused as a target.
void Exporter_Table_Base(const Base& base, const QString& cible, const QString& table);

// Each of these tables; gives what failed, one sentence a table.
QStringList Exporter_Tables(const Base& base, const QString& cible, const QStringList& tables);
}
