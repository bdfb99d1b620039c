#pragma once

#include "platform/Classeur.h"
#include "timetable/loads/Releve.h"

// One press of "Charges": the files of one teacher after another, under the same choices.
class TirageCharges
{
public:
    struct Choix
    {
        int tranche = 1;   // the shown one, whose folders take the files
        bool rattrapages = false;
        bool toute_annee = true;
        std::optional<Intervalle> bilan = {};   // statement and fee memo over these dates, in place of the load documents
        bool details = false;
        bool pdf = false;   // beside each workbook; one that is there already is written again in any case
        bool dates_visibles = true;
    };

    TirageCharges(Contexte& contexte, Charges& charges, const Choix& choix);

    // A file that fails does not keep the others from being written; the Erreur then tells what failed.
    void Tirer(const QString& enseignant);

    QString Dossier() const;
    // Other workbooks in its folder: some may be memos of who was renamed or deleted since, whom nobody should pay twice.
    QStringList Autres_Fichiers() const;

    QStringList lignes;          // of the last teacher: his load or his statement
    QStringList anomalies;       // teachers whose grade cannot be used, or whose statement pays one hour twice
    QStringList sans_classeur;   // teachers whose record lacks what the workbook of loads tells
    QStringList sans_taux;       // teachers whose memo pays 0 for the hours of their statement
    QStringList sans_presence;   // teachers whose sessions are not paid because no presence is marked
    QStringList sans_rien;       // teachers with neither, as most of the permanent staff
    QDate a_venir;               // the last session that is paid before it is given; none when all were

private:
    using Travaux = std::vector<std::function<void()>>;
    Travaux Documents(const ChargesEnseignant& enseignant);
    Travaux Exporter_Details_Charge(const DossierCharge& dossier);
    void Enregistrer(const Classeur& classeur, const QString& dossier, const QString& fichier, const QString& enseignant) const;
    QString Dossier_Des_Dates(const QString& nom) const;
    int Periode() const { return choix.toute_annee ? Charge::Annee : choix.tranche; }

    Contexte& contexte;
    Charges& charges;
    Choix choix;
    Dossiers dossiers;
    QStringList tous;   // every teacher: no two of them may share a file
    std::optional<Releves> releves;
    bool examen_dit = false;   // once: the dates of a semester are those of all its teachers
    std::shared_ptr<void> bureautique;
};
