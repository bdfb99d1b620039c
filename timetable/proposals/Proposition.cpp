#include "timetable/proposals/Proposition.h"

#include "timetable/proposals/Regles.h"

#include <algorithm>

namespace
{
// A common session that others have is joined, or it is another one. Under its subject, the proposed one would pass for it.
Placement A_Part(const Position& position, const Creneau& creneau, Seine seine)
{
    seine.Poser_Matiere(0, QStringLiteral("\\"));   // no subject is called so, and a session may have none
    return {.seine = seine, .position = position, .creneau = creneau};
}
}

// The proposals for a teacher need no check against each other: none starts before all that is earlier in its day has ended. Only common
// sessions may come later, which the class has joined or for which a hall was free there.
void Proposition::Proposer(const Poser& poser)
{
    while (Rejoindre(poser)) {}
    std::array<int, Semaine::jours> restes;
    restes.fill(plan.Quota_Journalier());
    if (choix.scolaire && vue.genre == Vue::Classe && Regles::Midi_Libre(choix.grille))
        Parcourir(restes, true, poser);   // what would leave a hole waits until nothing else is left
    Parcourir(restes, false, poser);
}

void Proposition::Parcourir(std::array<int, Semaine::jours>& restes, bool sans_trou, const Poser& poser)
{
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        int &Reste_Jour = restes[size_t(colonne)], Heure_Proposition = 0;
        for (int rangee = 1; rangee <= semaine.Nb_Seances[size_t(colonne)] && Reste_Jour > 0; ++rangee) {
            const Position position{semaine.Jour(colonne), rangee};
            const Cellule& cellule = semaine[position];
            if (cellule.Vide() && cellule.Debut >= Heure_Proposition && !(choix.scolaire && Regles::Pause_Scolaire(position, choix.grille))
                && !(sans_trou && Regles::Laisse_Un_Trou(position, Heure_Proposition, choix.grille)))
                if (const std::optional<Seine> seine = Chercher(position, Reste_Jour, poser)) {
                    poser(position, *seine);
                    while (vue.genre == Vue::Enseignant && seine->Est_Commune() && Rejoindre(poser)) {}
                }
            if (!cellule.Vide())
                Heure_Proposition = std::max(Heure_Proposition, cellule.Horaire().fin());
        }
    }
}

// A class joins the common session that another one has already, instead of booking the teacher a second time.
bool Proposition::Rejoindre(const Poser& poser)
{
    const SeancesPrevues prevues(verification.Seances().Stockees(), semaine);
    for (int rang = 0; rang < int(plan.Lignes().size()); ++rang) {
        const LigneDido& ligne = plan.Lignes()[size_t(rang)];
        if (ligne.reste <= 0 || !ligne.etude.Communs || ligne.etude.Module.trimmed().isEmpty())
            continue;
        const SeancesPrevues::Qui classe{Semestre::Classe, ligne.classe};
        for (const SeancesPrevues::Prise& prise : prevues.De({Semestre::Matiere, ligne.etude.Module})) {
            const Position& place = prise.position;
            Seine seine = prevues.Lire(prise);
            const bool montree = semaine.Contient(place) && place.rangee <= semaine.Nb_Seances[size_t(semaine.Colonne(place.jour))]
                && (vue.genre == Vue::Classe ? semaine[place].Vide() : seine.Nomme_Enseignant(vue.nom));
            if (!montree || !ligne.Se_Partage(seine) || (!ligne.etude.PrefJ.isEmpty() && ligne.etude.PrefJ != place.Jour())
                || !prevues.A_La_Place(classe, place).empty() || !prevues.Occupations(classe, place.jour, *seine.Horaire()).empty()
                || !A_Sa_Place(ligne.classe, prevues, prise))
                continue;
            seine.Poser_Classe(ligne.classe);
            poser(place, seine);
            plan.Placer(rang);
            return true;
        }
    }
    return false;
}

// Classes of one category attend a lecture together, as many as its room holds.
bool Proposition::A_Sa_Place(const QString& classe, const SeancesPrevues& prevues, const SeancesPrevues::Prise& commune) const
{
    const auto categorie = [&](const QString& nom) {
        const TablesSaisie::Classe* connue = tables.Trouver_Classe(nom);
        return connue ? connue->categorie : QString();
    };
    const Seine seine = prevues.Lire(commune);
    QStringList ensemble(classe);
    for (const SeancesPrevues::Prise& autre : prevues.A_La_Place({{Semestre::Matiere, seine.Matiere()}}, commune.position))
        if (seine.Partage(prevues.Lire(autre)))
            ensemble << autre.classe;
    return Base::Egaux(categorie(classe), categorie(commune.classe)) && !tables.Trop_Petite(seine.Salle(), ensemble);
}

// A line that prefers the day is free of its quota, and widens it even when it does not fit.
std::optional<Seine> Proposition::Chercher(const Position& position, int& Reste_Jour, const Poser& poser)
{
    const QString jour = position.Jour();
    for (std::optional<int> rang = plan.Prendre_Ligne_Dido(jour, -1); rang; rang = plan.Prendre_Ligne_Dido(jour, *rang + 1)) {
        const LigneDido& ligne = plan.Lignes()[size_t(*rang)];
        if (!ligne.etude.PrefJ.isEmpty())
            ++Reste_Jour;
        std::optional<Seine> seine = Essayer(position, ligne);
        if (!seine)
            continue;
        const std::optional<Placement> amphi = Chercher_Amphi(position, ligne);
        plan.Placer(*rang);
        if (amphi && amphi->position != position) {
            poser(amphi->position, amphi->seine);
            continue;
        }
        --Reste_Jour;
        return amphi ? amphi->seine : seine;
    }
    return {};
}

std::optional<Seine> Proposition::Essayer(const Position& position, const LigneDido& ligne) const
{
    if (ligne.etude.Module.trimmed().isEmpty() || Regles::Creneau_Interdit(position, ligne, choix.grille.Duree_Seance))
        return {};
    const Cellule& cellule = semaine[position];
    const Creneau creneau{cellule.Debut, ligne.Duree() > 0 ? ligne.Duree() : cellule.Duree};
    if (choix.scolaire && Regles::Deborde(position, creneau, choix.grille, semaine.Nb_Seances[size_t(semaine.Colonne(position.jour))]))
        return {};
    std::optional<Seine> seine
        = vue.genre == Vue::Classe ? Proposer_Classe(position, creneau, ligne) : Proposer_Enseignant(position, creneau, ligne);
    if (!seine || !verification.Verifier_Classe(ligne.classe, position, creneau).isEmpty()
        || verification.Verifier_Placement(A_Part(position, creneau, *seine)))
        return {};
    seine->Poser_Horaire(creneau);
    return seine;
}

// Where a common lecture finds a hall, from this place on. Classes that don't fit into its room would have it again, with a teacher who is
// paid.
std::optional<Placement> Proposition::Chercher_Amphi(const Position& depuis, const LigneDido& ligne) const
{
    if (choix.amphis.isEmpty() || !ligne.etude.Communs || !ligne.etude.Salle.isEmpty())
        return {};
    const std::vector<Position> places = semaine.Places();
    for (auto place = std::ranges::find(places, depuis); place != places.end(); ++place) {
        if (!semaine[*place].Vide() || !(ligne.etude.PrefJ.isEmpty() || ligne.etude.PrefJ == place->Jour())
            || (choix.scolaire && Regles::Pause_Scolaire(*place, choix.grille)))
            continue;
        if (std::optional<Seine> seine = Essayer(*place, ligne))
            for (const QString& amphi : choix.amphis) {
                seine->Poser_Salle(0, amphi);
                if (verification.Verifier_Salle(amphi, A_Part(*place, *seine->Horaire(), *seine)).isEmpty())
                    return Placement{.seine = *seine, .position = *place, .creneau = *seine->Horaire()};
            }
    }
    return {};
}

std::optional<Seine> Proposition::Proposer_Classe(const Position& position, const Creneau& creneau, const LigneDido& ligne) const
{
    if (Regles::Matiere_Dans_Journee(semaine, position.jour, ligne.etude.Module))
        return {};
    for (Position autre{position.jour, 1}; autre.rangee <= Semaine::rangees; ++autre.rangee)
        if (semaine[autre].Couvre(creneau))
            return {};
    const QString enseignant = Choisir_Enseignant_Dido(position, creneau, ligne);
    if (enseignant.isEmpty() && choix.RefEns && !ligne.etude.Nommes().isEmpty())   // a line without teachers has nobody's wishes to meet
        return {};
    return ligne.Seance(enseignant);
}

// Only into places that he accepts. The placement check of this view leaves out the teacher's refusals and pedagogical day.
std::optional<Seine> Proposition::Proposer_Enseignant(const Position& position, const Creneau& creneau, const LigneDido& ligne) const
{
    const QString& matiere = ligne.etude.Module;
    if (!verification.Enseignants().Accepte(vue.nom, position)
        || Regles::Heures_Matiere_Journee(semaine, position.jour, matiere, creneau.duree)
        || Regles::Classe_Matiere_Dans_Journee(semaine, position.jour, ligne.classe, matiere)
        || !verification.Verifier_Enseignant(vue.nom, A_Part(position, creneau, ligne.Seance(vue.nom))).isEmpty())
        return {};
    return ligne.Seance(vue.nom);
}

// The first who is free and willing. Where wishes don't count, the main teacher otherwise: the placement check then refuses him.
QString Proposition::Choisir_Enseignant_Dido(const Position& position, const Creneau& creneau, const LigneDido& ligne) const
{
    const Disponibilites& enseignants = verification.Enseignants();
    for (const QString& nom : ligne.etude.Nommes()) {
        if ((!choix.RefEns || enseignants.Accepte(nom, position))
            && verification.Verifier_Enseignant(nom, A_Part(position, creneau, ligne.Seance(nom))).isEmpty())
            return nom;
    }
    return choix.RefEns ? QString() : ligne.etude.Enseignants[0];
}
