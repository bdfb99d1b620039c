#pragma once

#include "common/sessions/Temps.h"
#include "platform/Page.h"

#include <QDateTime>
#include <QStringList>

#include <optional>

class Contexte;

// A report as lines of text with tabs between their columns: how it is cut into columns, printed, and passed on in a file.

// The text behind one tab; behind two when what stands before it is short.
QString Aligner_Tab(const QString& texte, const QString& reference);
// A run of tabs is one separator. A line that begins with a tab has an empty first column.
QStringList Decouper_Colonnes(const QString& ligne);

// What is printed of a report.
struct ListeRapport
{
    QString titre;
    QStringList lignes;
    QString sous_titre = {};                    // whose it is, or for what time, where the title does not tell
    QString legende = {};                       // of its figures
    bool avec_entete = true;                    // the first line repeats the title, and is left out
    int tete = 0;                               // lines that name the columns, behind the title: every column of a page begins with them
    bool charges = false;                       // a list of loads: it has columns of its own, and the names of teachers are headings
    QString mot_seance = {}, mot_charge = {};   // a line that begins with the first is bold, with the second no name

    bool Grasse(const QString& ligne) const;
};

struct FormeListe
{
    bool deux_colonnes = false;
    bool formatage = true;   // the columns of the lines stand under one another
    QString etablissement = {};
    Langue langue = Langue::Francais;
    QDateTime date = QDateTime::currentDateTime();
};

// Portrait pages, full of lines, in one column or two. What belongs together, up to an empty line, keeps its heading when it goes on
// elsewhere; neither a heading nor a sum stands alone.
// Columns move apart, and then get smaller, before one would run into the next.
Page Imprimer_Liste(const ListeRapport& liste, const FormeListe& forme);

// Contenu.txt in the program folder: the last list that was exported. The last list of loads also stays in a file of its own, from
// which the report program takes them.
namespace Contenu
{
inline const QString Nom = QStringLiteral("Contenu.txt"), Charges = QStringLiteral("Contenu_Charges.txt");

// One line an entry, then an empty one that closes the last block of loads. Gives the path; an empty list writes nothing and gives "".
// Throws Erreur.
QString Ecrire(const QStringList& lignes, bool ligne_vide = true);

// A list of loads tells behind its title from which timetable it is, when they were computed, and for what time.
struct Provenance
{
    QString emploi;   // "Brox"
    QDate date;
    QString periode;   // "Semestre 1"; "" for the whole year, and after an earlier version

    static Provenance De(const Contexte& contexte, const QString& periode = {});   // what is computed now
    QString Titre(const QString& titre) const;                                     // the first line
};
std::optional<Provenance> Lire_Provenance(const QStringList& lignes);   // nothing for the list of an earlier version

// What a list of loads tells of one teacher.
struct Bloc
{
    struct Detail
    {
        QString periode;   // "" when it is that of the line before
        QString seance, classe, nature, matiere;

        bool operator==(const Detail&) const = default;
    };

    QString entete;
    std::vector<Detail> details;
    QStringList resume;   // the lines of sums
};

// What the block of a teacher begins with, before his grade: his title and his name, in the language of the interface where he has one
// in it.
QString Cle(const Contexte& contexte, const QString& enseignant);

QStringList Lire_Charges();                     // Erreur when there is no file
void Vider_Charges(const Contexte& contexte);   // the list of this timetable has nobody any more
// The block of a teacher; nothing when there is none.
std::optional<Bloc> Trouver_Bloc(const QStringList& lignes, const QString& cle);
}
