#pragma once

#include "platform/Base.h"

// What a column says that names the records of a table, or holds one of some words. Records, grids and lists ask here what a text stands
// for.
class Domaine
{
public:
    Domaine(const Base& base, const QString& table, const QString& colonne);

    // Nothing else is stored: pay or lists hang on it. While the other table has no records yet, any text will do.
    bool Ferme() const { return ferme && !mots.empty(); }
    // What is stored for a text, "" when nothing is called so. "vac" will do for a status; "GL1" isn't the class "GL1 A".
    QString Comprendre(const QString& tape) const;

private:
    struct Mot
    {
        QString valeur;
        QStringList textes;   // that are read or typed for it
    };
    std::vector<Mot> mots;
    bool ferme = false, abrege = false;
};
