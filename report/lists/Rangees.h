#pragma once

#include "platform/Base.h"

#include <QSet>

namespace Rapports
{
// What rows must meet, with the values that it compares them with.
class Condition
{
public:
    Condition& Et(const QString& terme, const QVariantList& valeurs = {});
    Condition& Egale(const QString& colonne, const QVariant& valeur);
    Condition& Egale(const QString& colonne, const std::optional<QString>& valeur);   // nothing asks for nothing
    Condition& Egale(const QString& colonne, const QString& valeur) { return Egale(colonne, QVariant(valeur)); }
    Condition& Choisie(const QString& colonne, const QString& valeur);      // "" asks for nothing
    Condition& Choisie(const QString& colonne, int valeur);                 // nor does 0
    Condition& Parmi(const QStringList& colonnes, const QString& valeur);   // any of them holds it
    // `Classe` is one of those whose record has this value in a column.
    Condition& De_Classes(const QString& colonne, const std::optional<QString>& valeur);

    // Absences of a class, and those that its students had in another one before.
    Condition& Des_Etudiants_De(const QString& classe);

    Lignes Lire(const Base& base, const QString& colonnes, const QString& table) const;   // in stored order

private:
    QStringList termes;
    QVariantList liees;
};

// The rows of a report as a value: nothing is written to the database to make them. Texts, whole numbers, reals, Booleans and dates
// have their own types whatever the database gave; a null value is an invalid one.
struct Rangees
{
    QStringList colonnes;
    std::vector<QVariantList> lignes = {};
    QSet<int> fermees = {};   // columns of which nothing is to be seen

    // Without a row, with the columns that data/tables.txt gives a table or a work table.
    static Rangees Vides(const QString& table);
    // The rows of a table that meet a condition, with the columns of data/tables.txt: in stored order, or as Trier puts them. Passwords
    // are left null.
    static Rangees Lire(const Base& base, const QString& table, const Condition& condition = {}, const QStringList& ordre = {});

    int Colonne(const QString& nom) const;          // the first of that name, without regard to case; -1 when there is none
    int Colonne_Exigee(const QString& nom) const;   // an Erreur when there is none
    const QVariant& Valeur(size_t ligne, const QString& colonne) const;
    QStringList Textes(const QString& colonne) const;   // one for each row

    void Ajouter(QVariantList ligne);   // values that it lacks at its end are null
    // Of rows that are alike, letter case aside, only the first stays.
    void Distinguer();
    void Garder(const QString& colonne, const QSet<QString>& noms);   // the rows that hold one of these folded names there
    // Rising, nulls first, texts as a dictionary has them. Rows that are alike in these columns keep their order.
    void Trier(const QStringList& par);
};

// Names as a dictionary has them: É beside E, letter case aside.
void Trier_Noms(QStringList& noms);
// Each once, in that order; none is empty.
QStringList Noms_Distincts(const QStringList& noms);
// As the database compares them: to look names up in.
QSet<QString> Noms_Plies(const QStringList& noms);
}
