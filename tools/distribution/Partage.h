#pragma once

#include "common/school/PlansEtudes.h"
#include "tools/distribution/Enseignants.h"

namespace Distribution
{
// The modules that two subjects fall into in the study plans, the subject itself among them; none where no plan has such a module.
std::vector<Intitule> Charger_Details(const Base& base, const QString& matiere);

// How the classes of one subject are shared out among the teachers who can give it. Marks wait for Enregistrer.
class Partage
{
public:
    struct Choix
    {
        QString matiere = {};   // "": the teachers without a speciality
        QString module = {};    // whose classes are shown: the subject, or one of its details
        bool toutes_les_classes = false;
    };

    struct Rangee
    {
        Enseignant enseignant;
        double Charge_Due = 0;   // weekly hours of his grade
        std::optional<Affectation> lue = {};
        Marques marques = {}, marques_lues = {};

        bool En_Attente() const { return marques != marques_lues; }
    };

    explicit Partage(Base& base);

    const Choix& Choisi() const { return choix; }
    const Colonnes& Classes() const { return classes; }
    const std::vector<Rangee>& Rangees() const { return rangees; }
    std::vector<Enseignant> Enseignants() const { return Enseignants_De(rangees); }
    bool En_Attente() const { return std::ranges::any_of(rangees, &Rangee::En_Attente); }
    double Charge_Affectee(size_t rang) const;   // weekly hours of the marked classes

    void Charger(const Choix& voulu);   // drops the marks that wait
    void Relire_Enseignants();          // keeps them, also for a teacher who has another name or speciality now

    // Who has a class besides: nobody loses it. His speciality may be another, and he has no row.
    QStringList Autres_Enseignants(size_t rang, int colonne) const;
    void Basculer(size_t rang, int colonne);   // an Erreur when the teacher's row has no room
    void Effacer_Grille();
    void Enregistrer();   // the changed rows, all or none

    // Renames, then gives the subject to the teachers of the other lines, in one transaction.
    void Coller_Specialistes(const std::vector<Renommage>& renommages, const QStringList& autres);

private:
    Colonnes Charger_Classes(const Choix& voulu) const;
    std::vector<Rangee> Charger_Enseignants(const QString& matiere, const Colonnes& colonnes, const std::vector<Rangee>& en_attente) const;
    Affectation Voulue(const Rangee& rangee) const;

    Base& base;
    bool videe = false;   // as a whole: what is marked anew takes the place of all that was stored
    Choix choix;
    Colonnes classes;
    std::vector<double> heures;   // a week, of the subject in each class
    std::vector<Rangee> rangees;
};
}
