#include "common/sessions/Partage.h"
#include "timetable/assignment/Affecteur.h"
#include "timetable/editing/Fusion.h"

#include <algorithm>
#include <set>

namespace
{
// Subject and first teacher of every part of two cells.
std::multiset<std::pair<QString, QString>> Enseignements(const Cellule& une, const Cellule& autre)
{
    std::multiset<std::pair<QString, QString>> enseignements;
    for (const Cellule* cellule : {&une, &autre})
        for (const Seine::Bloc& partie : Partage::Parties(cellule->seine))
            enseignements.emplace(partie.matiere, partie.enseignants[0]);
    return enseignements;
}

// Two groups that meet would have one teacher or one room.
bool En_Double(const Seine& seine)
{
    std::set<std::pair<int, QString>> pris;   // by week
    for (const Partie& partie : seine.Forme().Parties()) {
        const Seine::Bloc bloc = seine.Lire_Bloc(partie.bloc);
        const std::set<QString> siens{bloc.enseignants[0], bloc.enseignants[1], bloc.enseignants[2], bloc.salle};
        for (const QString& nom : siens)
            if (!nom.trimmed().isEmpty() && !pris.emplace(partie.semaine, Base::Plier(nom.trimmed())).second)
                return true;
    }
    return false;
}
}

// Nobody watches these drops, so they are made wholly or not at all: no session, and no part of one, may get lost on the way.
bool Affecteur::Echanger_Seances(const Position& cible, const Position& source)
{
    const Semaine avant = semaine;
    const Cellule &deplacee = avant[source], &delogee = avant[cible];
    const std::optional<Cellule> fusion = delogee.Dido || deplacee.Dido ? Fusionner(delogee, deplacee, vue.genre) : std::nullopt;
    const bool retour = !delogee.Vide() && !fusion;
    if (delogee.Groupe || (retour && delogee.seine.Est_Commune()))   // it would come back without its other classes
        return false;
    if (fusion && En_Double(fusion->seine))
        return false;

    bool fait = edition.Deposer_Seance(source, cible, false).suite == Depot::Placee;
    if (fait && retour) {
        const Verification verification = conflits.Ouvrir(vue, semaine, true);   // the drop overlooks make-up sessions to come
        Placement placement = verification.Preparer_Deplacement({}, delogee);
        placement.position = source;
        placement.creneau = {semaine[source].Debut, Duree_Stockee(delogee)};
        semaine.SeanceTmp = delogee;
        fait = !verification.Verifier_Placement(placement) && edition.Deposer_Seance({}, source, false).suite == Depot::Placee;
    }
    if (!fait || !std::ranges::includes(Enseignements(semaine[cible], semaine[source]), Enseignements(delogee, deplacee))) {
        semaine = avant;
        return false;
    }
    if (retour && delogee.Dido) {
        Cellule revenue = semaine[source];
        revenue.Dido = true;
        edition.Modifier(source, revenue);
    }
    semaine.SeanceTmp = avant.SeanceTmp;
    return true;
}

int Affecteur::Satisfaire_Souhaits()
{
    if (vue.Mode_Rattrapage)   // a drop would make a make-up session
        return 0;
    const std::vector<Position> places = Places();
    std::set<Position> Cases_Satisfaites;
    int deplacees = 0;
    for (const Position& source : places) {
        if (Cases_Satisfaites.contains(source) || semaine[source].Vide())
            continue;
        const Icones icones = conflits.Ouvrir(vue, semaine, true).Indiquer_Placements(semaine, source);
        const auto cible = std::ranges::find_if(places, [&](const Position& place) {
            return icones[size_t(semaine.Colonne(place.jour))][size_t(place.rangee - 1)] == Icone::Souhait
                && !Cases_Satisfaites.contains(place);
        });
        if (cible == places.end())
            continue;
        Cases_Satisfaites.insert(*cible);
        if (*cible != source && Echanger_Seances(*cible, source))
            ++deplacees;
    }
    return deplacees;
}
