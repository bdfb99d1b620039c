#include "tools/distribution/Competences.h"

#include "common/school/RetouchesPlans.h"
#include "common/tables/FichiersBase.h"
#include "platform/Traduction.h"

namespace Distribution
{
namespace
{
const QString aucune = QStringLiteral("");   // stored as an empty text

// Parts of other subjects: nobody's speciality is chosen among them.
const QStringList sans_colonne = {
    "Base de Données", "Systeme Informatique", "Systèmes et réseaux", "TIC", "Génie Electrique", "Génie Mécanique", "Algorithmiques et pr"};
}

std::vector<Competences::Marque> Competences::Marques_De(size_t rang) const
{
    const Rangee& rangee = rangees.at(rang);
    std::vector<Marque> marques(size_t(matieres.Nombre()), Aucune);
    if (!principales_seules)
        for (const int colonne : rangee.autres)
            marques[size_t(colonne)] = Autre;
    if (const int colonne = matieres.Trouver(rangee.principale); colonne >= 0)
        marques[size_t(colonne)] = Principale;
    return marques;
}

void Competences::Charger_Specialites(bool seules)
{
    std::vector<Intitule> toutes = Lire_Intitules(base, "Matière");
    std::erase_if(toutes, [](const Intitule& matiere) { return sans_colonne.contains(matiere.nom); });
    Colonnes colonnes(std::move(toutes));
    const QHash<QString, Specialites> stockees = Specialites_Par_Enseignant(base);
    std::vector<Rangee> lues;
    for (const Enseignant& enseignant : Lire_Enseignants(base)) {
        Rangee& rangee = lues.emplace_back(Rangee{.enseignant = enseignant, .principale = enseignant.specialite});
        if (const auto siennes = stockees.find(Cle_Enseignant(enseignant.nom)); siennes != stockees.end()) {
            rangee.lues = *siennes;
            rangee.autres = rangee.autres_lues = colonnes.Marquees(siennes->Matieres);
        }
    }
    matieres = std::move(colonnes);
    rangees = std::move(lues);
    principales_seules = seules;
    videe = false;
}

Specialites Competences::Voulues(const Rangee& rangee) const
{
    Specialites voulues = rangee.lues.value_or(Specialites{.Nom = rangee.enseignant.nom.trimmed()});
    if (!matieres.Ranger(voulues.Matieres, rangee.autres))
        throw Erreur(Traduit("%1 ne peut pas avoir plus de %2 spécialités en plus de la principale.")
                         .arg(voulues.Nom, QString::number(voulues.Matieres.size())));
    return voulues;
}

// The first mark of a row is its principal speciality, unless it has one that no column shows.
void Competences::Basculer(size_t rang, int colonne)
{
    Rangee rangee = rangees.at(rang);
    const Marque marque = Marques_De(rang).at(size_t(colonne));
    const bool sans_principale = rangee.principale.trimmed().isEmpty();
    if (principales_seules && !sans_principale) {
        const QString modele = matieres.Trouver(rangee.principale) < 0
            ? Traduit("La spécialité principale de %1 est « %2 », qui n'a pas de colonne : changez-la dans sa fiche.")
            : Traduit("La spécialité principale de %1 est déjà « %2 » : la touche Suppr l'enlève.");
        throw Erreur(modele.arg(rangee.enseignant.nom, rangee.principale));
    }
    if (marque != Aucune) {
        rangee.autres.erase(colonne);
        if (marque == Principale)
            rangee.principale = aucune;
    } else if (sans_principale && (principales_seules || rangee.autres.empty())) {
        rangee.principale = matieres[colonne].nom;
    } else {
        rangee.autres.insert(colonne);
        Voulues(rangee);   // throws when the stored row has no room for it
    }
    rangees[rang] = rangee;
}

void Competences::Effacer_Ligne(size_t rang)
{
    Rangee& rangee = rangees.at(rang);
    if (matieres.Trouver(rangee.principale) >= 0)
        rangee.principale = aucune;
    if (!principales_seules)
        rangee.autres.clear();
}

void Competences::Effacer_Grille()
{
    for (size_t rang = 0; rang < rangees.size(); ++rang)
        Effacer_Ligne(rang);
    videe = true;
}

// Nothing is written over a principal speciality that another station has changed, until the user has heard of it.
void Competences::Verifier_Principales()
{
    QHash<int, QString> presentes;
    for (const Enseignant& enseignant : Lire_Enseignants(base))
        presentes.insert(enseignant.ident, enseignant.specialite);
    QStringList depassees;
    for (Rangee& rangee : rangees) {
        Enseignant& enseignant = rangee.enseignant;
        if (rangee.principale == enseignant.specialite)
            continue;
        if (!presentes.contains(enseignant.ident))
            throw Erreur(Traduit("Rien n'est enregistré : l'enseignant « %1 » a été renommé ou supprimé.").arg(enseignant.nom));
        if (const QString presente = presentes[enseignant.ident]; presente != enseignant.specialite && presente != rangee.principale) {
            enseignant.specialite = presente;
            depassees << enseignant.nom;
        }
    }
    if (!depassees.isEmpty())
        throw Erreur(Texte_Depassement(depassees));
}

void Competences::Enregistrer_Specialites()
{
    if (!En_Attente())
        return;
    std::vector<Rangee*> changees;
    std::vector<Retouche<Specialites>> retouches;
    std::vector<QVariantList> principales;
    QStringList marquees;
    for (Rangee& rangee : rangees) {
        if (rangee.autres != rangee.autres_lues) {
            changees.push_back(&rangee);
            retouches.push_back({.avant = rangee.lues, .apres = Voulues(rangee)});
            marquees << matieres.Noms(rangee.autres);
        }
        if (rangee.principale != rangee.enseignant.specialite) {
            principales.push_back({rangee.principale, rangee.enseignant.ident});
            marquees << rangee.principale;
        }
    }
    if (videe)
        FichiersBase::Copier_Securite(base);
    base.Transaction([&] {
        Exiger_Noms(base, "Matière", marquees);
        Verifier_Principales();
        base.Ecrire_Tout("UPDATE `Enseignant` SET `Spécialité`=? WHERE `Ident`=?", principales);
        if (Retoucher(base, retouches))
            return;
        QStringList depassees;
        for (size_t r = 0; r < changees.size(); ++r)
            if (retouches[r].depassee) {
                changees[r]->lues = retouches[r].avant;
                depassees << changees[r]->enseignant.nom;
            }
        throw Erreur(Texte_Depassement(depassees));
    });
    for (size_t r = 0; r < changees.size(); ++r) {
        changees[r]->lues = retouches[r].apres;
        changees[r]->autres_lues = changees[r]->autres;
    }
    for (Rangee& rangee : rangees)
        rangee.enseignant.specialite = rangee.principale;
    videe = false;
}

// The rows keep their order, which is that of the pasted lines.
void Competences::Coller_Noms(const std::vector<Renommage>& renommages)
{
    FichiersBase::Copier_Securite(base);
    Renommer(base, renommages);
    for (const Renommage& renommage : renommages) {
        Rangee& rangee = rangees.at(size_t(renommage.ligne - 1));
        rangee.enseignant.nom = rangee.enseignant.nom_arabe = renommage.nom;
        if (rangee.lues)
            rangee.lues->Nom = renommage.nom;
    }
}
}
