#include "common/sessions/Semaine.h"

#include "common/sessions/Vue.h"

#include <algorithm>

namespace
{
template <typename T>
auto& Place(T& grille, const Semaine& semaine, const Position& p)
{
    if (!semaine.Contient(p))
        throw Erreur(QStringLiteral("Hors de la grille : %1").arg(p.Code()));
    return grille[size_t(semaine.Colonne(p.jour))][size_t(p.rangee - 1)];
}
}

Cellule Cellule::Libre(const Creneau& horaire)
{
    Cellule cellule;
    cellule.seine.Poser_Forme(CodeSemaine::Entiere);
    cellule.Debut = horaire.debut;
    cellule.Duree = horaire.duree;
    return cellule;
}

Ecriture::Cle Ecriture::Cle::De(const Vue& vue, const QString& classe, const Position& position)
{
    if (vue.Montre_Propositions())
        return {Propositions, classe, vue.tranche, position, {}, vue.nom};
    return {Emplois, classe, vue.Tranche_Du(position.jour), position, {}};
}

bool Ecriture::Cle::operator<(const Cle& autre) const
{
    const auto ici = std::tie(table, tranche, position, date), la = std::tie(autre.table, autre.tranche, autre.position, autre.date);
    if (ici != la)
        return ici < la;
    return std::pair(Base::Plier(classe), enseignant) < std::pair(Base::Plier(autre.classe), autre.enseignant);
}

Cellule& Semaine::operator[](const Position& p)
{
    return Place(cellules, *this, p);
}

const Cellule& Semaine::operator[](const Position& p) const
{
    return Place(cellules, *this, p);
}

Icone& Semaine::Marque(const Position& p)
{
    return Place(icones, *this, p);
}

Icone Semaine::Marque(const Position& p) const
{
    return Place(icones, *this, p);
}

std::optional<Seine> Semaine::Ligne_Lue(const Ecriture::Cle& cle) const
{
    const auto lue = lues.find(cle);
    return lue == lues.end() ? std::nullopt : std::optional(lue->second);
}

int Semaine::Nb_Lignes() const
{
    return *std::max_element(Nb_Seances.begin(), Nb_Seances.end());
}

void Semaine::Perdre()
{
    Cellule cachee;
    cachee.Visible = false;
    for (auto& jour : cellules)
        jour.fill(cachee);
    icones = {};
    lues.clear();
    a_ecrire.clear();
    Lue = false;
}

void Semaine::Montrer_Cellules(bool vides)
{
    for (size_t colonne = 0; colonne < jours; ++colonne) {
        auto& jour = cellules[colonne];
        for (size_t rang = 0; rang < rangees; ++rang) {
            Cellule& cellule = jour[rang];
            const auto la_couvre = [&](const Cellule& autre) { return autre.Couvre(cellule.Horaire()); };
            const bool marquee = cellule.Presence || cellule.Absence_Globale || icones[colonne][rang] == Icone::Absence;
            const bool montree = marquee || (vides && int(rang) < Nb_Seances[colonne]);   // the mark of a session that has left
            cellule.Visible = !cellule.Vide() || (montree && std::none_of(jour.begin(), jour.end(), la_couvre));
        }
    }
}

std::vector<Position> Semaine::Places(bool toutes) const
{
    std::vector<Position> places;
    for (int colonne = 0; colonne < jours; ++colonne)
        for (int rangee = 1; rangee <= (toutes ? rangees : Nb_Seances[size_t(colonne)]); ++rangee)
            places.push_back({Jour(colonne), rangee});
    return places;
}
