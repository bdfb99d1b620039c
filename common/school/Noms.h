#pragma once

#include "common/run/Textes.h"

#include <QSet>

// Names of teachers, subjects, rooms and classes as they are shown, remembered until somebody changes them.
class Noms
{
public:
    enum Genre { Matiere, Enseignant, Salle, Classe, Departement, Categorie };
    static constexpr const char* tables[] = {"Matière", "Enseignant", "Salle", "Classe", "Département", "CatClasse"};   // by genre

    Noms(const Base& base, const Textes& textes) : base(base), textes(textes) {}

    bool Grouper = false;         // classes are shown by their category
    bool Montrer_Titre = false;   // titles stand before teachers' names

    QString Traduire_Nom(const QString& nom, Genre genre, bool force = false) const;
    // Among others to choose from: who shares his Arabic name has the stored one behind it.
    QString Nom_Offert(const QString& nom, Genre genre) const;
    QString Nom_Enseignant(const QString& nom) const;
    QString Categorie_Classe(const QString& classe) const;   // the name itself when the class is unknown
    // "Ben Ali Sami (…123)": one of several students who bear both his names, with the end of his identity number.
    static QString Avec_Carte(const QString& nom, const QString& carte) { return QStringLiteral("%1 (…%2)").arg(nom, carte.right(3)); }
    QString Titre(const QString& enseignant) const { return Valeur("Enseignant", "Situa", enseignant); }   // "Mr", "Mme" …

    // What the record of this name holds in a column, "" without one. Of several records the first counts that holds something.
    QString Valeur(const char* table, const char* colonne, const QString& nom) const
    {
        return Colonne(table, colonne).value(Base::Plier(nom));
    }

private:
    const QHash<QString, QString>& Colonne(const char* table, const char* colonne) const;

    const Base& base;
    const Textes& textes;
    mutable std::map<std::pair<QString, QString>, Fraiche<QHash<QString, QString>>> colonnes;
    mutable std::map<Genre, Fraiche<QSet<QString>>> partages;   // names that several records are stored or shown by
};
