#pragma once

#include "platform/Base.h"

// The tables that the suite ships, as data/tables.txt tells them.
namespace Schema
{
struct Colonne_Modele
{
    QString nom, type;   // type as declared: "TEXT(20)", "COUNTER"
    bool obligatoire = false, unique = false;
    QString defaut;   // "" when there is none
};

struct Table
{
    QString nom;
    bool de_langue = false;        // belongs to the language file
    bool de_mise_a_jour = false;   // an older timetable file may lack it
    bool de_programme = false;     // made by the program that needs it, not by the shipped file
    std::vector<Colonne_Modele> colonnes;
    QString lignes;      // what follows INSERT INTO; "" when the table starts empty
    QStringList index;   // "Tranche, Classe"
};

const std::vector<Table>& Tables();
const Table& Trouver(const QString& nom);   // throws Erreur for an unknown name

// What stands between the parentheses of CREATE TABLE.
QString Definition(const Table& table);

// Makes the table, under another name when one is given. Its indexes come with Creer_Index.
void Creer_Table(Base& base, const Table& table, const QString& nom = {});
void Creer_Index(Base& base, const Table& table);
void Remplir(Base& base, const Table& table, const QString& verbe = QStringLiteral("INSERT"));

// A new timetable file, or a new language file without its texts.
void Creer_Emplois(const QString& chemin);
void Creer_Langue(const QString& chemin);
}
