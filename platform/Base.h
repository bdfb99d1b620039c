#pragma once

#include "platform/ErreurBase.h"

#include <QDate>
#include <QHash>
#include <QStringList>
#include <QVariant>

#include <deque>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <vector>

// What a result holds, shared by its rows.
struct ContenuLignes
{
    QStringList colonnes;
    std::deque<QVariant> valeurs;   // grows without being moved: a semester has 250,000
    int nombre = 0;

    int Position(const QString& colonne) const;   // -1 when there is none
};

// One row of a result; it may outlive the result. Columns are taken by name, without regard to the case of ASCII letters, or by position.
// A missing column is an Erreur; a NULL reads as "", 0, false or an invalid date.
class Ligne
{
public:
    Ligne(std::shared_ptr<const ContenuLignes> contenu, int rang) : contenu(std::move(contenu)), rang(rang) {}

    QString Texte(int colonne) const;
    int Entier(int colonne) const;
    double Reel(int colonne) const;
    bool Vrai(int colonne) const;
    QDate Date(int colonne) const;
    bool Nulle(int colonne) const;
    const QVariant& Valeur(int colonne) const;

    QString Texte(const QString& colonne) const { return Texte(Position(colonne)); }
    int Entier(const QString& colonne) const { return Entier(Position(colonne)); }
    double Reel(const QString& colonne) const { return Reel(Position(colonne)); }
    bool Vrai(const QString& colonne) const { return Vrai(Position(colonne)); }
    QDate Date(const QString& colonne) const { return Date(Position(colonne)); }
    bool Nulle(const QString& colonne) const { return Nulle(Position(colonne)); }
    const QVariant& Valeur(const QString& colonne) const { return Valeur(Position(colonne)); }

    QVariantList Valeurs() const;   // of all columns

    int Position(const QString& colonne) const;
    int Rang() const { return rang; }

private:
    std::shared_ptr<const ContenuLignes> contenu;
    int rang;
};

// A result, read to its end.
class Lignes
{
public:
    struct Parcours
    {
        std::shared_ptr<const ContenuLignes> contenu;
        int rang;
        Ligne operator*() const { return {contenu, rang}; }
        Parcours& operator++() { return ++rang, *this; }
        bool operator!=(const Parcours& autre) const { return rang != autre.rang; }
    };

    int Nombre() const { return contenu->nombre; }
    bool Vide() const { return contenu->nombre == 0; }
    const QStringList& Colonnes() const { return contenu->colonnes; }
    int Position(const QString& colonne) const { return contenu->Position(colonne); }   // -1 when there is none
    bool Contient(const QString& colonne) const { return Position(colonne) >= 0; }
    Ligne operator[](int rang) const { return {contenu, rang}; }
    Parcours begin() const { return {contenu, 0}; }
    Parcours end() const { return {contenu, contenu->nombre}; }

private:
    friend class Pilote;
    std::shared_ptr<ContenuLignes> contenu = std::make_shared<ContenuLignes>();
};

// A column as the database declares it.
struct Colonne
{
    QString nom, type;   // "TEXT", "SMALLINT", "INT", "SINGLE", "DOUBLE", "BIT", "DATE", "INTEGER"
    int taille = 0;      // most characters of a text, 0 for the others
    bool obligatoire = false, cle = false;
    QString defaut;
};

// When something read from a database was last true. Equal marks: nothing was written in between. Taken before reading.
// A server cannot tell what other stations wrote: its mark advances once an act, when the program returns to its event loop.
struct Empreinte
{
    qint64 connexion = 0, version = 0, ecritures = 0;
    bool operator==(const Empreinte&) const = default;
};

struct AccesServeur;
class Pilote;

// An open database: the timetable file, the language file, or a timetable on a MariaDB server. A failure throws ErreurBase. Values are
// always bound (an empty QString() as NULL, which `=?` never finds), names stand in backticks and are spelled as in data/tables.txt.
// Statements are SQLite's; a server also takes its `rowid`, `||`, `IS ?`, `COLLATE BINARY` and `NOCASE`, `INSERT OR IGNORE` and `DEFAULT
// VALUES`. It differs in that 7/2 is 3.5, É equals é, a sub-select needs a name, and a `?` among the result columns needs a CAST.
class Base
{
public:
    Base();                                 // closed
    explicit Base(const QString& source);   // the file of a named source: "DSN=MonBrox", or any text that holds "dsn=<source>;"
    static Base Fichier(const QString& chemin);
    static Base Serveur(const AccesServeur& acces);
    ~Base();
    Base(Base&&) noexcept;
    Base& operator=(Base&&) noexcept;

    bool Ouverte() const { return bool(pilote); }
    bool Sur_Serveur() const;
    QString Chemin() const;   // "" on a server

    Lignes Lire(const QString& sql, const QVariantList& valeurs = {}) const;
    // Changes rows or tables; gives the number of rows changed.
    int Ecrire(const QString& sql, const QVariantList& valeurs = {});
    // The same statement for many rows, all or none. Filling a temporary table keeps no other station waiting.
    void Ecrire_Tout(const QString& sql, const std::vector<QVariantList>& lignes);
    int Dernier_Ident() const;

    // All or nothing, and one station at a time. A transaction inside another one belongs to it.
    // A server refuses to make or change a lasting table inside one.
    void Transaction(const std::function<void()>& travail);

    QStringList Tables() const;
    std::vector<Colonne> Colonnes(const QString& table) const;   // empty when there is no such table
    bool Table_Existe(const QString& table) const { return !Colonnes(table).empty(); }
    bool Colonne_Existe(const QString& table, const QString& colonne) const;

    // Copies the open file into another one, while both may be in use. Refused on a server.
    void Copier_Vers(const QString& chemin) const;
    // Rewrites the file without its gaps, by way of a compacted copy that stays at `travail`.
    // Other stations wait meanwhile, then go on: nothing that they wrote is lost.
    void Compacter(const QString& travail);

    // The mark for what was read from these tables.
    Empreinte Marque(std::initializer_list<const char*> tables) const;

    // Parts of statements, made of plain names.
    static QString Nom(const QString& nom);                                           // quoted: `Matière`
    static QString Liste(const QStringList& colonnes);                                // `Nom`, `Places`
    static QString Insertion(const QString& table, const QStringList& colonnes);      // takes a value for each column
    static QString Modification(const QString& table, const QStringList& colonnes);   // … and then the rowid

    static bool Egaux(const QString& a, const QString& b);   // as the database compares: without regard to case
    static QString Plier(const QString& texte);              // texts that are equal for the database fold to the same text

private:
    Pilote& Ouvert() const;

    std::unique_ptr<Pilote> pilote;
};

// The named sources of databases that connection texts speak of.
namespace Sources
{
void Definir(const QString& nom, const QString& fichier);   // replaces an earlier definition
QString Fichier(const QString& nom);                        // "" when it is not defined
}

// Something read from a database, read again only when the database has changed.
template <typename T>
class Fraiche
{
public:
    template <typename F>
    const T& Lire(const Base& base, std::initializer_list<const char*> tables, F charger)
    {
        const Empreinte marque = base.Marque(tables);
        if (!valeur || !(marque == prise)) {
            valeur.emplace(charger());
            prise = marque;
        }
        return *valeur;
    }
    void Oublier() { valeur.reset(); }

private:
    std::optional<T> valeur;
    Empreinte prise;
};
