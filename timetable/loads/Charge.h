#pragma once

#include "common/school/CalculCharges.h"
#include "common/sessions/Seine.h"
#include "timetable/loads/HeuresSup.h"
#include "timetable/loads/Pedagogie.h"

#include <cmath>
#include <map>

// The one calculation of loads and fees, from values to a result. The window, the table `Charges`, the lists, the documents and
// the printed timetable all show what it gives.

struct OptionsCharge : CalculCharges
{
    int unite = 60;   // minutes that count for one
};

// All that is known of a teacher.
struct DossierCharge
{
    struct Seance
    {
        int tranche;
        Position position;
        Seine seine;
    };

    QString nom;
    bool connu = false;   // he has a record
    FicheEnseignant fiche;
    FicheGrade grade;   // empty when he has none
    TypesSeance types;
    Bareme bareme;
    double coefficient_zone = 1;
    std::map<int, double> semestres{{1, 1}};   // of which the year is the mean: Calendrier::Semestres
    std::vector<Calendrier::Tranche> vides;    // those of them in which nobody has a session yet
    std::vector<Seance> seances;               // by period and position; a common session once for each class
    Supplements supplements;
    std::optional<Repartition> complementaire;   // what he teaches in another timetable file

    bool A_Semestre(int numero) const { return semestres.contains(numero); }
    double Part(int numero) const { return A_Semestre(numero) ? semestres.at(numero) : 1; }   // of a whole semester
    int Nombre_Semestres() const;
    bool Vacataire() const { return fiche.Nature == "VACataire"; }
    bool Sans_Grade() const { return grade.Vers.isEmpty(); }   // or with an incomplete one
};

// What one group of one session adds to a load.
struct SeanceComptee
{
    int tranche;
    Position position;
    QStringList classes;   // more than one have a common session
    bool commune;
    QString matiere;
    int type;
    double heures;
};

// A teacher's load in a semester, or over the year.
struct Charge
{
    static constexpr int Annee = 0;   // as a semester's number

    int tranche = Annee;
    OptionsCharge options;   // by which it was computed
    std::vector<SeanceComptee> seances;
    Supplements supplements;    // those that count
    HeuresType Heures_Type{};   // of both, summed over the semesters

    // Weekly hours; those of the year are the mean of its semesters, of which Ramadan is none.
    Repartition pedagogique;   // of the supplements alone
    Repartition normale;       // with the sessions
    Repartition effectuee;     // … and with the complementary load

    HeuresSup sup;
    double Montant = 0;

    double Retenue() const { return std::round(Montant * part_retenue * 1000) / 1000; }   // as in the memo: with the net it makes the fee
    double Net() const { return Montant - Retenue(); }
};

// By semester number, the year under Charge::Annee.
std::map<int, Charge> Calculer_Charges(const DossierCharge& dossier, const OptionsCharge& options, const std::vector<int>& tranches);

// His sessions in a semester, or over the year, that count in no load.
int Seances_Sans_Type(const DossierCharge& dossier, int tranche);

// The name under which another timetable file knows a teacher: his first name in the place of a final initial.
QString Nom_Complet_Enseignant(const QString& nom, const QString& prenom);
