#include "common/school/Annuaire.h"

#include "platform/Nombres.h"

#include <algorithm>
#include <cmath>

namespace
{
// The point is the only decimal sign of these texts; blanks in them do not count.
double Lire_Nombre(QString texte)
{
    return Nombres::Valeur(texte.remove(' ').section(',', 0, 0));
}

double Tiers(double valeur)
{
    return valeur == 0.66 ? 2.0 / 3 : valeur == 0.33 ? 1.0 / 3 : valeur;
}

template <typename T>
std::optional<T> Chercher(const QHash<QString, T>& fiches, const QString& nom)
{
    const auto fiche = fiches.constFind(Base::Plier(nom.trimmed()));
    if (fiche == fiches.constEnd())
        return {};
    return *fiche;
}
}

Repartition Repartition::Lire(const QString& texte)
{
    return {Lire_Nombre(texte.section('/', 0, 0)), Lire_Nombre(texte.section('/', 1, 1)), Lire_Nombre(texte.section('/', 2, 2))};
}

Repartition Repartition::Lire_Avec_Tiers(const QString& texte)
{
    const Repartition lue = Lire(texte);
    return {Tiers(lue.C), Tiers(lue.TD), Tiers(lue.TP)};
}

QString FicheGrade::Texte_Charge_Due() const
{
    const QString charge = Nombres::Texte(Charge_Due);
    return Vers == "1" ? charge + " / 0 / 0" : Vers == "2" ? "0 / " + charge + " / 0" : charge;
}

std::optional<FicheEnseignant> Annuaire::Enseignant(const QString& nom) const
{
    return Chercher(
        enseignants.Lire(base, {"Enseignant"},
            [&] {
                QHash<QString, FicheEnseignant> lues;
                for (const Ligne& l : base.Lire(
                         "SELECT `Nom`, `Situa`, `Grade`, `Nature`, `Département`, `Spécialité`, `Prénom`, `Etabli_Attache`, `Nom_Ar`, "
                         "`Prénom_Ar`, `Email`, `Groupe_Ped`, `Zone` FROM `Enseignant`"))
                    lues.insert(Base::Plier(l.Texte(0)),
                        {l.Texte(1), l.Texte(2), Statut_Enseignant(l.Texte(3)), l.Texte(4), l.Texte(5), l.Texte(6), l.Texte(7), l.Texte(8),
                            l.Texte(9), l.Texte(10), l.Nulle(11) ? 1 : l.Entier(11), std::clamp(Nombres::Arrondir(l.Reel(12)), 1, 3)});
                return lues;
            }),
        nom);
}

QString Statut_Enseignant(const QString& texte)
{
    const auto statut = std::ranges::find_if(statuts_enseignant, [&](const QString& connu) { return Base::Egaux(connu, texte.trimmed()); });
    return statut == statuts_enseignant.end() ? texte : *statut;
}

std::optional<FicheGrade> Annuaire::Grade(const QString& titre) const
{
    return Chercher(
        grades.Lire(base, {"Grade"},
            [&] {
                QHash<QString, FicheGrade> lues;
                for (const Ligne& l :
                    base.Lire(
                        "SELECT `Titre`, `TitreL`, `Vers`, `ChargeH`, `Conversion`, `TauxHC`, `TauxHTD`, `TauxHTP`, `Type1`, `Type2`, `Type3`, "
                        "`Type4`, `Type5`, `Type6`, `Type7`, `Type8`, `Type9`, `Type10` FROM `Grade`")) {
                    FicheGrade grade{l.Texte(1), l.Texte(2), l.Reel(3), l.Texte(4), {}, l.Reel(5), l.Reel(6), l.Reel(7)};
                    for (int type = 1; type <= 10; ++type)
                        grade.Types[size_t(type)] = l.Texte(7 + type);
                    lues.insert(Base::Plier(l.Texte(0)), grade);
                }
                return lues;
            }),
        titre);
}

QString Annuaire::Obtenir_Titre_Grade(const QString& titre) const
{
    const std::optional<FicheGrade> grade = Grade(titre);
    return grade ? grade->Titre_Long : QString();
}

QString Annuaire::Nom_Vers(const std::optional<FicheGrade>& grade) const
{
    if (!grade || grade->Vers.isEmpty())
        throw Erreur(QStringLiteral("Enseignant sans Grade?"));
    const Lignes lignes = base.Lire("SELECT `NomCourt` FROM `TypeSeance` WHERE `Ref`=? ORDER BY rowid", {Nombres::Entier(grade->Vers)});
    return lignes.Vide() ? QStringLiteral("Enseignement") : lignes[0].Texte(0);
}
