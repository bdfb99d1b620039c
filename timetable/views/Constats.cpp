#include "timetable/views/Constats.h"

#include "common/school/Pointages.h"
#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"

#include <algorithm>

Seine Montree(Seine seine, const Vue& vue)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (!Partage::Est_Montre(vue, seine, bloc))
            seine.Poser_Bloc(bloc, {});
    return seine;
}

namespace
{
// Each mark stands under all that it names.
Constats::Marques Lire_Constats(const Base& base, const Semaine& semaine, const QString& table, const QStringList& noms)
{
    Constats::Marques constats;
    const auto [premier, dernier] = std::ranges::minmax(semaine.dates);   // the week need not begin on the day of the first column
    const QString sql
        = QStringLiteral("SELECT `Seance`, `Jour`, `Ident`, `Debut`, `Durée`, `Classe`, `%1` FROM %2 WHERE `Jour` BETWEEN ? AND ?")
              .arg(noms.join("`, `"), Base::Nom(table));
    for (const Ligne& ligne : base.Lire(sql, {premier, dernier})) {
        const Position position = Position::De_Code(ligne.Texte(0));
        if (semaine.Contient(position) && semaine.Date(position) == ligne.Date(1))
            for (const QString& nom : noms)
                constats.insert({Base::Plier(ligne.Texte(nom)), position.Code()}, {ligne.Valeur("Ident"), Repere::De(ligne)});
    }
    return constats;
}

// Whose presence is shown: in a room, of those who have their group there.
QStringList Presents(const Seine& seine, const Vue& vue)
{
    if (vue.genre == Vue::Enseignant)
        return {vue.nom};
    return Montree(seine, vue).Enseignants();
}

// Whose mark tells that what is shown of a session was not held: not that of another group.
QStringList Concernes(const Seine& seine, const Vue& vue)
{
    if (vue.genre == Vue::Salle)
        return {vue.nom};
    return (vue.genre == Vue::Enseignant ? QStringList() : seine.Salles()) + Montree(seine, vue).Enseignants();   // he and his colleagues
}
}

Constats Constats::Lire(const Base& base, const Semaine& semaine)
{
    Constats constats{Absences_De_La_Semaine(base, semaine), Rattrapages_Prevus(base, semaine),
        Lire_Constats(base, semaine, QStringLiteral("Présence"), {"Nom"}),
        Lire_Constats(base, semaine, "AbsenceG", {"Salle", "Enseignant1"})};
    std::ranges::stable_sort(constats.rattrapages, {}, [](const SeanceDeDate& seance) { return Base::Plier(seance.classe); });
    return constats;
}

bool Constats::Est_Remplacee(const Semestre& semestre, int rang) const
{
    const auto a_sa_place = [&](const SeanceDeDate& autre) {
        return autre.position == semestre[rang].position && Base::Egaux(autre.classe, semestre[rang].classe);
    };
    if (std::ranges::none_of(rattrapages, a_sa_place))
        return false;
    const Seine lecon = semestre.Lire(rang);
    const auto note = [&](const QString& nom) {
        const std::pair cle(Base::Plier(nom), semestre[rang].position.Code());
        return std::ranges::any_of(presences.values(cle) + absences_globales.values(cle), [&](const Marque& marque) {
            return marque.seance.classes.isEmpty() || marque.seance.classes.contains(Base::Plier(semestre[rang].classe));
        });
    };
    return std::ranges::none_of(lecon.Enseignants(), note) && std::ranges::none_of(absences, [&](const SeanceDeDate& absence) {
        return a_sa_place(absence) && Pointages::Vise(absence.seine, lecon);
    });
}

std::vector<SeanceDeDate> Constats::Seances_De(
    const Semestre& semestre, const Vue& vue, const Semaine& semaine, const Position& place) const
{
    const Cellule& cellule = semaine[place];
    if (cellule.Vide())
        return {};
    const bool jointe = vue.genre == Vue::Enseignant || vue.genre == Vue::Salle;
    std::vector<SeanceDeDate> seances;
    if (!jointe)
        seances.push_back({vue.genre == Vue::Classe ? vue.nom : cellule.seine.Nom_Classe(), place, cellule.seine});
    if (cellule.RattrapageL) {
        const auto commun = [&](const SeanceDeDate& autre) {
            return !Concerne(vue, autre) && !cellule.seine.Salle().isEmpty() && autre.seine.Partage(cellule.seine);
        };
        for (const SeanceDeDate& rattrapage : rattrapages)
            if (rattrapage.position == place && (jointe ? Concerne(vue, rattrapage) : commun(rattrapage)))
                seances.push_back(rattrapage);
    }
    if (cellule.RattrapageL || !jointe)
        return seances;

    for (const int rang : semestre.De(vue.genre == Vue::Salle ? Semestre::Salle : Semestre::Enseignant, vue.nom))
        if (semestre[rang].position.jour == place.jour && !Est_Remplacee(semestre, rang))
            seances.push_back({semestre[rang].classe, semestre[rang].position, semestre.Lire(rang)});
    // Sessions of one place that start at different times are shown apart, each as it is stored; those of one start may be joined.
    const auto debut = [](const SeanceDeDate& seance) { return seance.seine[Seine::Debut]; };
    auto a_part = std::ranges::find(seances, cellule.seine, &SeanceDeDate::seine);
    if (a_part == seances.end() && std::ranges::find(seances, place, &SeanceDeDate::position) == seances.end())
        a_part = std::ranges::find(seances, cellule.seine[Seine::Debut], debut);
    const bool entiere = a_part == seances.end() || !cellule.Groupe;
    const Position stockee = entiere ? place : a_part->position;
    std::erase_if(seances, [&](const SeanceDeDate& seance) {
        return seance.position != stockee || (!entiere && seance.seine[Seine::Debut] != cellule.seine[Seine::Debut]);
    });
    return seances;
}

QHash<QString, std::vector<Repere>> Constats::Rangees(const Semestre& semestre, const std::vector<SeanceDeDate>& seances) const
{
    QHash<QString, std::vector<Repere>> rangees;
    for (const SeanceDeDate& seance : seances)
        for (const auto& [qui, noms] :
            {std::pair(Semestre::Enseignant, seance.seine.Enseignants()), {Semestre::Salle, seance.seine.Salles()}})
            for (const QString& nom : noms) {
                std::vector<Repere>& siennes = rangees[Base::Plier(nom)];
                for (const int rang : semestre.De(qui, nom))
                    if (semestre[rang].position == seance.position)
                        siennes.push_back(Repere::De(semestre[rang].classe, semestre[rang].horaire));
                for (const SeanceDeDate& rattrapage : rattrapages)
                    if (rattrapage.position == seance.position && SeancesPrevues::Nomme(rattrapage.seine, {}, {qui, nom}))
                        siennes.push_back(Repere::De(rattrapage.classe, rattrapage.seine.Horaire()));
            }
    return rangees;
}

bool Constats::Perimee(const Semestre& semestre, const Vue& vue, const Semaine& semaine, const Position& place) const
{
    if (vue.genre != Vue::Classe)
        return false;   // the other views show what is stored for several classes
    Ecriture::Cle cle = Ecriture::Cle::De(vue, vue.nom, place);
    const auto rattrapage
        = std::ranges::find_if(rattrapages, [&](const SeanceDeDate& autre) { return autre.position == place && Concerne(vue, autre); });
    if (semaine[place].RattrapageL != (rattrapage != rattrapages.end()))
        return true;
    if (rattrapage != rattrapages.end()) {
        cle.table = Ecriture::Ratrap;
        cle.date = semaine.Date(place);
        return semaine.Ligne_Lue(cle) != rattrapage->seine;
    }
    const int rang = semestre.Trouver(vue.nom, place);
    return semaine.Ligne_Lue(cle) != (rang < 0 ? std::nullopt : std::optional(semestre.Lire(rang)));
}

bool Constats::A_Change(const Marques& marques, const Semestre& semestre, const Vue& vue, const Position& place) const
{
    const auto est_la = [&](const auto& seance) { return seance.position == place; };
    return vue.genre == Vue::Enseignant && marques.contains({Base::Plier(vue.nom), place.Code()})
        && std::ranges::none_of(semestre.De(Semestre::Enseignant, vue.nom), [&](int rang) { return est_la(semestre[rang]); })
        && std::ranges::none_of(rattrapages, [&](const SeanceDeDate& autre) { return est_la(autre) && Concerne(vue, autre); });
}

void Constats::Marquer(const Semestre& semestre, const Vue& vue, Semaine& semaine, const std::array<int, 8>& alternances) const
{
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            const Position place{semaine.Jour(colonne), rangee};
            if (semaine.Marque(place) == Icone::Absence)
                semaine.Marque(place) = Icone::Aucune;
            Cellule& cellule = semaine[place];
            cellule.Presence = cellule.Vide() && A_Change(presences, semestre, vue, place);
            cellule.Blocs_Absents = 0;
            cellule.Absence_Globale = cellule.Vide() && A_Change(absences_globales, semestre, vue, place);
            for (const SeanceDeDate& seance : Seances_De(semestre, vue, semaine, place)) {
                // A record may be about any part of the session.
                SeancePointee ou{{}, {}, seance.position, {}, seance.seine.Horaire().value_or(cellule.Horaire())};
                ou.rangees = Rangees(semestre, {seance});
                if (vue.genre == Vue::Enseignant && place == ou.position)
                    ou.partant = vue.nom;
                // Who has his part in the other week may be with another class on this date, and a room taken by one.
                const int alternance = cellule.RattrapageL || vue.genre == Vue::Enseignant ? 0 : alternances[size_t(place.jour)];
                const Seine tenue = alternance ? De_La_Semaine(seance.seine, alternance) : seance.seine;
                const auto d_une_classe = [&](const QString& nom, const Repere& marque, bool qu_il_a) {
                    return std::ranges::any_of(semestre.De(Semestre::Enseignant, nom), [&](int rang) {
                        return semestre[rang].position == seance.position && marque.classes.contains(Base::Plier(semestre[rang].classe))
                            && (Bloc_Donne(semestre.Lire(rang), nom, alternance) >= 0) == qu_il_a;
                    });
                };
                const auto la_sienne = [&](const QString& nom, const Repere& marque) {
                    if (!ou.Concernee(nom, marque))
                        return false;
                    const bool nommee = marque.classes.contains(Base::Plier(seance.classe));
                    if (tenue.Nomme_Enseignant(nom) || tenue.Nomme_Salle(nom))   // unless he has swapped weeks with a colleague
                        return nommee || alternance == 0 || !d_une_classe(nom, marque, false);
                    return nommee && !d_une_classe(nom, marque, true);   // older marks name the classes of both weeks
                };
                const auto note = [&](const Marques& notes, const QStringList& noms) {
                    return std::ranges::any_of(noms, [&](const QString& nom) {
                        const auto [premiere, fin] = notes.equal_range({Base::Plier(nom), ou.position.Code()});
                        return std::any_of(premiere, fin, [&](const Marque& marque) { return la_sienne(nom, marque.seance); });
                    });
                };
                cellule.Presence |= note(presences, Presents(seance.seine, vue));
                cellule.Absence_Globale |= note(absences_globales, Concernes(seance.seine, vue));
            }
        }
    }
    // An absence of another group than the first does not tell the subject that a room's cell shows.
    const auto montree = [&](const SeanceDeDate& absence) {
        const QString& matiere = absence.seine.Matiere();
        return matiere.isEmpty() || Base::Egaux(semaine[absence.position].Matiere, matiere);
    };
    for (const SeanceDeDate& absence : absences)
        if (Est_Montree(vue, semaine, absence) && (vue.genre != Vue::Salle || montree(absence))) {
            semaine.Marque(absence.position) = Icone::Absence;
            semaine[absence.position].Blocs_Absents |= Pointages::Blocs_Absents(Montree(absence.seine, vue));
        }
}

bool Concerne(const Vue& vue, const SeanceDeDate& seance)
{
    if (vue.genre == Vue::Classe)
        return Base::Egaux(seance.classe, vue.nom);
    return vue.genre == Vue::Enseignant ? seance.seine.Nomme_Enseignant(vue.nom)
                                        : vue.genre == Vue::Salle && seance.seine.Nomme_Salle(vue.nom);
}

bool Est_Montree(const Vue& vue, const Semaine& semaine, const SeanceDeDate& absence)
{
    const Cellule& cellule = semaine[absence.position];
    return Concerne(vue, absence)
        && (vue.genre == Vue::Enseignant || !cellule.RattrapageL || Pointages::Vise(absence.seine, cellule.seine));
}
