#include "timetable/loads/Charges.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "platform/Traduction.h"

#include <QFileInfo>

#include <algorithm>

namespace
{
std::array<double, 3> Lire_Zones(const Base& base)
{
    std::array<double, 3> coefficients{1, 1, 1};   // who has no zone is in the first one, which the school may have deleted
    for (const Ligne& ligne : base.Lire("SELECT `ref`, `coefficient` FROM `zone` WHERE `ref` BETWEEN 1 AND 3"))
        coefficients[size_t(ligne.Entier(0) - 1)] = ligne.Reel(1);
    return coefficients;
}

// The file's own loads. What it took from another one may be ours.
QHash<QString, Repartition> Lire_Complements(const Base& base)
{
    QHash<QString, Repartition> charges;
    const Lignes lignes = base.Lire("SELECT * FROM `Charges` ORDER BY rowid DESC");
    const bool distingue = lignes.Contient("ChargeAC");   // an older file doesn't tell
    for (const Ligne& l : lignes) {
        const Repartition toute{l.Reel("ChargeTC"), l.Reel("ChargeTTD"), l.Reel("ChargeTTP")};
        const Repartition prise = distingue ? Repartition{l.Reel("ChargeAC"), l.Reel("ChargeATD"), l.Reel("ChargeATP")} : Repartition();
        charges.insert(Base::Plier(l.Texte("Nom").trimmed()), toute + prise * -1);
    }
    // That file's own program stores a teacher under his surname alone.
    const QHash<QString, Repartition> stockees = charges;
    for (const Ligne& l : base.Lire("SELECT `Nom`, `Prénom` FROM `Enseignant`")) {
        const QString nom = Base::Plier(l.Texte(0).trimmed());
        const QString complet = Base::Plier(Nom_Complet_Enseignant(l.Texte(0).trimmed(), l.Texte(1)).trimmed());
        if (stockees.contains(nom) && !stockees.contains(complet))
            charges.insert(complet, stockees.value(nom));
    }
    return charges;
}

void Ajouter_Seances(std::vector<DossierCharge::Seance>& seances, const Semestre& semestre, const QString& enseignant)
{
    std::vector<int> lignes = semestre.De(Semestre::Enseignant, enseignant);
    std::ranges::stable_sort(lignes, {}, [&](int ligne) { return semestre[ligne].position; });
    seances.reserve(seances.size() + lignes.size());
    for (const int ligne : lignes)
        seances.push_back({semestre.Tranche(), semestre[ligne].position, semestre.Lire(ligne)});
}
}

Charges::Charges(Contexte& contexte) : contexte(contexte) {}

void Charges::Choisir_Option(const QString& colonne, int choix)
{
    contexte.base.Ecrire(QStringLiteral("UPDATE `Etablissement` SET %1=?").arg(Base::Nom(colonne)), {choix});
}

void Charges::Choisir_Complement(const QString& fichier)
{
    autre = Base();
    complements.Oublier();
    if (fichier.isEmpty())
        return;
    // Each calculation would add what the last one has stored.
    if (QFileInfo(fichier) == QFileInfo(contexte.base.Chemin()))
        throw Erreur(Traduit("La charge complémentaire se lit dans un autre fichier que celui qui est ouvert."));
    Base choisie = Base::Fichier(fichier);
    Lire_Complements(choisie);
    autre = std::move(choisie);
}

std::optional<Repartition> Charges::Charge_Complementaire(const QString& nom_complet)
{
    if (!autre.Ouverte())
        return {};
    const auto& charges = complements.Lire(autre, {"Charges", "Enseignant"}, [this] { return Lire_Complements(autre); });
    const auto charge = charges.constFind(Base::Plier(nom_complet.trimmed()));
    return charge == charges.constEnd() ? std::nullopt : std::optional(*charge);
}

const Charges::Annee& Charges::Lire_Annee()
{
    const Base& base = contexte.base;
    return annee.Lire(base, {"TypeSeance", "Grade", "zone", "Tranche", "Emplois", "Pédagogie", "Etablissement"}, [&] {
        const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
        const CalculCharges calcul = CalculCharges::Lire(base, contexte.reglages);
        Annee lue{
            .options = {calcul, calcul.En_Heures ? 60 : contexte.etablissement.Duree_Seance},
            .types = TypesSeance::Lire(base),
            .zones = Lire_Zones(base),
            .semestres = Calendrier::Semestres(tranches),
            .vides = Semestres_Vides(base),
            .periodes = {},
            .supplements = Pedagogie::Lire_Tout(base),
        };
        for (const Calendrier::Tranche& tranche : tranches)
            lue.periodes.push_back(contexte.semestres.Lire(base, tranche.Ident));
        std::ranges::sort(lue.periodes, {}, &Semestre::Tranche);
        return lue;
    });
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
    dossier.semestres = lue.semestres;
    dossier.vides = lue.vides;
    for (const auto& periode : lue.periodes)
        Ajouter_Seances(dossier.seances, *periode, dossier.nom);
    dossier.supplements = lue.supplements.value(Base::Plier(dossier.nom));
    dossier.complementaire = Charge_Complementaire(Nom_Complet_Enseignant(dossier.nom, dossier.fiche.Prenom));
    return dossier;
}

ChargesEnseignant Charges::Calculer(const QString& enseignant, const std::vector<int>& voulues)
{
    ChargesEnseignant resultat{Dossier(enseignant), {}};
    resultat.charges = Calculer_Charges(resultat.dossier, Options(), voulues);
    return resultat;
}

QStringList Charges::Anomalies(const DossierCharge& dossier, const Charge& charge) const
{
    QStringList anomalies{Anomalie(dossier, charge)};
    if (const int sans_type = Seances_Sans_Type(dossier, charge.tranche))
        anomalies << Traduit("séances sans type, qu'aucune charge ne compte : %1").arg(sans_type);
    anomalies.removeAll(QString());
    for (QString& anomalie : anomalies)
        anomalie = Traduit("%1 : %2").arg(contexte.noms.Traduire_Nom(dossier.nom, Noms::Enseignant), anomalie);
    return anomalies;
}

QString Charges::Manques(const QStringList& enseignants, int tranche)
{
    QStringList manques;
    if (const auto& vides = Lire_Annee().vides; tranche == Charge::Annee && !vides.empty())
        manques << Dire_Annee_Incomplete(vides, contexte.textes.langue);
    const auto sans_grade = std::ranges::count_if(enseignants, [&](const QString& nom) {
        const std::optional<FicheEnseignant> fiche = contexte.annuaire.Enseignant(nom);
        return !fiche || fiche->Grade.isEmpty();
    });
    if (sans_grade > 0)
        manques << Traduit("Sans grade, donc sans charge : %1 sur %2. Donnez-leur un grade dans « Enseignants ».")
                       .arg(sans_grade)
                       .arg(enseignants.size());
    return manques.join('\n');
}

QString Charges::Anomalie(const DossierCharge& dossier, const Charge& charge) const
{
    if (dossier.fiche.Grade.isEmpty())
        return Traduit("Enseignant sans Grade?");
    const auto entiere = [](const QString& conversion) { return conversion.count('/') >= 2; };
    bool lisible = !dossier.Sans_Grade() && entiere(dossier.grade.Conversion);
    for (size_t type = 1; type < charge.Heures_Type.size(); ++type)
        lisible = lisible && (charge.Heures_Type[type] == 0 || entiere(dossier.grade.Types[type]));
    return lisible ? QString() : Traduit("Grade %1 : conversion illisible").arg(dossier.fiche.Grade);
}
