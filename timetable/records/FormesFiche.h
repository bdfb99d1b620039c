#pragma once

#include "common/run/Cles.h"
#include "common/run/Dossiers.h"
#include "platform/Base.h"

// A column whose value is picked from a list instead of typed.
struct Choix
{
    enum Genre { Libre, Rang, Coche };   // a list that also takes typed values, a closed one that stores the entry's place, a check box

    QString colonne;
    QString controle;         // name of the control: "Combo3"
    QStringList fixes = {};   // entries that come before the records that the column names
    int depart = -1;          // entry that a new record starts with, -1 for none
    Genre genre = Libre;
    const Cles::Texte* reglage = nullptr;   // setting that holds the very first entry
    QString unite = {};                     // shown beside the value: "%"
    bool en_mots = false;                   // what the entries mean is read in place of what is stored
};

// An entry of such a list.
struct Entree
{
    QString valeur, texte;   // what is stored, and what is read: "12 = Label"
    QString sens = {};       // what a code means
};

// What the one-record editor must know of a table. All its forms are made from these values.
struct FormeFiche
{
    QString legende;   // "Enseignants": how the windows name the table
    QString table;
    QString tri = {};             // column that orders the records, "" for stored order
    QString tri_grille = {};      // the same for the grid, where it differs
    QString cle = {};             // column that names a record
    QStringList verrous = {};     // columns that can only be changed after "Edit"
    bool recherche = true;        // has a list of names to search in
    bool vidable = true;          // can be emptied at once
    QString suit = {};            // column that names a class or a category: the record takes its department
    bool suit_toujours = false;   // no other one can be typed then
    QString identite = {};        // column that names the photo, "" when there are none
    QString Dossiers::*photos = nullptr;
    std::vector<Choix> choix = {};
    std::map<QString, QString> depart = {};   // what a new record starts with in typed columns

    const Choix* Choix_De(const QString& colonne) const;   // null when the column is typed
};

namespace FormesFiche
{
const std::vector<FormeFiche>& Toutes();
const FormeFiche* Chercher(const QString& mot);   // by caption ("Enseignants") or by table: null for another word

std::vector<Entree> Lister(const QString& table, const Choix& choix, const Base& base, const Reglages& reglages);
}
