#include "report/lists/Recherches.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/Libelles.h"
#include "common/school/Listes.h"
#include "platform/Traduction.h"
#include "report/lists/Lecture.h"
#include "report/main/Vocabulaire.h"

namespace Rapports
{
namespace
{
QStringList Noms_De(const Contexte& contexte, Noms::Genre genre, const std::optional<QString>& departement)
{
    QStringList noms
        = Noms_Distincts(Lecture(contexte, {}).Colonne(Noms::tables[genre], "Nom", Condition().Egale("Département", departement)));
    Listes::Ranger(contexte, noms, genre);
    return noms;
}

Rangees Absences(const Contexte& contexte, Condition condition, const Periode& periode)
{
    return Rangees::Lire(contexte.base, "Etud_Abs", condition.Et("`Jour` BETWEEN ? AND ?", {periode.debut, periode.fin}),
        {"Classe", "Jour", "HeureD", "Nom"});
}
}

QStringList Remplir_Classes(const Contexte& contexte, const std::optional<QString>& departement)
{
    return Noms_De(contexte, Noms::Classe, departement);
}

QStringList Remplir_Categories(const Contexte& contexte, const std::optional<QString>& departement)
{
    return Noms_De(contexte, Noms::Categorie, departement);
}

QStringList Codes_Departements(const Contexte& contexte)
{
    return Noms_Distincts(Lecture(contexte, {}).Colonne("Département", "Ident"));
}

QString Nom_Departement(const Contexte& contexte, const QString& code)
{
    return contexte.textes.Mode_Arabe() ? Libelles(contexte).Nom_Departement(code) : code;
}

QStringList Noms_Matieres(const Contexte& contexte)
{
    return Noms_De(contexte, Noms::Matiere, {});
}

std::vector<Destinataire> Remplir_Enseignants(const Contexte& contexte, const QString& statut, const std::optional<QString>& departement)
{
    const Condition condition = Condition().Egale("Département", departement).Choisie("Nature", statut);
    const Rangees fiches = Rangees::Lire(contexte.base, "Enseignant", condition, {"Nom"});
    const int nom = fiches.Colonne("Nom"), adresse = fiches.Colonne("Email");
    std::vector<Destinataire> enseignants;
    for (const QVariantList& fiche : fiches.lignes)
        enseignants.push_back({.Nom = fiche[nom].toString(), .Email = fiche[adresse].toString().trimmed()});
    Listes::Ranger(contexte, enseignants, Noms::Enseignant, &Destinataire::Nom);
    return enseignants;
}

QString Etudiant::Nom_Entier() const
{
    const QString entier = Nom + ' ' + Prenom;
    return homonymes.isEmpty() ? entier : Noms::Avec_Carte(entier, CIN_Passeport);
}

std::vector<Etudiant> Remplir_Etudiants(const Contexte& contexte, const QString& classe)
{
    const Rangees fiches = Liste_Etudiants(contexte, classe);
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

Rangees Liste_Etudiants(const Contexte& contexte, const QString& classe)
{
    return Rangees::Lire(contexte.base, "Etudiant", Condition().Egale("Classe", classe), {"Nom", "Prénom"});
}

Rangees Absences_Etudiants(
    const Contexte& contexte, const std::optional<QString>& departement, const QString& classe, const Periode& periode)
{
    Rangees absences = Absences(
        contexte, classe.isEmpty() ? Condition().De_Classes("Département", departement) : Condition().Egale("Classe", classe), periode);
    const auto cle = [](const QString& une_classe, const QString& nom, const QString& prenom) {
        return Base::Plier(QStringList{une_classe, nom, prenom}.join('\t'));
    };
    QSet<QString> homonymes;
    for (const Ligne& l :
        contexte.base.Lire("SELECT `Classe`, `Nom`, `Prénom` FROM `Etudiant` GROUP BY `Classe`, `Nom`, `Prénom` HAVING count(*) > 1"))
        homonymes << cle(l.Texte(0), l.Texte(1), l.Texte(2));
    const int ident = absences.Colonne("Ident"), nom = absences.Colonne("Nom"), prenom = absences.Colonne("Prénom");
    for (QVariantList& ligne : absences.lignes)
        if (homonymes.contains(cle(ligne[absences.Colonne("Classe")].toString(), ligne[nom].toString(), ligne[prenom].toString())))
            ligne[prenom] = Noms::Avec_Carte(ligne[prenom].toString(), ligne[ident].toString());
    return absences;
}

Rangees Absences_Etudiant(const Contexte& contexte, const QString& classe, const Etudiant& etudiant, const Periode& periode)
{
    Condition siennes = Condition().Des_Etudiants_De(classe).Egale("Nom", etudiant.Nom).Egale("Prénom", etudiant.Prenom);
    for (const QString& carte : etudiant.homonymes)
        siennes.Et("NOT (`Ident` IS ?)", {carte});
    return Absences(contexte, siennes, periode);
}

std::optional<Periode> Dates_Tranche(const Contexte& contexte, int numero)
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    for (const Calendrier::Tranche& tranche : tranches)
        if (tranche.Ident == numero && tranche.Debut.isValid() && tranche.Fin.isValid()) {
            QDate debut = Calendrier::Premiere_Semaine(tranche.Debut, contexte.etablissement.Premier_Jour);
            const auto tient = [&](const Calendrier::Tranche& autre) {
                return autre.Ident != numero && autre.Debut.isValid() && autre.Debut <= debut && debut <= autre.Fin;
            };
            while (debut < tranche.Debut && std::ranges::any_of(tranches, tient))
                debut = debut.addDays(1);   // the week began in another period
            return Periode{debut, tranche.Fin};
        }
    return {};
}

QString Titre_Periode(const Contexte& contexte, SortePeriode sorte, const Periode& periode, const QString& tranche)
{
    const QString jour = Texte_Date(periode.debut), jours = jour + " - " + Texte_Date(periode.fin);
    const int annee = contexte.etablissement.Annee_Scolaire;
    const std::pair<const char*, QString> sortes[] = {
        {"Semaine", jours},
        {"Mois", jours},
        {"Semestre", tranche},
        {"Année", QStringLiteral("%1/%2").arg(annee).arg(annee + 1)},
        {"Tout Temps", {}},
        {"Ce Jour", jour},
    };
    const auto& [mot, valeur] = sortes[size_t(sorte)];
    const QString titre = Traduit("Période %1").arg(Traduit(mot));
    return " - " + (valeur.isEmpty() ? titre : Traduit("%1 : %2").arg(titre, valeur));
}
}
