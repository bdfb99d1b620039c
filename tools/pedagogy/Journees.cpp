#include "tools/pedagogy/Journees.h"

#include "common/tables/FichiersBase.h"

#include <QCollator>

namespace Pedagogie
{
namespace
{
constexpr int jour_entier = 1023;   // all ten rows
constexpr int lundi = 1, samedi = 6;

// These subjects have no pedagogical days.
const QVariantList sans_journees
    = {"Bases de données", "Systèmes et réseaux", "Algorithmiques et pr", "TIC", "Génie Electrique", "Génie Mécanique"};

struct Stockee
{
    QVariant ligne;   // null: the subject has no row yet
    Masques masques;
};

// By folded name; the first row of a name counts, whatever its semester.
QHash<QString, Stockee> Lire_Stockees(const Base& base)
{
    QHash<QString, Stockee> stockees;
    for (const Ligne& ligne : base.Lire("SELECT rowid, `Nom`, " + Masques::Colonnes() + " FROM `Refus_Ped` ORDER BY rowid DESC"))
        stockees[Base::Plier(ligne.Texte("Nom"))] = {ligne.Valeur(0), Masques::Lire(ligne, 2)};
    return stockees;
}

Masques Voulus(const Matiere& matiere)
{
    Masques masques;
    for (const int jour : matiere.jours)
        masques.jours[size_t(jour)] = jour_entier;
    return masques;
}

void Enregistrer_Ligne(Base& base, const Matiere& matiere, const QVariant& ligne, int tranche)
{
    QStringList colonnes{"Tranche", "Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"};
    QVariantList valeurs = QVariantList{tranche} + Voulus(matiere).Valeurs();
    if (ligne.isNull())
        base.Ecrire(Base::Insertion("Refus_Ped", colonnes << "Nom"), valeurs << matiere.nom);
    else
        base.Ecrire(Base::Modification("Refus_Ped", colonnes), valeurs << ligne);
}
}

bool Matiere::En_Attente() const
{
    return touchee && Voulus(*this) != lus;
}

bool Matiere::Basculer(int jour)
{
    if (!jours.erase(jour)) {
        if (jours.size() >= jours_au_plus)
            return false;
        jours.insert(jour);
    }
    touchee = true;
    return true;
}

int Matiere::Groupe_Du(int jour) const
{
    const auto marque = jours.find(jour);
    return marque == jours.end() ? 0 : 1 + int(std::distance(jours.begin(), marque));
}

int Matiere::Nombre_Groupe(int groupe) const
{
    return int(std::ranges::count(enseignants, groupe, &Enseignant::groupe));
}

Journees::Journees(Base& base) : base(base)
{
    const QHash<QString, Stockee> stockees = Lire_Stockees(base);
    const QString sql = "SELECT DISTINCT `Nom` FROM `Matière` WHERE `Nom` NOT IN (''" + QString(", ?").repeated(sans_journees.size()) + ')';
    for (const Ligne& ligne : base.Lire(sql, sans_journees)) {
        Matiere matiere{.nom = ligne.Texte("Nom")};
        matiere.lus = stockees.value(Base::Plier(matiere.nom)).masques;
        for (int jour = lundi; jour <= samedi; ++jour)
            if (matiere.lus.jours[size_t(jour)] == jour_entier)
                matiere.jours.insert(jour);
        matieres.push_back(matiere);
    }
    std::ranges::sort(matieres, QCollator{QLocale(QLocale::French)}, &Matiere::nom);
    Relire_Enseignants();
}

void Journees::Relire_Enseignants()
{
    QHash<QString, std::vector<Enseignant>> par_specialite;
    const Disponibilites tous(base, 0);   // the subject whose days the timetable keeps free for him
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Groupe_Ped` FROM `Enseignant` ORDER BY `Nom`"))
        par_specialite[Base::Plier(tous.Obtenir_Specialite(ligne.Texte("Nom")))].push_back(
            {.nom = ligne.Texte("Nom"), .groupe = ligne.Entier("Groupe_Ped") == 2 ? 2 : 1});
    for (Matiere& matiere : matieres)
        matiere.enseignants = par_specialite.value(Base::Plier(matiere.nom));
}

void Journees::Effacer_Jours()
{
    for (Matiere& matiere : matieres) {
        matiere.jours.clear();
        matiere.touchee = true;
    }
    videes = true;
}

QStringList Journees::Enregistrer(int tranche)
{
    std::vector<Matiere*> changees;
    for (Matiere& matiere : matieres)
        if (matiere.En_Attente())
            changees.push_back(&matiere);
    if (videes && !changees.empty())
        FichiersBase::Copier_Securite(base);
    QStringList depassees;
    base.Transaction([&] {
        const QHash<QString, Stockee> stockees = Lire_Stockees(base);
        for (Matiere* matiere : changees) {
            const Masques presents = stockees.value(Base::Plier(matiere->nom)).masques;
            if (std::exchange(matiere->lus, presents) != presents)
                depassees << matiere->nom;
        }
        if (depassees.isEmpty())
            for (const Matiere* matiere : changees)
                Enregistrer_Ligne(base, *matiere, stockees.value(Base::Plier(matiere->nom)).ligne, tranche);
    });
    if (depassees.isEmpty()) {
        for (Matiere* matiere : changees)
            matiere->lus = Voulus(*matiere);
        videes = false;
    }
    return depassees;
}

void Journees::Enregistrer_Groupes(const Matiere& matiere, int groupe, const QStringList& noms)
{
    const int autre = groupe == 1 ? 2 : 1;
    std::vector<QVariantList> lignes;
    for (const Enseignant& enseignant : matiere.enseignants)
        if (const int voulu = noms.contains(enseignant.nom) ? groupe : autre; voulu != enseignant.groupe)
            lignes.push_back({voulu, enseignant.nom});
    base.Ecrire_Tout("UPDATE `Enseignant` SET `Groupe_Ped`=? WHERE `Nom`=?", lignes);
    Relire_Enseignants();
}
}
