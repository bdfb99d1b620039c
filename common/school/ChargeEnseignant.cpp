#include "common/school/ChargeEnseignant.h"

#include "common/school/Bareme.h"

namespace
{
bool Enseigne(const Seine& seine, int bloc, const QString& enseignant)
{
    for (int rang = 0; rang < 3; ++rang)
        if (Base::Egaux(seine.Enseignant(bloc, rang), enseignant))
            return true;
    return false;
}

// Sessions, whatever their length.
void Compter(const Seine& seine, const QString& enseignant, HeuresType& comptes)
{
    const int type = seine.Numero_Type();
    if (type < 1 || type > TypesSeance::nombre)
        return;
    const double poids = seine.Forme().code == CodeSemaine::Semaines_AB ? 0.5 : 1;
    for (int bloc = 0; bloc < 6; ++bloc)
        if (Enseigne(seine, bloc, enseignant))
            comptes[size_t(type)] += poids;
}
}

ChargeEnseignant::ChargeEnseignant(const Annuaire& annuaire, TypesSeance types, std::vector<std::shared_ptr<const Semestre>> annee)
    : annuaire(annuaire), types(std::move(types)), tranches(int(annee.size()))
{
    Seances_De = [annee = std::move(annee)](const QString& enseignant) {
        std::multimap<int, Seine> seances;
        for (const std::shared_ptr<const Semestre>& semestre : annee)
            for (const int ligne : semestre->De(Semestre::Enseignant, enseignant))
                seances.emplace(semestre->Tranche(), semestre->Lire(ligne));
        return seances;
    };
}

ChargeEnseignant::ChargeEnseignant(const Annuaire& annuaire, TypesSeance types, const Base& base, int tranches)
    : annuaire(annuaire), types(std::move(types)), tranches(tranches)
{
    Seances_De = [&base](const QString& enseignant) {
        QStringList conditions;
        for (const Colonne& colonne : base.Colonnes("Emplois"))
            if (ColonnesSeance::Enseignants().contains(colonne.nom))
                conditions << Base::Nom(colonne.nom) + "=?";
        std::multimap<int, Seine> seances;
        for (const Ligne& ligne :
            base.Lire("SELECT " + ColonnesSeance::Liste(base, "Emplois") + " FROM `Emplois` WHERE " + conditions.join(" OR "),
                QVariantList(conditions.size(), enseignant)))
            seances.emplace(ligne.Entier("Tranche"), ColonnesSeance::Lire(ligne));
        return seances;
    };
}

ChargeEnseignant::Depassement ChargeEnseignant::Depasse_Charge(const QString& enseignant, int tranche) const
{
    const std::optional<FicheEnseignant> fiche = annuaire.Enseignant(enseignant);
    const std::optional<FicheGrade> grade = fiche ? annuaire.Grade(fiche->Grade) : std::nullopt;
    if (!grade || grade->Charge_Due == 0 || tranches == 0)
        return Aucun;

    const Bareme bareme(*grade, types, Repartition::Lire);
    HeuresType de_l_annee{}, du_semestre{};
    for (const auto& [sa_tranche, seine] : Seances_De(enseignant)) {
        Compter(seine, enseignant, de_l_annee);
        if (sa_tranche == tranche)
            Compter(seine, enseignant, du_semestre);
    }
    const Repartition somme = bareme.Equivalent(de_l_annee), semestre = bareme.Equivalent(du_semestre);
    constexpr double infime = 1e-6;   // what sums of decimals leave over
    const double due = fiche->Nature == "VACataire" ? 0 : grade->Charge_Due;
    const auto depasse = [&](const Repartition& heures) { return bareme.En_Unites(heures).Somme() - due > infime; };
    return depasse(somme / double(tranches)) ? Annuel : depasse(semestre) ? Semestriel : Aucun;
}
