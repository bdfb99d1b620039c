#include "report/lists/Recherches.h"

#include "common/school/Calendrier.h"
#include "report/lists/Lecture.h"
#include "report/main/Vocabulaire.h"

namespace Rapports
{
namespace
{
QStringList Noms_De(const Contexte& contexte, const QString& table, const std::optional<QString>& departement)
{
    return Noms_Distincts(Lecture(contexte, {}).Colonne(table, "Nom", Condition().Egale("Département", departement)));
}

std::optional<Calendrier::Tranche> Tranche_Nommee(const Contexte& contexte, const QString& libelle)
{
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base))
        if (Base::Egaux(tranche.Nom.trimmed(), libelle.trimmed()))
            return tranche;
    return {};
}
}

QStringList Remplir_Classes(const Contexte& contexte, const std::optional<QString>& departement)
{
    return Noms_De(contexte, "Classe", departement);
}

QStringList Remplir_Categories(const Contexte& contexte, const std::optional<QString>& departement)
{
    return Noms_De(contexte, "CatClasse", departement);
}

QStringList Noms_Matieres(const Contexte& contexte)
{
    return Noms_De(contexte, "Matière", {});
}

std::vector<Destinataire> Remplir_Enseignants(const Contexte& contexte, const QString& statut, const std::optional<QString>& departement)
{
    Condition condition = Condition().Egale("Département", departement);
    if (!statut.isEmpty())
        condition.Egale("Nature", statut);
    Rangees fiches = Rangees::Lire(contexte.base, "Enseignant", condition);
    fiches.Trier({"Nom"});
    const int nom = fiches.Colonne("Nom"), adresse = fiches.Colonne("Email");
    std::vector<Destinataire> enseignants;
    for (const QVariantList& fiche : fiches.lignes)
        enseignants.push_back({.Nom = fiche[nom].toString(), .Email = fiche[adresse].toString().trimmed()});
    return enseignants;
}

std::vector<Etudiant> Remplir_Etudiants(const Contexte& contexte, const QString& classe)
{
    Rangees fiches = Rangees::Lire(contexte.base, "Etudiant", Condition().Egale("Classe", classe));
    fiches.Trier({"Nom", "Prénom"});
    std::vector<Etudiant> etudiants;
    for (size_t i = 0; i < fiches.lignes.size(); ++i)
        etudiants.push_back({
            .Ident = fiches.Valeur(i, "Ident").toInt(),
            .Nom = fiches.Valeur(i, "Nom").toString(),
            .Prenom = fiches.Valeur(i, "Prénom").toString(),
            .CIN_Passeport = fiches.Valeur(i, "CIN_Passeport").toString(),
            .Est_Professionnel = fiches.Valeur(i, "Professionnel").toBool(),
        });
    for (Etudiant& etudiant : etudiants)
        for (const Etudiant& autre : etudiants)
            if (!autre.CIN_Passeport.isEmpty() && autre.CIN_Passeport != etudiant.CIN_Passeport && Base::Egaux(autre.Nom, etudiant.Nom)
                && Base::Egaux(autre.Prenom, etudiant.Prenom))
                etudiant.homonymes << autre.CIN_Passeport;
    return etudiants;
}

int Numero_Tranche(const Contexte& contexte, const QString& libelle)
{
    const std::optional<Calendrier::Tranche> tranche = Tranche_Nommee(contexte, libelle);
    return tranche ? tranche->Ident : 0;
}

std::optional<Periode> Dates_Tranche(const Contexte& contexte, const QString& libelle)
{
    const std::optional<Calendrier::Tranche> tranche = Tranche_Nommee(contexte, libelle);
    if (!tranche || !tranche->Debut.isValid() || !tranche->Fin.isValid())
        return {};
    return Periode{tranche->Debut.addDays(1 - tranche->Debut.dayOfWeek() % 7), tranche->Fin};
}

QString Titre_Periode(const Contexte& contexte, SortePeriode sorte, const QDate& debut, const QString& tranche)
{
    const QString jour = debut.toString("dd/MM/yyyy");
    const std::pair<const char*, QString> sortes[] = {
        {"Semaine", jour},
        {"Mois", debut.toString("MM")},
        {"Semestre", tranche},
        {"Année", QString::number(contexte.etablissement.Annee_Scolaire)},
        {"Tout Temps", {}},
        {"Ce Jour", jour},
    };
    const auto& [mot, valeur] = sortes[size_t(sorte)];
    return " - " + Vocabulaire(contexte, Mot::Periode) + Mot_Rapport(contexte, QString::fromUtf8(mot))
        + (sorte == SortePeriode::Tout_Temps ? QString() : " : " + valeur);
}
}
