#pragma once

#include "common/school/PlansEtudes.h"
#include "tools/distribution/Enseignants.h"

namespace Distribution
{
// The specialities of all teachers: the principal one of each record, and ten others. Marks wait for Enregistrer_Specialites.
class Competences
{
public:
    enum Marque { Aucune, Autre, Principale };

    struct Rangee
    {
        Enseignant enseignant;   // with the principal speciality as it is stored
        QString principale = {};
        std::optional<Specialites> lues = {};
        Marques autres = {}, autres_lues = {};

        bool En_Attente() const { return principale != enseignant.specialite || autres != autres_lues; }
    };

    explicit Competences(Base& base) : base(base) {}

    const Colonnes& Matieres() const { return matieres; }
    const std::vector<Rangee>& Rangees() const { return rangees; }
    std::vector<Enseignant> Enseignants() const { return Enseignants_De(rangees); }
    std::vector<Marque> Marques_De(size_t rang) const;   // one for each column
    bool Principales_Seules() const { return principales_seules; }
    bool En_Attente() const { return std::ranges::any_of(rangees, &Rangee::En_Attente); }

    // Drops the marks that wait. With `seules`, the other specialities are neither shown nor changed.
    void Charger_Specialites(bool seules);

    void Basculer(size_t rang, int colonne);   // an Erreur tells why not
    void Effacer_Ligne(size_t rang);
    void Effacer_Grille();
    void Enregistrer_Specialites();   // the changed rows, all or none

    void Coller_Noms(const std::vector<Renommage>& renommages);

private:
    Specialites Voulues(const Rangee& rangee) const;
    void Verifier_Principales();

    Base& base;
    bool principales_seules = false;
    bool videe = false;   // as a whole: what is marked anew takes the place of all that was stored
    Colonnes matieres;
    std::vector<Rangee> rangees;
};
}
