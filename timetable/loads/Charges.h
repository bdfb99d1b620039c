#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/Semestre.h"
#include "timetable/loads/Charge.h"

// A teacher with the loads that were asked for.
struct ChargesEnseignant
{
    DossierCharge dossier;
    std::map<int, Charge> charges;   // by semester number, the year under Charge::Annee

    const Charge& operator[](int tranche) const { return charges.at(tranche); }
};

// The loads of the timetable file: gathers what the calculation needs, and holds the choices of the study office.
class Charges
{
public:
    explicit Charges(Contexte& contexte);

    // Those of the timetable file, the same at every station.
    const OptionsCharge& Options() { return Lire_Annee().options; }
    void Choisir_Option(const QString& colonne, int choix);   // one of `Etablissement`

    // Another timetable file, whose own loads of the year are added to ours; "" for none. An Erreur leaves none chosen.
    void Choisir_Complement(const QString& fichier);

    const std::map<int, double>& Semestres() { return Lire_Annee().semestres; }
    DossierCharge Dossier(const QString& enseignant);
    // Without `tranches`: the first two semesters and the year, as the window and the documents tell them.
    ChargesEnseignant Calculer(const QString& enseignant, const std::vector<int>& tranches = {1, 2, Charge::Annee});

    // What keeps a load from being right, "" for nothing: no grade, or one that is incomplete: each conversion in use must be readable
    // whole.
    QString Anomalie(const DossierCharge& dossier, const Charge& charge) const;
    // What a list or a document of loads says beside him, a line each.
    QStringList Anomalies(const DossierCharge& dossier, const Charge& charge) const;
    // What the loads of all these lack, and how to mend it: to be read before they are printed. "" for nothing.
    QString Manques(const QStringList& enseignants, int tranche);

private:
    // What all teachers share.
    struct Annee
    {
        OptionsCharge options;
        TypesSeance types;
        std::array<double, 3> zones;
        std::map<int, double> semestres;
        std::vector<Calendrier::Tranche> vides;
        std::vector<std::shared_ptr<const Semestre>> periodes;   // Ramadan too, by rising number
        QHash<QString, Supplements> supplements;
        mutable QHash<QString, Bareme> baremes = {};   // by grade, as they are asked for
    };

    const Annee& Lire_Annee();
    std::optional<Repartition> Charge_Complementaire(const QString& nom_complet);

    Contexte& contexte;
    Base autre;
    Fraiche<QHash<QString, Repartition>> complements;
    Fraiche<Annee> annee;
};
