#pragma once

#include "common/school/PlansEtudes.h"

namespace Etudes
{
// What one teacher can teach, in ten slots, and the classes that he has for one of these subjects.
//
// The first slot shows the subject of his first assignment, or else the speciality of his record. Neither need be among the stored
// ten: such a subject is *borrowed*, stands in a slot whose column is empty, and is stored only when the user picks it.
class Service
{
public:
    using Matieres = decltype(Specialites::Matieres);
    using Classes = decltype(Affectation::Classes);

    Service(Base& base, const QString& enseignant);

    Matieres matieres;   // as the window shows them; the user's to change
    Classes classes;     // of Matiere()

    const QString& Matiere() const { return matiere; }
    bool Empruntee(size_t place) const { return !matieres[place].isEmpty() && matieres[place] == empruntees[place]; }
    void Appliquer_Specialite(size_t place, const QString& choisie);

    void Charger_Affectations(const QString& de_la_matiere);       // drops classes that were not stored
    QStringList Remplir_Classes_Non_Affectees() const;             // those that no teacher has for Matiere()
    QStringList Autres_Enseignants(const QString& classe) const;   // who has it for Matiere(), too

    // Stores what has changed. The classes go under the subject that they were read for, whatever its slot holds now.
    void Enregistrer();
    std::vector<Affectation> Affectations_Stockees() const;   // of all his subjects
    void Effacer_Affectations();

private:
    QStringList Emprunter_Autres();   // his subjects of other tables, each shown in a free slot
    void Mettre_En_Tete(const QString& premiere);
    std::optional<Specialites> Enregistrer_Specialites(const Matieres& propres);
    std::optional<Affectation> Enregistrer_Affectations();

    Base& base;
    QString nom, matiere;
    std::array<size_t, std::tuple_size_v<Matieres>> colonnes;   // where each slot is stored
    Matieres empruntees, matieres_lues;
    Classes classes_lues;
    std::optional<Specialites> specialites;   // the stored rows
    std::optional<Affectation> affectation;
};
}
