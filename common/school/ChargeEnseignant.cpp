#include "common/school/ChargeEnseignant.h"

namespace
{
bool Enseigne(const Seine& seine, int bloc, const QString& enseignant)
{
    for (int rang = 0; rang < 3; ++rang)
        if (Base::Egaux(seine.Enseignant(bloc, rang), enseignant))
            return true;
    return false;
}

// Hours of a semester that the grade's conversion has not touched yet.
Repartition Heures(const Semestre& semestre, const QString& enseignant, const FicheGrade& grade, const TypesSeance& types)
{
    std::array<double, TypesSeance::nombre + 1> comptes{};
    for (const int ligne : semestre.De(Semestre::Enseignant, enseignant)) {
        const Seine seine = semestre.Lire(ligne);
        const int type = seine.Numero_Type();
        if (type < 1 || type > TypesSeance::nombre)
            continue;
        const double poids = seine.Forme().code == CodeSemaine::Semaines_AB ? 0.5 : 1;
        for (int bloc = 0; bloc < 6; ++bloc)
            if (Enseigne(seine, bloc, enseignant))
                comptes[size_t(type)] += poids;
    }

    Repartition heures;
    for (int type = 1; type <= TypesSeance::nombre; ++type) {
        const double nombre = comptes[size_t(type)] * types[type].coefficient;
        if (nombre == 0)
            continue;
        const Repartition seance = Repartition::Lire(grade.Types[size_t(type)]);
        heures.C += nombre * seance.C;
        heures.TD += nombre * seance.TD;
        heures.TP += nombre * seance.TP;
    }
    return heures;
}

bool Depasse(const Repartition& heures, const FicheEnseignant& fiche, const FicheGrade& grade)
{
    constexpr double infime = 1e-6;   // what sums of decimals leave over
    const Repartition facteur = grade.Vers == "0" ? Repartition{1, 1, 1} : Repartition::Lire(grade.Conversion);
    const double total = heures.C * facteur.C + heures.TD * facteur.TD + heures.TP * facteur.TP;
    const double due = fiche.Nature == "VACataire" ? 0 : grade.Charge_Due;
    return grade.Charge_Due != 0 && total - due > infime;
}
}

ChargeEnseignant::Depassement ChargeEnseignant::Depasse_Charge(const QString& enseignant, int tranche) const
{
    const std::optional<FicheEnseignant> fiche = annuaire.Enseignant(enseignant);
    const std::optional<FicheGrade> grade = fiche ? annuaire.Grade(fiche->Grade) : std::nullopt;
    if (!grade || annee.empty())
        return Aucun;

    Repartition somme, semestre;
    for (const std::shared_ptr<const Semestre>& s : annee) {
        const Repartition heures = Heures(*s, enseignant, *grade, types);
        somme = {somme.C + heures.C, somme.TD + heures.TD, somme.TP + heures.TP};
        if (s->Tranche() == tranche)
            semestre = heures;
    }
    const double n = double(annee.size());
    if (Depasse({somme.C / n, somme.TD / n, somme.TP / n}, *fiche, *grade))
        return Annuel;
    return Depasse(semestre, *fiche, *grade) ? Semestriel : Aucun;
}
