#pragma once

#include "platform/Base.h"

// Tables of the timetable file, written to texts, workbooks and other timetable files. Passwords are never among them.
// What stood at the target is replaced only when the new content is complete, and no other file is touched.
namespace Exportation
{
// What the table list of the main window offers until "T Tables" asks the file itself (Base::Tables).
extern const QStringList tables_usuelles;

// What a chosen name asks for, and the file that will really be written.
struct Cible
{
    enum Sorte { Texte, Classeur, Emploi } sorte;
    QString chemin;
};
// With `office2007` an ".xls" becomes an ".xlsx"; an unknown ending becomes ".txt".
Cible Cible_De(const QString& choisi, bool office2007);

// Fields as the editors show them, no heading; the rows in the order of the column `tri`, "" for stored order.
// For a workbook numbers stay numbers and texts stay texts, whatever they look like. In a text file a tab follows each field.
std::vector<QVariantList> Cellules(Base& base, const QString& table, const QString& tri);
void Exporter_Table_Texte(Base& base, const QString& table, const QString& tri, const QString& fichier);

// Rows of these tables, or of all, in another file: what a copy would replace. 0 when there is no such file or table.
int Compter_Lignes(const QString& fichier, const QStringList& tables = {});

// Whether these tables would replace people who log in to a timetable that is protected by passwords: users, teachers or students.
bool Exige_Connexion(const QString& cible, const QStringList& tables);

// A table that stands in the other file under this name gives way, but for the passwords of those whom both know, and for
// its administrator. `mot_de_passe` is his, where Exige_Connexion asks for it. The open file itself is refused as a target.
void Exporter_Table_Base(const Base& base, const QString& cible, const QString& table, const QString& mot_de_passe = {});

// Throws unless these tables may be replaced there: `mot_de_passe` is the administrator's, where Exige_Connexion asks for it.
void Verifier_Connexion(const QString& cible, const QStringList& tables, const QString& mot_de_passe);

// No export but a duplicate, for who maintains the files: the table exactly as it is, hashes of passwords included.
// The other file must exist.
void Dupliquer_Table(const Base& base, const QString& cible, const QString& table, const QString& mot_de_passe = {});

// Each of these tables; gives what failed, one sentence a table.
QStringList Exporter_Tables(const Base& base, const QString& cible, const QStringList& tables, const QString& mot_de_passe = {});
}
