#pragma once

#include "common/run/Contexte.h"

// What the two windows let their user choose from.
namespace Notes
{
struct Periode
{
    int numero = 0;     // the semester's own, which its sessions and marks carry: its place in the list changes when one is deleted
    QString nom = {};   // as it is shown
};

// A subject of the timetable, and who teaches it.
struct Cours
{
    QString matiere = {}, enseignant = {};
    bool operator==(const Cours&) const = default;
};

struct Etudiant
{
    int code = 0;
    QString nom = {};   // name and first name
    bool operator==(const Etudiant&) const = default;
};

std::vector<Periode> Lire_Periodes(const Contexte& contexte);             // Ramadan and the parts of a cut semester have its marks
QStringList Lire_Classes(const Base& base, const QString& departement);   // "": those that no department has
// Those of week A, then the others of week B, of all groups and parts of a semester; a subject comes once for each of its teachers.
std::vector<Cours> Lire_Matieres(const Base& base, const QString& classe, const Periode& periode);
std::vector<Etudiant> Lire_Etudiants(const Base& base, const QString& classe);   // by name
// What a class is called now. Numbers outlive names: one that was renamed is where its students are.
QString Nom_Actuel(const Base& base, const QString& classe, const std::vector<Etudiant>& etudiants);

// The lines of Appreciations.txt, as they are stored. Throws Erreur when it cannot be read.
QStringList Lire_Appreciations();
// The shipped phrases are stored in French and shown in the language of the interface; a school's own stay as they are.
QString Texte_Appreciation(const QString& phrase);

QString Annee_Scolaire(const Contexte& contexte);   // "2026/2027"
}
