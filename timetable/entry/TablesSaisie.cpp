#include "timetable/entry/TablesSaisie.h"

#include "common/school/Annuaire.h"

#include <QCollator>

#include <algorithm>

namespace
{
template <typename T>
void Trier(std::vector<T>& elements, QString T::*nom)
{
    QCollator ordre(QLocale::French);
    std::vector<std::pair<QCollatorSortKey, T>> cles;
    cles.reserve(elements.size());
    for (T& element : elements)
        cles.emplace_back(ordre.sortKey(element.*nom), std::move(element));
    std::stable_sort(cles.begin(), cles.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    for (size_t i = 0; i < cles.size(); ++i)
        elements[i] = std::move(cles[i].second);
}

template <typename T>
QHash<QString, int> Places(const std::vector<T>& elements)
{
    QHash<QString, int> places;
    for (int i = int(elements.size()) - 1; i >= 0; --i)
        places.insert(Base::Plier(elements[size_t(i)].nom), i);
    return places;
}

template <typename T>
const T* Trouver(const std::vector<T>& elements, const QHash<QString, int>& places, const QString& nom)
{
    const int place = places.value(Base::Plier(nom.trimmed()), -1);
    return place < 0 ? nullptr : &elements[size_t(place)];
}
}

TablesSaisie::TablesSaisie(const Base& base) : plan(LigneEtude::Lire(base))
{
    for (const Ligne& l :
        base.Lire(
            "SELECT `Nom`, `Département`, `Catégorie`, `Période`, `Panier`, `Type`, `Libellélong`, `Libellélong_Ar` FROM `Matière` ORDER BY rowid"))
        matieres.push_back({l.Texte(0), l.Texte(1), l.Texte(2), l.Texte(3), l.Texte(4),
            l.Nulle(5) ? std::nullopt : std::optional(l.Entier(5)), l.Texte(6), l.Texte(7)});
    for (const Ligne& l : base.Lire("SELECT `Nom`, `Département`, `Grade`, `Nature` FROM `Enseignant` ORDER BY rowid"))
        enseignants.push_back({l.Texte(0).trimmed(), l.Texte(1), l.Texte(2), l.Texte(3)});
    for (const Ligne& l : base.Lire("SELECT `Nom`, `Département`, `Nature`, `Places`, `Zone` FROM `Salle` ORDER BY rowid"))
        salles.push_back({l.Texte(0), l.Texte(1), l.Texte(2), l.Entier(3), l.Nulle(4) ? std::nullopt : std::optional(l.Entier(4))});

    const QHash<QString, int> effectifs = Nombres_Par_Nom(base, "SELECT `Classe`, count(*) FROM `Etudiant` GROUP BY `Classe`");
    for (const Ligne& l : base.Lire("SELECT `Nom`, `Categorie`, `Capacite` FROM `Classe` ORDER BY rowid"))
        classes.push_back({l.Texte(0), l.Texte(1), l.Entier(2), effectifs.value(Base::Plier(l.Texte(0)))});

    Trier(matieres, &Matiere::nom);
    Trier(enseignants, &Enseignant::nom);
    Trier(salles, &Salle::nom);
    Trier(classes, &Classe::nom);
    Trier(plan, &LigneEtude::Module);
    places_matieres = Places(matieres);
    places_salles = Places(salles);
    places_classes = Places(classes);
}

const TablesSaisie::Matiere* TablesSaisie::Trouver_Matiere(const QString& nom) const
{
    return Trouver(matieres, places_matieres, nom);
}

const TablesSaisie::Salle* TablesSaisie::Trouver_Salle(const QString& nom) const
{
    return Trouver(salles, places_salles, nom);
}

const TablesSaisie::Classe* TablesSaisie::Trouver_Classe(const QString& nom) const
{
    return Trouver(classes, places_classes, nom);
}

Effectif TablesSaisie::Compter(const QStringList& noms) const
{
    Effectif effectif;
    for (const QString& nom : noms)
        if (const Classe* classe = Trouver_Classe(nom)) {
            effectif.etudiants += classe->etudiants;
            effectif.capacite += classe->capacite;
        }
    return effectif;
}

bool TablesSaisie::Trop_Petite(const QString& salle, const QStringList& noms) const
{
    const Salle* connue = Trouver_Salle(salle);
    int presents = 0;
    for (const QString& nom : noms)
        if (const Classe* classe = Trouver_Classe(nom))
            presents += classe->etudiants > 0 ? classe->etudiants : classe->capacite;
    return connue && connue->places > 0 && connue->places < presents;
}

std::vector<const TablesSaisie::Salle*> TablesSaisie::Salles_A_Donner(int zone) const
{
    const bool natures = std::ranges::any_of(salles, [](const Salle& salle) { return !salle.nature.isEmpty(); });
    std::vector<const Salle*> donnees;
    for (const Salle& salle : salles)
        if ((zone == 0 || salle.zone == zone) && (!natures || !salle.nature.isEmpty()))
            donnees.push_back(&salle);
    return donnees;
}

QSet<const TablesSaisie::Salle*> TablesSaisie::Salles_Du_Plan(int periode) const
{
    QSet<const Salle*> nommees;
    for (const LigneEtude& ligne : plan)
        if (const Salle* salle = Trouver_Salle(ligne.Salle); salle && ligne.Vaut_Pour(periode))
            nommees << salle;
    return nommees;
}

bool TablesSaisie::Attend_Un_Amphi(int periode) const
{
    return std::ranges::any_of(
        plan, [&](const LigneEtude& ligne) { return ligne.Vaut_Pour(periode) && ligne.Communs && ligne.Salle.isEmpty(); });
}

QStringList TablesSaisie::Amphis(const QString& categorie, int periode, int zone) const
{
    QStringList ensemble, amphis;
    for (const Classe& classe : classes)
        if (Base::Egaux(classe.categorie, categorie))
            ensemble << classe.nom;
    const QSet<const Salle*> nommees = Salles_Du_Plan(periode);
    std::vector<const Salle*> candidates = Salles_A_Donner(zone);
    if (const Effectif connu = Compter(ensemble); connu.etudiants + connu.capacite > 0)   // else each room would do, the smallest first
        std::ranges::stable_sort(candidates, {}, &Salle::places);
    for (const Salle* salle : candidates)
        if (ensemble.size() > 1 && salle->places > 0 && !Trop_Petite(salle->nom, ensemble) && !nommees.contains(salle))
            amphis << salle->nom;
    return amphis;
}
