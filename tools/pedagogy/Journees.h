#pragma once

#include "common/school/Disponibilites.h"

#include <set>

namespace Pedagogie
{
struct Enseignant
{
    QString nom;
    int groupe = 0;   // 1 keeps the first day of the subject, 2 the second; 0: not told
};

// A subject with its pedagogical days, and the teachers whose speciality it is.
struct Matiere
{
    static constexpr size_t jours_au_plus = 2;

    QString nom;
    std::set<int> jours = {};   // 1 Monday to 6 Saturday
    std::vector<Enseignant> enseignants = {};
    Masques lus = {};       // as they were stored
    bool touchee = false;   // by the user, since then

    bool En_Attente() const;
    bool Basculer(int jour);         // false when it has its two days already
    int Groupe_Du(int jour) const;   // 0 when the day is not marked
    int Nombre_Groupe(int groupe) const;
};

// The subjects as the grid shows them. Days wait for Enregistrer; groups are stored at once.
class Journees
{
public:
    explicit Journees(Base& base);

    std::vector<Matiere> matieres;

    bool En_Attente() const { return std::ranges::any_of(matieres, &Matiere::En_Attente); }
    void Effacer_Jours();
    // Stores the subjects that the user has changed, all or none. Gives those that another station has changed meanwhile: then
    // nothing is stored, and the next call replaces what that station wrote.
    QStringList Enregistrer(int tranche);

    void Relire_Enseignants();
    // The teachers of the subject who are named take this group, the others the other one.
    void Enregistrer_Groupes(const Matiere& matiere, int groupe, const QStringList& noms);

private:
    Base& base;
    bool videes = false;   // all days at once: those that are marked anew take the place of all that were stored
};
}
