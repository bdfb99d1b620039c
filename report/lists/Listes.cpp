#include "report/lists/Listes.h"

namespace Rapports
{
namespace
{
Rangees Absences(const Contexte& contexte, Condition condition, const Periode& periode)
{
    Rangees absences = Rangees::Lire(contexte.base, "Etud_Abs", condition.Et("`Jour` BETWEEN ? AND ?", {periode.debut, periode.fin}));
    absences.Trier({"Classe", "Jour", "HeureD", "Nom"});
    return absences;
}
}

Rangees Liste_Classes(const Contexte& contexte, const Generales& generales)
{
    Rangees classes = Rangees::Lire(contexte.base, "Classe", Condition().Egale("Département", generales.departement));
    classes.Trier({"Nom"});
    return classes;
}

Rangees Liste_Salles(const Contexte& contexte)
{
    Rangees salles = Rangees::Lire(contexte.base, "Salle");
    salles.Trier({"Nom"});
    return salles;
}

Rangees Liste_Etudiants(const Contexte& contexte, const QString& classe)
{
    Rangees etudiants = Rangees::Lire(contexte.base, "Etudiant", Condition().Egale("Classe", classe));
    etudiants.Trier({"Nom", "Prénom"});
    return etudiants;
}

Rangees Absences_Etudiants(const Contexte& contexte, const std::optional<QString>& classe, const Periode& periode)
{
    return Absences(contexte, Condition().Egale("Classe", classe), periode);
}

Rangees Absences_Etudiant(const Contexte& contexte, const QString& classe, const Etudiant& etudiant, const Periode& periode)
{
    Condition siennes = Condition().Des_Etudiants_De(classe).Egale("Nom", etudiant.Nom).Egale("Prénom", etudiant.Prenom);
    for (const QString& carte : etudiant.homonymes)
        siennes.Et("NOT (`Ident` IS ?)", {carte});
    return Absences(contexte, siennes, periode);
}
}
