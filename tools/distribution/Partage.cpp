#include "tools/distribution/Partage.h"

#include "common/school/Annuaire.h"
#include "common/school/Disponibilites.h"
#include "common/school/RetouchesPlans.h"
#include "common/tables/FichiersBase.h"
#include "platform/Traduction.h"

#include <ranges>

namespace Distribution
{
namespace
{
// The hours of a subject in a week, in the plan of each category that has it, by folded name. Semesters follow one another: the one
// with more hours counts. A line that does not tell is weekly.
QHash<QString, double> Heures_Matiere(const Base& base, const QString& matiere)
{
    if (matiere.isEmpty())
        return {};
    QHash<QString, std::map<int, double>> par_tranche;   // 0: the whole year
    for (const Ligne& ligne :
        base.Lire("SELECT `Catégorie`, `Tranche`, `Durée`, `NombreSS`, `TSemaine` FROM `Pl_Etude` WHERE `Module`=?", {matiere})) {
        const double part = ligne.Nulle("TSemaine") || ligne.Vrai("TSemaine") ? 1 : 0.5;
        par_tranche[Base::Plier(ligne.Texte("Catégorie"))][ligne.Entier("Tranche")]
            += ligne.Entier("NombreSS") * part * Minutes_Duree(ligne.Texte("Durée")).value_or(0) / 60;
    }
    QHash<QString, double> heures;
    for (auto categorie = par_tranche.begin(); categorie != par_tranche.end(); ++categorie) {
        const double annee = std::exchange((*categorie)[0], 0);
        heures[categorie.key()] = annee + std::ranges::max(*categorie | std::views::values);
    }
    return heures;
}

// The folded category of each class.
QHash<QString, QString> Categories(const Base& base)
{
    QHash<QString, QString> categories;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`"))
        categories.insert(ligne.Texte("Nom"), Base::Plier(ligne.Texte("Categorie")));
    return categories;
}
}

std::vector<Intitule> Charger_Details(const Base& base, const QString& matiere)
{
    std::vector<Intitule> modules;
    if (matiere == "Informatique")
        modules = {{"Base de données", "قاعدة البيانات"}, {"Systeme Informatique", "إعلامية"}, {"Réseaux", "شبكات و إتصالات"}};
    if (matiere == "Technologie")
        modules = {{"Génie Electrique", "كهرباء"}, {"Génie Mecanique", "مبكانيك"}};
    const auto prevu
        = [&](const Intitule& module) { return !base.Lire("SELECT 1 FROM `Pl_Etude` WHERE `Module`=? LIMIT 1", {module.nom}).Vide(); };
    if (std::ranges::none_of(modules, prevu))
        return {};
    const Colonnes matieres(Lire_Intitules(base, "Matière"));
    if (const int entiere = matieres.Trouver(matiere); entiere >= 0 && prevu(matieres[entiere]))
        modules.insert(modules.begin(), matieres[entiere]);
    return modules;
}

Partage::Partage(Base& base) : base(base) {}

double Partage::Charge_Affectee(size_t rang) const
{
    double charge = 0;
    for (const int colonne : rangees.at(rang).marques)
        charge += heures[size_t(colonne)];
    return charge;
}

Colonnes Partage::Charger_Classes(const Choix& voulu) const
{
    if (voulu.matiere.isEmpty())
        return classes;
    std::vector<Intitule> toutes = Lire_Intitules(base, "Classe");
    if (!voulu.toutes_les_classes) {
        const QHash<QString, QString> categories = Categories(base);
        const QHash<QString, double> prevues = Heures_Matiere(base, voulu.module);
        std::erase_if(toutes, [&](const Intitule& classe) {
            const QString categorie = categories.value(classe.nom);
            return categorie.isEmpty() || !prevues.contains(categorie);
        });
    }
    return Colonnes(std::move(toutes));
}

std::vector<Partage::Rangee> Partage::Charger_Enseignants(
    const QString& matiere, const Colonnes& colonnes, const std::vector<Rangee>& en_attente) const
{
    const QHash<QString, Affectation> affectations = Affectations_Par_Enseignant(base, matiere);
    const QStringList specialistes = Disponibilites(base, 0).Specialistes(matiere);
    const auto la_donne = [&](const Enseignant& enseignant) {
        return Base::Egaux(enseignant.specialite, matiere) || specialistes.contains(enseignant.nom.trimmed(), Qt::CaseInsensitive)
            || (!matiere.isEmpty() && enseignant.matieres.contains(matiere, Qt::CaseInsensitive));
    };
    const Annuaire annuaire(base);
    std::vector<Rangee> lues;
    for (const Enseignant& enseignant : Lire_Enseignants(base)) {
        const auto gardee = std::ranges::find(en_attente, enseignant.ident, [](const Rangee& r) { return r.enseignant.ident; });
        if (gardee != en_attente.end()) {
            Rangee& rangee = lues.emplace_back(*gardee);
            if (rangee.lue && rangee.enseignant.nom != enseignant.nom)
                rangee.lue->Nom = enseignant.nom;
            rangee.enseignant = enseignant;
        } else if (la_donne(enseignant)) {
            const std::optional<FicheGrade> grade = annuaire.Grade(enseignant.grade);
            Rangee& rangee = lues.emplace_back(Rangee{.enseignant = enseignant, .Charge_Due = grade ? grade->Charge_Due : 0});
            if (const auto lue = affectations.find(Cle_Enseignant(enseignant.nom)); lue != affectations.end()) {
                rangee.lue = *lue;
                rangee.marques = rangee.marques_lues = colonnes.Marquees(lue->Classes);
            }
        }
    }
    // Pasted names take the place of the specialists, from the first row on.
    std::ranges::stable_partition(lues, [&](const Rangee& rangee) { return Base::Egaux(rangee.enseignant.specialite, matiere); });
    return lues;
}

void Partage::Charger(const Choix& voulu)
{
    Colonnes colonnes = Charger_Classes(voulu);
    const QHash<QString, QString> categories = Categories(base);
    const QHash<QString, double> par_categorie = Heures_Matiere(base, voulu.matiere);
    rangees = Charger_Enseignants(voulu.matiere, colonnes, {});
    classes = std::move(colonnes);
    choix = voulu;
    videe = false;
    heures.clear();
    for (int colonne = 0; colonne < classes.Nombre(); ++colonne)
        heures.push_back(par_categorie.value(categories.value(classes[colonne].nom)));
}

void Partage::Relire_Enseignants()
{
    std::vector<Rangee> en_attente;
    std::ranges::copy_if(rangees, std::back_inserter(en_attente), &Rangee::En_Attente);
    rangees = Charger_Enseignants(choix.matiere, classes, en_attente);
}

Affectation Partage::Voulue(const Rangee& rangee) const
{
    Affectation voulue = rangee.lue.value_or(Affectation{.Nom = rangee.enseignant.nom.trimmed(), .Matiere = choix.matiere});
    if (!classes.Ranger(voulue.Classes, rangee.marques))
        throw Erreur(
            Traduit("%1 ne peut pas avoir plus de %2 classes dans une matière.").arg(voulue.Nom, QString::number(voulue.Classes.size())));
    return voulue;
}

QStringList Partage::Autres_Enseignants(size_t rang, int colonne) const
{
    QStringList autres;
    QHash<QString, Affectation> sans_rangee = Affectations_Par_Enseignant(base, choix.matiere);
    for (size_t r = 0; r < rangees.size(); ++r) {
        sans_rangee.remove(Cle_Enseignant(rangees[r].enseignant.nom));
        if (r != rang && rangees[r].marques.contains(colonne))
            autres << rangees[r].enseignant.nom;
    }
    for (const Affectation& affectation : std::as_const(sans_rangee))
        if (classes.Marquees(affectation.Classes).contains(colonne))
            autres << affectation.Nom;
    autres.sort();
    return autres;
}

void Partage::Basculer(size_t rang, int colonne)
{
    Rangee rangee = rangees.at(rang);
    if (!rangee.marques.erase(colonne)) {
        rangee.marques.insert(colonne);
        Voulue(rangee);   // throws when the stored row has no room for it
    }
    rangees[rang] = rangee;
}

void Partage::Effacer_Grille()
{
    for (Rangee& rangee : rangees)
        rangee.marques.clear();
    videe = true;
}

void Partage::Enregistrer()
{
    std::vector<Rangee*> changees;
    std::vector<Retouche<Affectation>> retouches;
    QStringList marquees;
    for (Rangee& rangee : rangees)
        if (rangee.En_Attente()) {
            changees.push_back(&rangee);
            retouches.push_back({.avant = rangee.lue, .apres = Voulue(rangee)});
            marquees << classes.Noms(rangee.marques);
        }
    if (changees.empty())
        return;
    if (videe)
        FichiersBase::Copier_Securite(base);
    bool ecrites = false;
    base.Transaction([&] {
        Exiger_Noms(base, "Matière", {choix.matiere});
        Exiger_Noms(base, "Classe", marquees);
        ecrites = Retoucher(base, retouches);
    });
    QStringList depassees;
    for (size_t r = 0; r < changees.size(); ++r) {
        changees[r]->lue = ecrites ? retouches[r].apres : retouches[r].avant;
        if (ecrites)
            changees[r]->marques_lues = changees[r]->marques;
        else if (retouches[r].depassee)
            depassees << changees[r]->enseignant.nom;
    }
    if (!ecrites)
        throw Erreur(Texte_Depassement(depassees));
    videe = false;
}

void Partage::Coller_Specialistes(const std::vector<Renommage>& renommages, const QStringList& autres)
{
    FichiersBase::Copier_Securite(base);
    base.Transaction([&] {
        Exiger_Noms(base, "Matière", {choix.matiere});
        Renommer(base, renommages);
        Nommer_Specialistes(base, autres, choix.matiere);
    });
    Relire_Enseignants();
}
}
