#include "report/lists/Listes.h"

namespace Rapports
{
namespace
{
Rangees Absences(const Contexte& contexte, Condition condition, const Periode& periode)
{
    return Rangees::Lire(contexte.base, "Etud_Abs", condition.Et("`Jour` BETWEEN ? AND ?", {periode.debut, periode.fin}),
        {"Classe", "Jour", "HeureD", "Nom"});
}
}

Rangees Liste_Etudiants(const Contexte& contexte, const QString& classe)
{
    return Rangees::Lire(contexte.base, "Etudiant", Condition().Egale("Classe", classe), {"Nom", "Prénom"});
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
