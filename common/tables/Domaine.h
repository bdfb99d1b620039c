#pragma once

#include "platform/Base.h"

#include <set>

// What a column says that names the records of a table, or holds one of some words. Records, grids, lists that are imported and study plans
// ask here what a text stands for.
class Domaine
{
public:
    Domaine() = default;   // of a column that says anything
    Domaine(const Base& base, const QString& table, const QString& colonne);

    // While the other table has no records yet, too, any text will do.
    bool Vide() const { return mots.empty(); }
    // Nothing else is stored: pay or lists hang on it.
    bool Ferme() const { return ferme && !Vide(); }
    const QString& Fiches() const { return fiches; }   // the table with the records; "" for words

    // What is stored for a whole name or word, in whatever language; "" when nothing is called so, or two are. "1ère A" is the class 1re A,
    // and "Mme Ben Ali Mona" the teacher Ben Ali M.; "GL1" isn't the class GL1 A.
    QString Trouver(const QString& lu) const;
    // The same for what somebody types: where nothing else is stored, "vac" will do for a status, and "GL1" for the class GL1 A.
    QString Comprendre(const QString& tape) const;
    // Whom the database finds by this text, even so: a list's "6e" is in the class 6E. "" for nobody.
    QString Confondre(const QString& lu) const;
    // All that may be meant: what is called so, or else what begins so.
    QStringList Possibles(const QString& tape) const;

private:
    struct Mot
    {
        QString valeur;
        QStringList textes = {};    // that are read or typed for it
        QStringList entiers = {};   // a teacher with his first name, as lists have him
        QStringList longs = {};     // full names
    };
    QString Cle(const QString& texte) const;
    void Indexer() const;
    QString Chercher(const QString& lu) const;

    std::vector<Mot> mots;
    mutable QHash<QString, std::set<QString>> lues;   // by what is read for them, once something else than a value is asked for
    mutable QHash<QString, QString> trouves;          // a long list has few classes
    QString fiches;
    bool ferme = false;
};
