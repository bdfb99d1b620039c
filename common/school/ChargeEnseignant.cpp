#include "common/school/ChargeEnseignant.h"

#include "common/school/Bareme.h"

namespace
{
// Sessions, whatever their length.
HeuresType Compter(const Semestre& semestre, const QString& enseignant)
{
    HeuresType comptes{};
    for (const int ligne : semestre.De(Semestre::Enseignant, enseignant)) {
        const Seine seine = semestre.Lire(ligne);
        const int type = seine.Numero_Type();
        if (type < 1 || type > TypesSeance::nombre)
            continue;
        const double poids = seine.Forme().code == CodeSemaine::Semaines_AB ? 0.5 : 1;
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            if (Enseigne(seine, bloc, enseignant))
                comptes[size_t(type)] += poids;
    }
    return comptes;
}
}

bool Enseigne(const Seine& seine, int bloc, const QString& enseignant)
{
    for (int rang = 0; rang < 3; ++rang)
        if (!enseignant.isEmpty() && Base::Egaux(seine.Enseignant(bloc, rang), enseignant))
            return true;
    return false;
}

ChargeEnseignant::Depassement ChargeEnseignant::Depasse_Charge(const QString& enseignant, int tranche) const
{
    const std::optional<FicheEnseignant> fiche = annuaire.Enseignant(enseignant);
    const std::optional<FicheGrade> grade = fiche ? annuaire.Grade(fiche->Grade) : std::nullopt;
    if (!grade || grade->Charge_Due == 0 || annee.empty())
        return Aucun;

    const Bareme bareme(*grade, types, Repartition::Lire);
    Repartition somme, semestre;
    for (const std::shared_ptr<const Semestre>& s : annee) {
        const Repartition heures = bareme.Equivalent(Compter(*s, enseignant));
        somme = somme + heures;
        if (s->Tranche() == tranche)
            semestre = heures;
    }
    constexpr double infime = 1e-6;   // what sums of decimals leave over
    const double due = fiche->Nature == "VACataire" ? 0 : grade->Charge_Due;
    const auto depasse = [&](const Repartition& heures) { return bareme.En_Unites(heures).Somme() - due > infime; };
    return depasse(somme / double(annee.size())) ? Annuel : depasse(semestre) ? Semestriel : Aucun;
}

bool Fiche_Incomplete(const Annuaire& annuaire, const QString& enseignant)
{
    const std::optional<FicheEnseignant> fiche = annuaire.Enseignant(enseignant);
    return fiche && (fiche->Situa.isEmpty() || fiche->Grade.isEmpty() || fiche->Nature.isEmpty());
}

QString Dire_Manques(const Textes& textes, const Annuaire& annuaire, const QString& enseignant)
{
    if (!Fiche_Incomplete(annuaire, enseignant))
        return {};
    const FicheEnseignant fiche = *annuaire.Enseignant(enseignant);
    QStringList manques;
    for (const auto& [valeur, champ] : {std::pair{fiche.Situa, "civilité"}, {fiche.Grade, "grade"}, {fiche.Nature, "statut"}})
        if (valeur.isEmpty())
            manques << textes.Traduire_Mot(QString::fromUtf8(champ));
    return textes.Traduire_Mot(QStringLiteral("Il manque à la fiche de %1 : %2")).arg(enseignant, manques.join(", "));
}
