#pragma once

#include "common/run/Contexte.h"
#include "common/tables/TableGrille.h"

// Captions of one window in the language of the interface, by the names of its controls. Those of "XEnseignant" are the titles of the
// editors and the names of the columns.
class LegendesFiche
{
public:
    LegendesFiche() = default;   // names as they are stored
    explicit LegendesFiche(const Contexte& contexte, const QString& fenetre = QStringLiteral("XEnseignant"));

    // What is called `nom` there; else `francais` (or the name itself) as the word table knows it.
    QString operator()(const QString& nom, const QString& francais = {}) const;
    QString De_Colonne(const QString& table, const QString& colonne) const;
    // What a column holds, in plain words; "" when its caption says so.
    QString Bulle(const QString& colonne) const { return legendes.value('?' + colonne.toCaseFolded()); }

    void Intituler(TableGrille& grille) const;   // the headings of its columns

private:
    QString De_Famille(const QString& colonne) const;

    QHash<QString, QString> legendes;
};

// The status of a teacher as a word: it is stored with the capitals of its abbreviation.
QString Nom_Statut(const QString& statut);
// "(A) Assistant" with its words translated; in Arabic without the French abbreviation.
QString Nom_Grade(const QString& abrege_et_long, bool arabe);
