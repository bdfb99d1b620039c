#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// What fills the lists of the chooser and tells its periods; students and their absences. Names come in the order in which they are shown.
namespace Rapports
{
QStringList Remplir_Classes(const Contexte& contexte, const std::optional<QString>& departement);
QStringList Remplir_Categories(const Contexte& contexte, const std::optional<QString>& departement);
QStringList Codes_Departements(const Contexte& contexte);
QString Nom_Departement(const Contexte& contexte, const QString& code);   // in Arabic its name, where it has one
QStringList Noms_Matieres(const Contexte& contexte);                      // each name once

struct Destinataire
{
    QString Nom, Email;
};
// Of one status, or of all for "".
std::vector<Destinataire> Remplir_Enseignants(const Contexte& contexte, const QString& statut, const std::optional<QString>& departement);

struct Etudiant
{
    int Ident = 0;
    QString Nom = {}, Prenom = {}, CIN_Passeport = {};
    bool Est_Professionnel = false;
    QStringList homonymes = {};   // the cards of classmates who have both his names: an absence that bears one is not his

    QString Nom_Entier() const;   // no classmate has the same
};
std::vector<Etudiant> Remplir_Etudiants(const Contexte& contexte, const QString& classe);
Rangees Liste_Etudiants(const Contexte& contexte, const QString& classe);   // their rows of `Etudiant`

// `Etud_Abs`, by day, hour and name; for "" of all classes, one after the other.
Rangees Absences_Etudiants(
    const Contexte& contexte, const std::optional<QString>& departement, const QString& classe, const Periode& periode);
Rangees Absences_Etudiant(const Contexte& contexte, const QString& classe, const Etudiant& etudiant, const Periode& periode);

// From the Monday of its first week, without the days that another period holds; those between two periods stay, or no report would have
// them. A first day that is a Sunday counts with the week after it. Nothing for an unknown number.
std::optional<Periode> Dates_Tranche(const Contexte& contexte, int numero);

// The kinds of period, in the order of their list.
enum class SortePeriode { Semaine, Mois, Semestre, Annee, Tout_Temps, Ce_Jour };
// The tail of a subtitle: " - Période Semaine : 05/10/2026 - 11/10/2026". `tranche` is the label of the chosen semester.
QString Titre_Periode(const Contexte& contexte, SortePeriode sorte, const Periode& periode, const QString& tranche);
}
