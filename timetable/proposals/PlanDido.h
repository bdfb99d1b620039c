#pragma once

#include "common/school/PlansEtudes.h"
#include "common/sessions/Seine.h"

// A line of a study plan, for one class.
struct LigneDido
{
    int Ordre = 0;   // from 1; the copies of a line share it
    QString classe;
    LigneEtude etude;        // its first teacher is the one to whom the subject is assigned
    int reste = 0;           // sessions still to place
    bool affectee = false;   // the subject is assigned to that teacher for the class: no other one gives it

    int Duree() const;   // minutes; 0 when the line tells no length that a day could hold
    // One of its sessions, without a start. Of a split session only the first part is filled.
    Seine Seance(const QString& enseignant) const;
    // Whether this stored session of another class is the line's, to be attended together.
    bool Se_Partage(const Seine& seine) const;
};

// The study plan of the shown class or teacher, with what is still to place of each line.
class PlanDido
{
public:
    struct Cadre
    {
        int periode = 1;
        bool scolaire = false;   // a school's plan has one line for each session
        int types = 10;          // a line of a type past these has none
    };

    static PlanDido Charger_Dido_Classe(const PlansEtudes& plans, const Cadre& cadre, const QString& classe, const QString& categorie);
    // For the classes of the teacher's first assignment.
    static PlanDido Charger_Dido_Enseignant(const PlansEtudes& plans, const Cadre& cadre, const QString& enseignant,
        const std::function<QString(const QString&)>& categorie_de);

    const std::vector<LigneDido>& Lignes() const { return lignes; }
    int Compter_Dido() const;   // sessions still to place
    int Total() const { return Total_Dido; }
    int Quota_Journalier() const { return Compter_Dido() / 6 + 3; }
    QString Texte_Compte() const;   // "12/40": placed, planned

    // Count a stored session off: in a class's plan by type and subject, in a teacher's by class and subject.
    void Decompter_Dido(int type, const QString& matiere);
    void Decompter_Dido_Seance(const QString& classe, int type, const QString& matiere);

    // The next line to try on a day, from a rank on (−1 at first): one that prefers this day, else one that prefers none.
    std::optional<int> Prendre_Ligne_Dido(const QString& jour, int depuis) const;
    void Placer(int rang) { --lignes.at(size_t(rang)).reste; }

private:
    void Ajouter(std::vector<LigneEtude> etudes, const Cadre& cadre, const QString& classe);
    void Scinder();
    bool Decompter(const std::function<bool(const LigneDido&)>& convient);

    std::vector<LigneDido> lignes;
    int Total_Dido = 0;
};
