#pragma once

#include "common/tables/TableLue.h"
#include "timetable/records/FormesFiche.h"

// The records of one table, of which one is current: reading, typing, writing, deleting.
// The key of a record changes while it is edited only; any other value can be typed while browsing and is written
// when the record is left. A new name goes into every table that names the record, or nothing is written at all.
class Fiches
{
public:
    enum Etat { Parcours, Modification, Ajout };

    Fiches(Base& base, const Reglages& reglages, const FormeFiche& forme);

    const FormeFiche& Forme() const { return forme; }
    const std::vector<Colonne>& Colonnes() const { return table.Colonnes(); }
    int Position_De(const QString& colonne) const { return table.Position(colonne); }

    // Reads all records, or those of one department. The current one stays current, and where somebody has deleted it there is none;
    // among those of another department the first one becomes current.
    void Lire(const QString& departement = {});
    const QString& Departement() const { return departement; }   // whose records were read, "" for all
    std::vector<Entree> Liste(const Choix& choix) const { return FormesFiche::Lister(forme.table, choix, base, reglages); }
    std::map<int, QString> Noms() const;   // to search in, by the record's place; subjects of one name stand at the first of them

    Etat Etat_Courant() const { return etat; }
    bool Modifiee() const { return !saisie.empty(); }   // something was typed and not written
    int Nombre_Saisies() const;                         // how many fields that is, but for those that follow another one
    int Nombre() const { return table.Nombre(); }
    int Rang() const { return rang; }   // of the current record; -1 for a new one and when there is none
    bool Verrouillee(int colonne) const;

    QString Texte(int colonne) const;   // of the current record, as typed or as stored
    QString Texte(const QString& colonne) const { return Texte(table.Position(colonne)); }
    bool Mot_De_Passe_Pose(int colonne) const;
    void Saisir(int colonne, const QString& texte);   // a key that is typed or pasted while browsing opens the record, as Modifier does

    // Takes back what was typed into a column, with what followed it. False when nothing was. A record that was opened by typing closes.
    bool Reprendre(int colonne);

    // Each writes first what was typed while browsing. When that is refused, the record stays, open for correction.
    bool Aller(int rang);   // false behind the first or last record, which stays
    void Quitter();

    void Ajouter();
    void Modifier();
    void Annuler();
    void Valider(const QStringList& fusions = {});   // as for TableLue
    void Supprimer();
    QString Nom_Courant() const { return table.Nom_De(rang); }   // both as for TableLue, of a stored record
    QString Suites() const { return table.Suites(rang); }
    void Vider();   // every record of the table; the timetable stays

private:
    QString Repere(int numero) const;
    int Seule(const QString& nom) const;                // the record that alone has this name; -1 when there is none or several
    QString Departement_De(const QString& nom) const;   // of the class or category that the record follows; "" for an unknown one
    void Ecrire(const QStringList& fusions = {});
    void Oublier();

    Base& base;
    const Reglages& reglages;
    const FormeFiche& forme;
    TableLue table;
    QString departement;
    Etat etat = Parcours;
    bool ouverte_en_tapant = false;   // and not by "Modifier"
    int rang = -1;
    int quittee = -1;            // record to which "Annuler" returns from a new one
    TableLue::Saisie proposee;   // what a new record begins with
    TableLue::Saisie saisie;     // what was typed over that, or over what is stored
};
