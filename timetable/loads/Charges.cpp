#include "timetable/loads/Charges.h"

#include "common/school/Calendrier.h"

#include <QFileInfo>

#include <algorithm>

namespace
{
constexpr Cle<int> Difference_Ens_Cl{u"Difference_Ens_Cl", 0};

std::array<double, 3> Lire_Zones(const Base& base)
{
    std::array<double, 3> coefficients{};
    for (const Ligne& ligne : base.Lire("SELECT `coefficient` FROM `zone` ORDER BY rowid LIMIT 3"))
        coefficients[size_t(ligne.Rang())] = ligne.Reel("coefficient");
    return coefficients;
}

QHash<QString, Repartition> Lire_Complements(const Base& base)
{
    QHash<QString, Repartition> charges;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `ChargeTC`, `ChargeTTD`, `ChargeTTP` FROM `Charges` ORDER BY rowid DESC"))
        charges.insert(
            Base::Plier(ligne.Texte("Nom").trimmed()), {ligne.Reel("ChargeTC"), ligne.Reel("ChargeTTD"), ligne.Reel("ChargeTTP")});
    return charges;
}

void Ajouter_Seances(std::vector<DossierCharge::Seance>& seances, const Semestre& semestre, const QString& enseignant)
{
    std::vector<int> lignes = semestre.De(Semestre::Enseignant, enseignant);
    std::ranges::stable_sort(lignes, {}, [&](int ligne) { return semestre[ligne].position; });
    for (const int ligne : lignes) {
        seances.push_back({semestre.Tranche(), semestre[ligne].position, semestre.Lire(ligne)});
        seances.back().seine.Poser_Classe(semestre[ligne].classe);
    }
}
}

Charges::Charges(Contexte& contexte) : contexte(contexte)
{
    const int methode = contexte.reglages.Lire(Cles::Methode);
    options.Methode_Charges = methode >= HeuresSup::Genre_Du_Grade && methode <= HeuresSup::Par_Deduction_Groupee ? methode : 1;
    options.En_Heures = contexte.reglages.Lire(Cles::MethodeH) != 0;
    options.Difference = contexte.reglages.Lire(Difference_Ens_Cl) != 0;
    options.Duree_Seance = contexte.etablissement.Duree_Seance;
}

void Charges::Choisir_Options(const OptionsCharge& nouvelles)
{
    const OptionsCharge anciennes = std::exchange(options, nouvelles);
    if (options.Methode_Charges != anciennes.Methode_Charges)
        contexte.reglages.Ecrire(Cles::Methode, options.Methode_Charges);
    if (options.En_Heures != anciennes.En_Heures)
        contexte.reglages.Ecrire(Cles::MethodeH, int(options.En_Heures));
    if (options.Difference != anciennes.Difference)
        contexte.reglages.Ecrire(Difference_Ens_Cl, int(options.Difference));
}

void Charges::Choisir_Complement(const QString& fichier)
{
    autre = Base();
    complements.Oublier();
    if (fichier.isEmpty())
        return;
    // Each calculation would add what the last one has stored.
    if (QFileInfo(fichier) == QFileInfo(contexte.base.Chemin()))
        throw Erreur(contexte.textes.Traduire_Mot("La charge complémentaire se lit dans un autre fichier que celui qui est ouvert."));
    Base choisie = Base::Fichier(fichier);
    Lire_Complements(choisie);
    autre = std::move(choisie);
}

std::optional<Repartition> Charges::Charge_Complementaire(const QString& nom_complet)
{
    if (!autre.Ouverte())
        return {};
    const auto& charges = complements.Lire(autre, {"Charges"}, [this] { return Lire_Complements(autre); });
    const auto charge = charges.constFind(Base::Plier(nom_complet.trimmed()));
    return charge == charges.constEnd() ? std::nullopt : std::optional(*charge);
}

const Charges::Annee& Charges::Lire_Annee()
{
    const Base& base = contexte.base;
    return annee.Lire(base, {"TypeSeance", "Grade", "zone", "Tranche", "Emplois", "Pédagogie"}, [&] {
        Annee lue{.types = TypesSeance::Lire(base), .zones = Lire_Zones(base), .semestres = {}, .supplements = Pedagogie::Lire_Tout(base)};
        for (const Calendrier::Tranche& tranche : Calendrier::Tranches(base))
            lue.semestres.push_back(contexte.semestres.Lire(base, tranche.Ident));
        std::ranges::sort(lue.semestres, {}, &Semestre::Tranche);
        return lue;
    });
}

std::vector<int> Charges::Tranches()
{
    std::vector<int> numeros;
    for (const auto& semestre : Lire_Annee().semestres)
        numeros.push_back(semestre->Tranche());
    return numeros;
}

DossierCharge Charges::Dossier(const QString& enseignant)
{
    const Annee& lue = Lire_Annee();
    DossierCharge dossier;
    dossier.nom = enseignant.trimmed();
    const std::optional<FicheEnseignant> fiche = contexte.annuaire.Enseignant(dossier.nom);
    dossier.connu = fiche.has_value();
    dossier.fiche = fiche.value_or(FicheEnseignant());
    dossier.grade = contexte.annuaire.Grade(dossier.fiche.Grade).value_or(FicheGrade());
    dossier.types = lue.types;
    if (!lue.baremes.contains(dossier.fiche.Grade))
        lue.baremes.insert(dossier.fiche.Grade, Bareme(dossier.grade, dossier.types));
    dossier.bareme = lue.baremes.value(dossier.fiche.Grade);
    dossier.coefficient_zone = lue.zones.at(size_t(dossier.fiche.Zone - 1));
    dossier.nombre_tranches = std::max(1, int(lue.semestres.size()));
    for (const auto& semestre : lue.semestres)
        Ajouter_Seances(dossier.seances, *semestre, dossier.nom);
    dossier.supplements = lue.supplements.value(Base::Plier(dossier.nom));
    dossier.complementaire = Charge_Complementaire(Nom_Complet_Enseignant(dossier.nom, dossier.fiche.Prenom));
    return dossier;
}

ChargesEnseignant Charges::Calculer(const QString& enseignant, const std::vector<int>& voulues)
{
    options.Duree_Seance = contexte.etablissement.Duree_Seance;   // the parameters may have been edited
    ChargesEnseignant resultat{Dossier(enseignant), {}};
    for (const int tranche : voulues)
        if (!resultat.charges.contains(tranche))
            resultat.charges.emplace(tranche, Calculer_Charge(resultat.dossier, options, tranche));
    return resultat;
}

QString Charges::Anomalie(const DossierCharge& dossier, const Charge& charge) const
{
    if (dossier.Sans_Grade())
        return contexte.textes.Traduire_Mot("Enseignant sans Grade?");
    // What follows a decimal comma is not read: "0,5" would count for nothing.
    const auto entiere = [](const QString& conversion) { return conversion.count('/') >= 2 && !conversion.contains(','); };
    bool lisible = entiere(dossier.grade.Conversion);
    for (size_t type = 1; type < charge.Heures_Type.size(); ++type)
        lisible = lisible && (charge.Heures_Type[type] == 0 || entiere(dossier.grade.Types[type]));
    return lisible ? QString() : contexte.textes.Traduire_Mot("Grade %1 : conversion illisible").arg(dossier.fiche.Grade);
}
