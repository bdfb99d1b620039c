#include "common/school/ChargeEnseignant.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

ChargeEnseignant::ChargeEnseignant(Contexte& contexte, TypesSeance types)
    : annuaire(contexte.annuaire), types(std::move(types)), calcul(CalculCharges::Lire(contexte.base, contexte.reglages)),
      unite(calcul.En_Heures ? 60 : contexte.etablissement.Duree_Seance)
{
    for (const auto& [tranche, part] : Calendrier::Semestres(Calendrier::Tranches(contexte.base)))
        annee.emplace_back(contexte.semestres.Lire(contexte.base, tranche), part);
}

HeuresType ChargeEnseignant::Compter(const Semestre& semestre, const QString& enseignant) const
{
    HeuresType heures{};
    SeancesDonnees donnees(enseignant);
    for (const int ligne : semestre.De(Semestre::Enseignant, enseignant)) {
        const Seine seine = semestre.Lire(ligne);
        const double duree = Heures_Methode(Nombres::Entier(seine[Seine::Duree]), unite);
        for (const SeancesDonnees::Part& part : donnees.Ajouter(semestre.Tranche(), semestre[ligne].position, seine))
            if (part.type >= 1 && part.type <= TypesSeance::nombre)
                heures[size_t(part.type)] += duree * (calcul.Difference ? 1 : part.Fois());
    }
    return heures;
}

ChargeEnseignant::Depassement ChargeEnseignant::Depasse_Charge(const QString& enseignant, int tranche) const
{
    const std::optional<FicheEnseignant> fiche = annuaire.Enseignant(enseignant);
    const std::optional<FicheGrade> grade = fiche ? annuaire.Grade(fiche->Grade) : std::nullopt;
    if (!grade || grade->Charge_Due == 0 || annee.empty())
        return Aucun;

    const Bareme bareme(*grade, types);
    Repartition somme, semestre;
    double nombre = 0;
    for (const auto& [s, part] : annee) {
        const Repartition heures = bareme.Equivalent(Compter(*s, enseignant));
        somme = somme + heures * part;
        nombre += part;
        if (s->Tranche() == tranche)
            semestre = heures;
    }
    constexpr double infime = 1e-6;   // what sums of decimals leave over
    const double due = fiche->Nature == "VACataire" ? 0 : grade->Charge_Due;
    const auto depasse = [&](const Repartition& heures) { return bareme.En_Unites(heures).Somme() - due > infime; };
    return depasse(somme / nombre) ? Annuel : depasse(semestre) ? Semestriel : Aucun;
}

bool Fiche_Incomplete(const Annuaire& annuaire, const QString& enseignant)
{
    const std::optional<FicheEnseignant> fiche = annuaire.Enseignant(enseignant);
    return fiche && (fiche->Situa.isEmpty() || fiche->Grade.isEmpty() || fiche->Nature.isEmpty());
}

QString Dire_Manques(const Contexte& contexte, const QString& enseignant)
{
    if (!Fiche_Incomplete(contexte.annuaire, enseignant))
        return {};
    const FicheEnseignant fiche = *contexte.annuaire.Enseignant(enseignant);
    QStringList manques;
    for (const auto& [valeur, champ] : {std::pair{fiche.Situa, "civilité"}, {fiche.Grade, "grade"}, {fiche.Nature, "nature"}})
        if (valeur.isEmpty())
            manques << Traduit(champ);
    return Traduit("Il manque à la fiche de %1 : %2").arg(contexte.noms.Traduire_Nom(enseignant, Noms::Enseignant), manques.join(", "));
}
