#pragma once

#include "common/sessions/Seine.h"

#include <QDate>
#include <QRgb>

#include <map>
#include <memory>

class Semestre;
struct Vue;

// Everything that a cell of the grid shows: a session and its marks.
struct Cellule
{
    Seine seine;

    // Shown lines. In the teacher view the class stands in `Enseignant`, in the room view in `Salle`.
    QString Matiere, Enseignant, Salle;
    QStringList Classes_Jointes;   // of a joined cell, by block: the classes that are there. Empty otherwise

    int XType = 0;                                      // session type, 0 for none
    QRgb Zcouleur = 0, ZZcouleur = 0, ZZZcouleur = 0;   // colours of the subjects

    int Debut = 0;    // minutes since midnight
    int Duree = 90;   // minutes

    bool RattrapageL = false;   // a make-up session
    bool Controlc = false;      // … that is a supervised test
    bool Reserve = false;
    bool Groupe = false;            // several sessions joined for display: never stored
    bool Alternee = false;          // of a subject: names classes that have it in week A or B alone
    bool Dido = false;              // proposed from the study plan
    bool Presence = false;          // recorded: the teacher was there
    bool Absence_Globale = false;   // recorded: the session did not take place
    int Blocs_Absents = 0;          // recorded: the blocks whose teachers were absent, a bit each
    bool Visible = true;

    static Cellule Libre(const Creneau& horaire);   // a place without a session

    bool Vide() const { return Matiere.isEmpty(); }
    Creneau Horaire() const { return {Debut, Duree}; }
    bool Couvre(const Creneau& horaire) const { return !Vide() && Horaire().Chevauche(horaire); }   // with its session
    bool operator==(const Cellule&) const = default;
};

// The mark that lies over a cell. The last on paper alone: the screen has it at the hour, from `Absence_Globale`.
enum class Icone { Aucune, Refus, Souhait, Journee_Ped, Conflit, Absence, Non_Tenue };

// What "Valider" will store for one place of one class: a session, or none. Rows are found by this key, never by number.
struct Ecriture
{
    enum Table { Emplois, Ratrap, Propositions };

    struct Cle
    {
        Table table = Emplois;
        QString classe;
        int tranche = 0;
        Position position;
        QDate date;                // make-up sessions only
        QString enseignant = {};   // stored proposals only: several teachers may propose one place to a class

        static Cle De(const Vue& vue, const QString& classe, const Position& position);   // in the weekly table that a view shows
        bool operator<(const Cle& autre) const;                                           // classes as the database compares them
    };

    // The stored row that a pending session comes from.
    struct Origine
    {
        Position position;
        Seine seine;
    };

    std::optional<Seine> seine;
    bool Controlc = false;
    std::optional<Seine> avant = {};                 // what the user takes to be stored there
    std::shared_ptr<const Semestre> verifiee = {};   // the stored sessions that it was checked against; none: the shown ones
    std::optional<Origine> origine = {};             // of a class that is taken along: where it goes back to when it is parted
    bool proposee = false;                           // by the study plan, and nobody has touched it
    QStringList rejointes = {};                      // classes that have it there already: stored, it is common with them
};

// The shown week as a value: views fill it, edits change it, screen and paper draw it.
struct Semaine
{
    static constexpr int jours = 6, rangees = 10;

    std::array<std::array<Cellule, rangees>, jours> cellules;   // the spare ones past the rows of a day included
    std::array<std::array<Icone, rangees>, jours> icones{};
    std::array<std::array<Icone, rangees>, jours> icones_lues{};   // … as they were when the week was read
    Cellule SeanceTmp;                                             // the session that floats over the grid
    std::array<int, jours> Nb_Seances{};                           // rows in use of each day
    std::array<QDate, jours> dates;                                // of the shown week; invalid outside the attendance mode
    std::array<QString, jours> feries;                             // name of a holiday, "" for a working day

    std::map<Ecriture::Cle, Seine> lues;          // the stored rows that the cells were filled from
    std::map<Ecriture::Cle, Ecriture> a_ecrire;   // pending writes

    int Premier = 1;   // day of the first column, 1 Monday to 7 Sunday
    bool Lue = true;   // false when its sessions could not be read: nothing of it is stored

    int Colonne(int jour) const { return (jour - Premier + 7) % 7; }   // 0 to 5; 6 is the day that the grid does not show
    int Jour(int colonne) const { return (Premier - 1 + colonne) % 7 + 1; }
    bool Contient(const Position& p) const { return p.Valide() && Colonne(p.jour) < jours; }
    QDate Date(const Position& p) const { return Contient(p) ? dates[size_t(Colonne(p.jour))] : QDate(); }
    // Those that the days have: column by column, row by row. `toutes`: the spare ones too.
    std::vector<Position> Places(bool toutes = false) const;

    // An Erreur for a place outside the grid.
    Cellule& operator[](const Position& p);
    const Cellule& operator[](const Position& p) const;
    Icone& Marque(const Position& p);
    Icone Marque(const Position& p) const;
    std::optional<Seine> Ligne_Lue(const Ecriture::Cle& cle) const;
    int Nb_Lignes() const;   // of the longest day

    void Perdre();   // its sessions could not be read
    // Sessions are shown; empty places only when `vides` says so and no session of their day runs over them.
    void Montrer_Cellules(bool vides);
};
