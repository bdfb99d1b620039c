#pragma once

#include "common/tables/Propagation.h"
#include "platform/Traduction.h"

#include <map>

// A value that was refused, and the column that it was typed into.
class ErreurChamp : public Erreur
{
public:
    ErreurChamp(const QString& colonne, const QString& texte)
        : Erreur(QStringLiteral("%1 : %2").arg(colonne, texte)), colonne(colonne), raison(texte)
    {
    }
    QString colonne, raison;
};

// Somebody else has changed or deleted the row since it was read.
class ErreurConcurrence : public Erreur
{
public:
    ErreurConcurrence() : Erreur(Traduit("Cet enregistrement a été modifié ou supprimé par un autre poste. Actualisez, puis recommencez."))
    {
    }
};

// The new name is in use, and the two would share their sessions or their students. Nothing was written.
class ErreurFusion : public Erreur
{
public:
    explicit ErreurFusion(const QString& nom)
        : Erreur(Traduit("« %1 » sert déjà. Séances et étudiants des deux ne pourraient plus être distingués.").arg(nom)), nom(nom)
    {
    }
    QString nom;
};

// How the value of a column is shown and typed.
namespace Champs
{
bool Automatique(const Colonne& colonne);                        // numbered by the database
bool Secret(const Colonne& colonne);                             // a password: it can be set, but never read
int Longueur(const Colonne& colonne);                            // most characters that can be typed
QString Texte(const Colonne& colonne, const QVariant& valeur);   // "" for a secret
QVariant Valeur(const Colonne& colonne, const QString& texte);   // what is stored; throws ErreurChamp
// The hours that a grade counts: what is no number there is read as 0, and its teachers would be paid less. Throws ErreurChamp.
void Verifier_Conversion(const Colonne& colonne, const QString& texte);
// A name that other rows will bear, from what was typed or pasted: office programs set curly apostrophes and let two blanks stand.
QString Nom(const QString& texte);
// Arabic keyboards and office programs may write digits and a decimal sign of their own, or the Arabic comma for it.
QString En_Chiffres(QString texte);
// Names that differ only by case, accents, blanks or signs have one root; "C" and "C++" do not. So have "سلمى" and "سلمي", "فاطمة" and
// "فاطمه", ٢٠٢٦ and 2026: lists write either.
QString Racine(const QString& nom);
}

// The rows of a table as they were read, and the way back into the table. Every editor takes it, so that in all of them
// a new name or a deletion reaches the other tables, and a value that the suite needs cannot be emptied.
class TableLue
{
public:
    using Saisie = std::map<int, QString>;   // typed texts by column

    struct Rangee
    {
        qint64 ident = 0;   // rowid
        std::vector<QVariant> valeurs;
    };

    TableLue(Base& base, const QString& table);

    // Rows in stored order, all of them or those whose column holds a value.
    void Lire(const QString& colonne = {}, const QString& valeur = {});
    // For the eye: letters without regard to case or accent, numbers by value. "" leaves the stored order.
    void Trier(const QString& colonne);

    const QString& Nom() const { return nom; }
    int Nombre() const { return int(rangees.size()); }
    const std::vector<Colonne>& Colonnes() const { return colonnes; }
    int Position(const QString& colonne) const;   // -1 when there is none
    bool Est_Cle(int colonne) const;              // other tables name the record by it

    const Rangee& operator[](int rang) const { return rangees[size_t(rang)]; }
    QString Texte(int rang, int colonne) const { return Champs::Texte(colonnes[size_t(colonne)], (*this)[rang].valeurs[size_t(colonne)]); }
    QString Montrer(int rang, int colonne) const;   // the same as the user reads it, who may type it so, too
    bool Rempli(int rang, int colonne) const { return !(*this)[rang].valeurs[size_t(colonne)].toString().isEmpty(); }
    int Trouver(qint64 ident) const;   // -1 when there is none

    // Stores the typed columns of a row, or of a new one when `rang` is -1, and gives the row as it stands then.
    // What somebody else has written into the other columns stays. Where he has changed a typed one, an ErreurChamp tells his text
    // first, and only a second save replaces it. Take the result over with Poser once all is committed.
    // `fusions`: names of an ErreurFusion to which the user has agreed.
    Rangee Enregistrer(int rang, const Saisie& saisie, const QStringList& fusions = {});
    void Supprimer(int rang);
    bool Emporte(int rang) const { return Suites_De(rang).Changees() > 0; }   // Supprimer would change other rows
    QString Nom_De(int rang) const;                                           // how the user knows the row from all others
    QString Suites(int rang) const;        // how many rows of other tables name it, and what Supprimer does to them; "" for none
    void Poser(int rang, Rangee rangee);   // -1 appends
    void Oter(int rang) { rangees.erase(rangees.begin() + rang); }

private:
    std::vector<Rangee> Selection(const QString& condition = {}, const QVariantList& liees = {}) const;
    Rangee Relire(qint64 ident) const;
    Propagation::Suites Suites_De(int rang) const { return Propagation::Compter(*base, nom, Textes((*this)[rang])); }
    Propagation::Enregistrement Textes(const Rangee& rangee, const Saisie& saisie = {}) const;
    bool Est_Meme(const Rangee& lue, const Rangee& presente) const;
    void Relire_Les_Parties();
    void Reprendre(int rang, const Saisie& saisie);
    Saisie Comprendre(Saisie saisie) const;
    QString Nom_Seul(int rang) const;
    QVariantMap Valeurs(bool neuve, const Saisie& saisie) const;
    void Ecrire(const QString& sql, const QVariantList& valeurs, const Saisie& saisie);

    Base* base;
    QString nom;
    std::vector<Colonne> colonnes;
    std::vector<Rangee> rangees;
};
