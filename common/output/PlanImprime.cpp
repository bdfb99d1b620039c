#include "common/output/PlanImprime.h"

#include <algorithm>
#include <numeric>
#include <set>

namespace
{
constexpr int largeur_regle = 700, hauteur_regle = 300, hauteur_dates = 260;
constexpr int avant_seances = 90;                                   // between the days' names and their first session
constexpr int plus_haute_seance = 1600, plus_large_seance = 3400;   // of 90 minutes: a short day is not blown up
constexpr int plus_haut_jour = 1500;                                // on the horizontal page
constexpr int pause_verticale = 15, pause_horizontale = 20;         // minutes that the midday gap takes with fixed spacing

constexpr double agrandissement = 1.15;   // of a session that gets more room

std::vector<Creneau> Horaires(const Semaine& semaine)
{
    std::vector<Creneau> horaires;
    for (const auto& jour : semaine.cellules)
        for (const Cellule& cellule : jour)
            if (!cellule.Vide())
                horaires.push_back(cellule.Horaire());
    return horaires;
}
}

PlanImprime::PlanImprime(const Grille& grille, const Semaine& semaine, const QRect& place, bool serre, double zoom)
    : grille(grille), semaine(semaine), horizontal(grille.Mode_Horizontal), arabe(grille.Mode_Arabe), dates(semaine.dates[0].isValid()),
      ecart(serre          ? 0
              : horizontal ? 100
                           : 140),
      corps(place)
{
    Graduer();
    parts.fill(1);
    const int tete = hauteur_bandeau + (dates ? hauteur_dates : avant_seances), cote = horizontal ? tete : largeur_regle;
    corps.adjust(arabe ? 0 : cote, horizontal ? hauteur_regle : tete, arabe ? -cote : 0, 0);
    const double longueur = std::max(1.0, bornes.back().distance);
    plus_haut = corps.height();
    if (horizontal) {
        echelle = std::min(corps.width() / longueur, plus_large_seance / 90.0);
        const int reste = corps.width() - qRound(longueur * echelle);
        corps.adjust(reste / 2, 0, -reste / 2, 0);
        corps.setHeight(std::min(corps.height(), Semaine::jours * plus_haut_jour));
    } else {
        const double pleine_page = corps.height() / longueur;
        echelle = std::min(pleine_page, zoom * std::min(pleine_page, plus_haute_seance / 90.0));
        corps.setHeight(qRound(longueur * echelle));
    }
}

void PlanImprime::Rehausser_Jours(const Seances& seances)
{
    std::set<int> jours;
    for (const auto& [colonne, rangee] : seances)
        jours.insert(colonne);
    for (const int jour : jours)
        parts[size_t(jour)] *= agrandissement;
    corps.setHeight(plus_haut);
}

void PlanImprime::Etirer_Heures(const Seances& seances)
{
    double avant = 0, distance = 0;
    for (size_t i = 1; i < bornes.size(); ++i) {
        const Creneau tranche = Creneau::Entre(bornes[i - 1].minutes, bornes[i].minutes);
        const bool prise = std::ranges::any_of(seances,
            [&](const auto& place) { return semaine.cellules[size_t(place.first)][size_t(place.second)].Horaire().Chevauche(tranche); });
        const double longueur = (bornes[i].distance - avant) * (prise ? agrandissement : 1);
        avant = std::exchange(bornes[i].distance, distance += longueur);
    }
    echelle = std::min(echelle, (horizontal ? corps.width() : plus_haut) / std::max(1.0, distance));
    if (!horizontal)
        corps.setHeight(qRound(distance * echelle));
}

int PlanImprime::Hauteur_Ligne(int lignes, int duree_seance)
{
    return lignes <= 4 ? 1200 : lignes == 5 ? 800 : lignes == 6 ? 600 : lignes == 7 && duree_seance != 60 ? 500 : 400;
}

// Time runs evenly, unless the spacing is fixed: then the midday gap shrinks, and on the vertical page the rows are equally tall and
// touch. A gap in which a session lies keeps its length.
void PlanImprime::Graduer()
{
    const std::vector<Creneau> seances = Horaires(semaine);
    const auto avancer = [this](int minutes, std::optional<int> longueur = {}) {
        if (const Borne derniere = bornes.back(); minutes > derniere.minutes)
            bornes.push_back({minutes, derniere.distance + longueur.value_or(minutes - derniere.minutes)});
    };
    int debut = grille.Rangee(1).debut, fin = grille.Rangee(1).fin();
    for (const Creneau& seance : seances) {
        debut = std::min(debut, seance.debut);
        fin = std::max(fin, seance.fin());
    }
    bornes = {{debut, 0}};
    for (int rang = 0; rang < int(grille.lignes.size()); ++rang) {
        const Creneau& ligne = grille.lignes[size_t(rang)];
        const Creneau pause = Creneau::Entre(bornes.back().minutes, ligne.debut);
        const auto y_tient = [&](const Creneau& s) { return s.debut >= pause.debut && s.debut + s.duree / 2 <= pause.fin(); };
        const bool midi = rang == grille.Ligne_Apres_Midi;
        if (!grille.Espace_Fixe || rang == 0 || (horizontal && !midi) || std::ranges::any_of(seances, y_tient))
            avancer(ligne.debut);
        else
            avancer(ligne.debut, !midi ? 0 : horizontal ? pause_horizontale : pause_verticale);
        avancer(ligne.fin(), grille.Espace_Fixe && !horizontal && grille.Duree_Seance > 0 ? grille.Duree_Seance : ligne.duree);
    }
    avancer(fin);
}

double PlanImprime::Distance(int minutes) const
{
    const auto apres = std::ranges::lower_bound(bornes, minutes, {}, &Borne::minutes);
    if (apres == bornes.begin() || apres == bornes.end())
        return apres == bornes.end() ? bornes.back().distance : 0;
    const Borne& avant = *std::prev(apres);
    return avant.distance + (apres->distance - avant.distance) * (minutes - avant.minutes) / (apres->minutes - avant.minutes);
}

int PlanImprime::Position(int minutes) const
{
    const int distance = qRound(Distance(minutes) * echelle);
    return !horizontal ? corps.top() + distance : arabe ? corps.left() + corps.width() - distance : corps.left() + distance;
}

QRect PlanImprime::Bande(bool dessus, int ecart, int epaisseur) const
{
    if (dessus)
        return {corps.left(), corps.top() - ecart - epaisseur, corps.width(), epaisseur};
    return {arabe ? corps.right() + ecart : corps.left() - ecart - epaisseur, corps.top(), epaisseur, corps.height()};
}

QRect PlanImprime::Bandeau() const
{
    return Bande(!horizontal, dates ? hauteur_dates : avant_seances, hauteur_bandeau);
}

QRect PlanImprime::Dates() const
{
    return dates ? Bande(!horizontal, 0, hauteur_dates) : QRect();
}

QRect PlanImprime::Regle() const
{
    return Bande(horizontal, 0, horizontal ? hauteur_regle : largeur_regle);
}

QRect PlanImprime::Jour(int colonne) const
{
    const int tout = horizontal ? corps.height() : corps.width();
    const auto jusqu_a = [&](int jour) {
        const double somme = std::accumulate(parts.begin(), parts.end(), 0.0);
        return qRound(tout * std::accumulate(parts.begin(), parts.begin() + jour, 0.0) / somme);
    };
    const int debut = jusqu_a(colonne), etendue = jusqu_a(colonne + 1) - debut;
    if (horizontal)
        return {corps.left(), corps.top() + debut, corps.width(), etendue};
    return {corps.left() + (arabe ? tout - debut - etendue : debut), corps.top(), etendue, corps.height()};
}

QRect PlanImprime::Seance(int colonne, int rangee) const
{
    const auto& jour = semaine.cellules[size_t(colonne)];
    const Cellule& cellule = jour[size_t(rangee)];

    // Each session takes the first lane that no earlier one holds at its time.
    std::array<int, Semaine::rangees> voies{};
    const auto se_genent = [&](size_t a, size_t b) { return !jour[a].Vide() && jour[b].Couvre(jour[a].Horaire()); };
    for (size_t i = 0; i < jour.size(); ++i) {
        std::array<bool, Semaine::rangees + 1> prises{};
        for (size_t avant = 0; avant < i; ++avant)
            prises[size_t(voies[avant])] |= se_genent(avant, i);
        voies[i] = int(std::ranges::find(prises, false) - prises.begin());
    }
    bool genee = false;
    for (size_t autre = 0; autre < jour.size(); ++autre)
        genee |= int(autre) != rangee && se_genent(autre, size_t(rangee));
    const int nombre = genee ? std::ranges::max(voies) + 1 : 1;

    const QRect place = Jour(colonne);
    const int largeur = ((horizontal ? place.height() : place.width()) - ecart) / nombre,
              travers = ecart / 2 + voies[size_t(rangee)] * largeur;
    const auto [debut, fin] = std::minmax({Position(cellule.Debut), Position(cellule.Horaire().fin())});
    return horizontal ? QRect(debut, place.top() + travers, fin - debut, largeur)
                      : QRect(place.left() + travers, debut, largeur, fin - debut);
}

std::vector<PlanImprime::Heure> PlanImprime::Placer_Heures_Impression(int etendue_label) const
{
    // A label stands inside its row, at the edge that it names.
    const int dedans = (horizontal && arabe ? -etendue_label : etendue_label) / 2;
    std::vector<Heure> heures;
    for (const Creneau& ligne : grille.lignes) {
        const int debut = Position(ligne.debut), fin = Position(ligne.fin());
        heures.push_back({ligne.debut, false, debut + dedans});
        if (std::abs(fin - debut) >= 2 * etendue_label)
            heures.push_back({ligne.fin(), true, fin - dedans});
    }
    return heures;
}
