#include "timetable/loads/Charge.h"

#include "common/school/Annuaire.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Nombres.h"

#include <algorithm>
#include <set>

namespace
{
bool Comptable(const Seine& seine)
{
    const auto connu = [](int type) { return type >= 0 && type <= TypesSeance::nombre; };
    return !seine[Seine::Type].isEmpty() && !seine[Seine::Duree].isEmpty() && connu(seine.Numero_Type()) && connu(seine.Type_Semaine_B());
}

// Of all periods: what one adds depends on no other.
std::vector<SeanceComptee> Compter_Seances(const DossierCharge& dossier, const OptionsCharge& options)
{
    std::vector<SeanceComptee> comptees;
    SeancesDonnees donnees(dossier.nom);
    for (const DossierCharge::Seance& seance : dossier.seances) {
        const Seine& seine = seance.seine;
        if (!Comptable(seine))
            continue;
        const double heures = Heures_Methode(Nombres::Entier(seine[Seine::Duree]), options.unite);
        const std::vector<SeancesDonnees::Part> parts = donnees.Ajouter(seance.tranche, seance.position, seine);
        for (SeanceComptee& comptee : comptees)   // of another class, which has it too
            if (parts.empty() && comptee.commune
                && std::pair(comptee.tranche, comptee.position) == std::pair(seance.tranche, seance.position))
                comptee.classes << seine.Nom_Classe();
        for (const SeancesDonnees::Part& part : parts)
            comptees.push_back({
                .tranche = seance.tranche,
                .position = seance.position,
                .classes = {seine.Nom_Classe()},
                .commune = seine.Est_Commune(),
                .matiere = seine.Matiere(part.bloc),
                .type = part.type,
                .heures = heures * (options.Difference ? 1 : part.Fois()),
            });
    }
    return comptees;
}

// An item of the whole year counts in the year's load only, there once for each semester. One of a semester counts there once, and in the
// load of each of its periods: a project goes on, and isn't entered again.
HeuresType Compter_Supplements(Charge& charge, const DossierCharge& dossier)
{
    HeuresType heures{};
    for (const Supplement& supplement : dossier.supplements) {
        if (supplement.charge == 0 || (charge.tranche != Charge::Annee && std::ranges::count(supplement.periodes, charge.tranche) == 0))
            continue;
        const int fois = supplement.tranche == Charge::Annee ? dossier.Nombre_Semestres() : 1;
        heures.at(size_t(supplement.type)) += supplement.charge * fois / supplement.Parts();
        charge.supplements.push_back(supplement);
    }
    return heures;
}

// The grade's rates are those of a weekly hour over the year.
double Montant(const Charge& charge, const DossierCharge& dossier)
{
    if (charge.sup.Heures <= 0)
        return 0;
    const Repartition& payees = charge.sup.genres;
    const FicheGrade& grade = dossier.grade;
    const double annuel = payees.C * grade.Taux_HC + payees.TD * grade.Taux_HTD + payees.TP * grade.Taux_HTP;
    return annuel / (charge.tranche == Charge::Annee ? 1 : dossier.Nombre_Semestres()) * dossier.Part(charge.tranche)
        * dossier.coefficient_zone;
}

Charge Calculer_Charge(const DossierCharge& dossier, const OptionsCharge& options, const std::vector<SeanceComptee>& seances, int tranche)
{
    const double periodes = tranche == Charge::Annee ? dossier.Nombre_Semestres() : 1;
    Charge charge;
    charge.tranche = tranche;
    charge.options = options;
    charge.Heures_Type = Compter_Supplements(charge, dossier);
    charge.pedagogique = dossier.bareme.Equivalent(charge.Heures_Type) / periodes;

    for (const SeanceComptee& seance : seances)
        if (tranche == Charge::Annee ? dossier.A_Semestre(seance.tranche) : seance.tranche == tranche) {
            charge.seances.push_back(seance);
            charge.Heures_Type[size_t(seance.type)] += seance.heures * (tranche == Charge::Annee ? dossier.Part(seance.tranche) : 1);
        }
    charge.normale = dossier.bareme.Equivalent(charge.Heures_Type) / periodes;
    if (dossier.fiche.Grade == "A5S")   // this grade is credited with its due load
        charge.normale.TD += dossier.grade.Charge_Due / periodes;
    charge.effectuee = charge.normale + dossier.complementaire.value_or(Repartition());

    charge.sup = HeuresSup::Evaluer(charge.effectuee, dossier.grade, dossier.bareme, dossier.Vacataire(), options.Methode);
    charge.Montant = Montant(charge, dossier);
    return charge;
}
}

int DossierCharge::Nombre_Semestres() const
{
    double nombre = 0;
    for (const auto& [numero, part] : semestres)
        nombre += part;
    return std::max(1, Nombres::Arrondir(nombre));
}

std::map<int, Charge> Calculer_Charges(const DossierCharge& dossier, const OptionsCharge& options, const std::vector<int>& tranches)
{
    const std::vector<SeanceComptee> seances = Compter_Seances(dossier, options);
    std::map<int, Charge> charges;
    for (const int tranche : std::set(tranches.begin(), tranches.end()))
        charges.emplace(tranche, Calculer_Charge(dossier, options, seances, tranche));
    return charges;
}

int Seances_Sans_Type(const DossierCharge& dossier, int tranche)
{
    SeancesDonnees donnees(dossier.nom);
    return int(std::ranges::count_if(dossier.seances, [&](const DossierCharge::Seance& seance) {
        return (tranche == Charge::Annee ? dossier.A_Semestre(seance.tranche) : seance.tranche == tranche)
            && std::ranges::count(donnees.Ajouter(seance.tranche, seance.position, seance.seine), 0, &SeancesDonnees::Part::type) > 0;
    }));
}

QString Nom_Complet_Enseignant(const QString& nom, const QString& prenom)
{
    if (prenom.trimmed().isEmpty())   // the initial may be all that tells him from a namesake
        return nom;
    const bool sans_point = nom.size() >= 2 && nom[nom.size() - 2] == ' ';
    return (sans_point ? nom.chopped(2) : Sans_Initiale(nom)) + ' ' + prenom;
}
