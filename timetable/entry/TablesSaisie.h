#pragma once

#include "common/school/PlansEtudes.h"

#include <QHash>
#include <QSet>

struct Effectif
{
    int etudiants = 0;
    int capacite = 0;   // as the classes' records tell it

    bool Depasse(int places) const { return places > 0 && (places < capacite || places < etudiants); }
};

// The reference tables that the entry dialog chooses from, read once, names in the order of the alphabet.
struct TablesSaisie
{
    struct Matiere
    {
        QString nom, departement, categorie, periode, panier;
        std::optional<int> type;   // usual kind of session
        QString libelle, libelle_ar;
    };
    struct Enseignant
    {
        QString nom, departement, grade, nature;
    };
    struct Salle
    {
        QString nom, departement, nature;
        int places = 0;
        std::optional<int> zone;
    };
    struct Classe
    {
        QString nom, categorie;
        int capacite = 0, etudiants = 0;
    };

    explicit TablesSaisie(const Base& base);

    const Matiere* Trouver_Matiere(const QString& nom) const;
    const Salle* Trouver_Salle(const QString& nom) const;
    const Classe* Trouver_Classe(const QString& nom) const;
    Effectif Compter(const QStringList& classes) const;
    // For all of them together. The students of a class that are recorded decide, its capacity only without any.
    bool Trop_Petite(const QString& salle, const QStringList& classes) const;
    // Rooms that are given without the user's choice: of this zone unless that is 0, and of a known kind unless no record tells any.
    std::vector<const Salle*> Salles_A_Donner(int zone) const;
    // Those that the period's study plans name: their lines wait for them.
    QSet<const Salle*> Salles_Du_Plan(int periode) const;
    // Whether a common line of the period's study plans leaves its room open.
    bool Attend_Un_Amphi(int periode) const;
    // Those that hold all classes of a category together, if it has several; the smallest first, as larger categories need the others, but
    // by the alphabet where no class tells its size. None that the period's study plans name.
    QStringList Amphis(const QString& categorie, int periode, int zone) const;

    std::vector<Matiere> matieres;
    std::vector<Enseignant> enseignants;
    std::vector<Salle> salles;
    std::vector<Classe> classes;
    std::vector<LigneEtude> plan;

private:
    // Places by folded name; the first row of a name counts.
    QHash<QString, int> places_matieres, places_salles, places_classes;
};
