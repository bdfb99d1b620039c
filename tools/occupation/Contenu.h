#pragma once

#include "common/school/Libelles.h"
#include "common/sessions/SeancesDonnees.h"
#include "common/sessions/TypesSeance.h"

#include <functional>

namespace Zedara
{
// Which sessions are shown, and what their boxes tell.
struct Details
{
    bool classe = true, enseignant = true, matiere = true;
    bool responsable = false;                    // of an exam
    bool type = false;                           // of a weekly session
    int semaine = 0;                             // 1 week A, 2 week B, 0 both
    std::optional<QString> selon_matiere = {};   // only the sessions of this subject

    int Nombre_Details() const { return classe + enseignant + matiere; }
    bool Enseignant_Seul() const { return enseignant && Nombre_Details() == 1; }
};

// One class in a room: its stored session, and the parts of it that are held there.
struct Occupant
{
    QString classe;
    Position position;
    Creneau horaire;
    Seine seine;
    std::vector<int> blocs = {};
    bool examen = false;
    Seine absence = {};               // of its teachers, as recorded for the shown date: any parts of the session
    bool absence_etudiants = false;   // of the class

    const QString& Matiere_Case() const { return seine.Matiere(blocs.front()); }
    const QString& Enseignant_Case() const { return seine.Enseignant(blocs.front()); }
    bool Enseignant_Absent() const;   // from these parts
    QStringList Absents() const;      // who; nobody when a part without a teacher was not held
    bool En_Semaine_B() const;
    int Type_Case() const { return Type_Du_Bloc(seine, blocs.front()); }
};

// One box of the grid: what is held in a room at one time. The first class gives its hours.
struct Case
{
    QString salle;
    std::vector<Occupant> occupants;
    bool rattrapage = false;
    QString Texte_Case = {}, Detail_Case = {};
    int Etudiants_Case = 0, Effectif_Case = 0;   // students that are recorded, and that the classes are planned for
    std::optional<int> places = {};              // of the room; of all its rooms for an exam

    const Creneau& Horaire() const { return occupants.front().horaire; }
    int Rang_Seance() const { return occupants.front().position.rangee - 1; }
    int Sessions_Case() const { return int(occupants.size()); }
    bool Depasse() const { return places && *places < std::max(Etudiants_Case, Effectif_Case); }
    bool Alerte() const { return Sessions_Case() != 1 || Depasse(); }
    // Those whose absence of this kind is recorded: Absentes(&Occupant::absence_etudiants).
    QStringList Absentes(const std::function<bool(const Occupant&)>& absence) const;
    bool Est_Notee(const std::function<bool(const Occupant&)>& absence) const { return std::ranges::any_of(occupants, absence); }
    Case De_La_Semaine(int semaine) const;   // what is there in weeks A (1) or B (2), which may be nobody
};

// The parts of a weekly or make-up session that are held in a room and asked for.
std::vector<int> Blocs_En_Salle(const Seine& seine, const QString& salle, const Details& details);

// Words a box.
struct Redaction
{
    const Details& details;
    const Noms& noms;
    const Libelles& libelles;
    const TypesSeance& types;
    QString Separateur_Lignes;

    QString Contenu_Case(const std::vector<Occupant>& occupants) const;
    QString Detail(const std::vector<Occupant>& occupants) const;   // a line for each class

private:
    QString Contenu(const Occupant& occupant, const QString& classes) const;
};

QString Nettoyer_Texte(QString texte);      // without the brackets around the subject
int Nombre_Parties(const QString& texte);   // teachers that a text names, 1 to 3
}
