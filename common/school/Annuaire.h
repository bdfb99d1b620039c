#pragma once

#include "platform/Base.h"

#include <array>
#include <map>

// Hours of lecture, tutorial and practical: "1.5/1/0.75".
struct Repartition
{
    double C = 0, TD = 0, TP = 0;

    static Repartition Lire(const QString& texte);   // what the text does not tell is 0
    // The same for loads and fees, where 0.66 and 0.33 stand for two thirds and one third.
    static Repartition Lire_Avec_Tiers(const QString& texte);

    double Somme() const { return C + TD + TP; }
    bool operator==(const Repartition&) const = default;
};

// Titles as they are stored, by the words for them. Older files have "Melle".
inline const std::vector<std::pair<QString, QString>> mots_civilite{{"Mr", "Mr"}, {"M.", "Mr"}, {"M", "Mr"}, {"Monsieur", "Mr"},
    {"Mme", "Mme"}, {"Mlle", "Mlle"}, {"Melle", "Melle"}, {"Madame", "Mme"}, {"Mademoiselle", "Mlle"}, {"Mrs", "Mme"}, {"Miss", "Mlle"},
    {"Ms", "Ms"}, {"Ms.", "Ms"}, {"السيد", "Mr"}, {"السيدة", "Mme"}, {"الآنسة", "Mlle"}};

// "Zidi Mona" of "Mme Zidi Mona" and of "Pr Zidi Mona", whose title doesn't tell her civility.
QString Sans_Titre(const QString& nom);

inline const QStringList statuts_enseignant{"CONtractuel", "VACataire", "PERmanent"};
// Lists in other languages were once stored as they came.
inline const std::vector<std::pair<QString, QString>> mots_statut{{"قار", "PERmanent"}, {"متعاقد", "CONtractuel"}, {"عرضي", "VACataire"},
    {"on contract", "CONtractuel"}, {"part-time", "VACataire"}, {"part time", "VACataire"}, {"full-time", "PERmanent"},
    {"full time", "PERmanent"}};
// One of these, however it was typed; any other text stays.
QString Statut_Enseignant(const QString& texte);

// "Ben Ali M." and "Ben Ali Mo." are both of the family Ben Ali.
QString Sans_Initiale(const QString& nom);
// "Ben Ali S." may also be called Ben Ali Sami, or Sami Ben Ali.
QStringList Noms_Entiers(const QString& nom, const QString& prenom);

// What loads, documents and headings need of a teacher's record.
struct FicheEnseignant
{
    QString Situa;    // title as stored: "Mr"
    QString Grade;    // code
    QString Nature;   // "PERmanent", "CONtractuel", "VACataire"
    QString Departement, Specialite, Prenom, Etablissement_Attache, Nom_Ar, Prenom_Ar, Email;
    int Groupe_Ped = 1;
    int Zone = 1;   // 1 to 3
};

// What a new grade begins with, by column: without these nothing is counted for its teachers.
inline const std::map<QString, QString> depart_grade{{"Conversion", "1/1/1"}, {"Vers", "1"}, {"Type1", "1/0/0"}, {"Type2", "0/1/0"},
    {"Type3", "0/0/1"}, {"Type4", "0/1/0"}, {"Type5", "0/1/0"}, {"Type6", "0/1/0"}, {"Type7", "0/1/0"}, {"Type8", "0/1/0"},
    {"Type9", "0/1/0"}, {"Type10", "0/1/0"}};

// What a grade owes and is paid.
struct FicheGrade
{
    QString Titre_Long;
    QString Vers;   // kind of teaching that the due load is counted in: "1" lecture, "2" tutorial, "3" practical, "0" none
    double Charge_Due = 0;
    QString Conversion;                               // factors, as stored
    std::array<QString, 11> Types;                    // hours that a session of type 1 to 10 stands for, as stored
    double Taux_HC = 0, Taux_HTD = 0, Taux_HTP = 0;   // fee per overtime hour

    QString Texte_Charge_Due(double due) const;   // "18 / 0 / 0"
};

// A query of names and numbers, by folded name.
QHash<QString, int> Nombres_Par_Nom(const Base& base, const QString& sql);

// Teachers and grades by name, read again only when somebody has changed them.
class Annuaire
{
public:
    explicit Annuaire(const Base& base) : base(base) {}

    std::optional<FicheEnseignant> Enseignant(const QString& nom) const;
    void Exiger_Enseignant(const QString& nom) const;   // an Erreur when he has no record: what is stored for him would be lost
    std::optional<FicheGrade> Grade(const QString& titre) const;
    QString Obtenir_Titre_Grade(const QString& titre) const;   // long title, "" for an unknown code
    // The word for the due load's kind of teaching. An Erreur for a teacher without a grade.
    QString Nom_Vers(const std::optional<FicheGrade>& grade) const;

private:
    const Base& base;
    mutable Fraiche<QHash<QString, FicheEnseignant>> enseignants;
    mutable Fraiche<QHash<QString, FicheGrade>> grades;
};
