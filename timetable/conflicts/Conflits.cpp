#include "timetable/conflicts/Conflits.h"

#include "common/school/OccupationExamens.h"
#include "common/school/Pointages.h"
#include "common/sessions/Partage.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <algorithm>
#include <map>

namespace
{
// On the dates of the shown week.
std::vector<Engagement> Examens_De(const Contexte& contexte, const Semaine& semaine)
{
    std::vector<Engagement> examens;
    for (const SessionExamens& session : SessionExamens::Simultanees(contexte, std::ranges::min(semaine.dates)))
        for (const Engagement& examen : session.Engagements())
            if (std::ranges::count(semaine.dates, examen.date))
                examens.push_back(examen);
    return examens;
}

bool Se_Croisent(const std::optional<Creneau>& a, const std::optional<Creneau>& b)
{
    return a && b && a->Chevauche(*b);
}

void Retenir(QString& message, const QString& trouve)
{
    if (!trouve.isEmpty())
        message = trouve;
}
}

int Duree_Stockee(const Cellule& cellule)
{
    const int duree = Nombres::Entier(cellule.seine[Seine::Duree]);
    return duree > 0 && duree < Creneau::minuit ? duree : cellule.Duree;
}

bool Exemptes::Contient(const QString& autre, const Position& position) const
{
    return Base::Egaux(autre, classe) || (position == origine && ::Contient(communes, autre));
}

QString Conflit::Texte() const
{
    const bool deux = !Message_Conflit.isEmpty() && !Message_Conflit_Classe.isEmpty();
    return Message_Conflit + (deux ? "\n" : "") + Message_Conflit_Classe;
}

QString Verification::Enseignant_En_Cours(const QString& enseignant, const QString& classe) const
{
    return Traduit("%1 a déjà %2 à cette heure.")
        .arg(noms.Traduire_Nom(enseignant, Noms::Enseignant), noms.Traduire_Nom(classe, Noms::Classe));
}

QString Verification::Classe_Prise(const QString& classe) const
{
    return Traduit("%1 est déjà occupée à cette heure.").arg(noms.Traduire_Nom(classe, Noms::Classe));
}

// Make-up sessions come first, each over the lesson that its class has at that place. A lesson that was missed frees its room.
std::vector<Engagement> Verification::Occupations(const std::optional<SeancesPrevues::Qui>& qui, int jour, const Creneau& creneau) const
{
    std::vector<Engagement> prises;
    for (const SeanceDeDate& rattrapage : rattrapages)
        if (rattrapage.Chevauche(jour, creneau) && (!qui || SeancesPrevues::Nomme(rattrapage.seine, rattrapage.classe, *qui)))
            prises.push_back(rattrapage.Engager(Alternance(jour)));
    for (const Engagement& datee : datees)
        if (datee.position.jour == jour && Se_Croisent(datee.horaire, creneau)
            && (!qui || SeancesPrevues::Nomme(datee.seine, datee.classe, *qui)))
            prises.push_back(datee);
    for (const SeancesPrevues::Prise& prise : seances.Occupations(qui, jour, creneau))
        if (!jours[size_t(jour)].Est_Remplacee(prise.classe, prise.position))
            prises.push_back(Lecon(prise));
    return prises;
}

Engagement Verification::Lecon(const SeancesPrevues::Prise& prise) const
{
    const Seine seine = seances.Lire(prise);
    const JourTenu& jour = jours[size_t(prise.position.jour)];
    return {prise.classe, prise.position, seine.Horaire(), jour.Sans_Les_Salles_Libres(prise.classe, prise.position, seine), jour.semaine};
}

QString Verification::Prise_Par(Semestre::Qui qui, const QString& nom, const Placement& placement) const
{
    const Exemptes exemptes = Exempter(placement);
    const int semaine = Alternance(placement.position.jour);
    std::vector<Engagement> voulues{{vue.nom, placement.position, placement.creneau, placement.seine, semaine}};
    for (const SeanceDeClasse& compagne : placement.compagnes)
        voulues.push_back({compagne.classe, placement.position, placement.creneau, compagne.seine, semaine});
    for (const Engagement& autre : Occupations({{qui, nom}}, placement.position.jour, placement.creneau)) {
        const auto gene = [&](const Engagement& voulue) { return voulue.Gene(autre, qui, nom); };
        if (!exemptes.Contient(autre.classe, autre.position) && std::ranges::any_of(voulues, gene)
            && !(placement.avant && gene(*placement.avant)))
            return autre.classe;
    }
    return {};
}

QString Verification::Verifier_Enseignant(const QString& enseignant, const Placement& placement) const
{
    const auto enseigne = [&](const SeanceDeClasse& compagne) { return compagne.seine.Nomme_Enseignant(enseignant); };
    const bool deja_la = placement.avant
        && (placement.avant->seine.Nomme_Enseignant(enseignant)
            || (placement.origine == placement.position && std::ranges::any_of(placement.compagnes, enseigne)));
    const bool exception = placement.saisie && !refus_comptent;
    if (const QString refus = deja_la || exception ? QString() : Verifier_Refus(enseignant, placement.position); !refus.isEmpty())
        return refus;
    const QString classe = Prise_Par(Semestre::Enseignant, enseignant, placement);
    return classe.isEmpty() ? QString() : Enseignant_En_Cours(enseignant, classe);
}

QString Verification::Verifier_Refus(const QString& enseignant, const Position& position) const
{
    if (disponibilites->Jour_Ped(enseignant).Contient(position))
        return Traduit("%1 a sa journée pédagogique à cette heure.").arg(noms.Traduire_Nom(enseignant, Noms::Enseignant));
    if (refus_comptent && disponibilites->Refus(enseignant).Contient(position))
        return Traduit("%1 refuse cette heure.").arg(noms.Traduire_Nom(enseignant, Noms::Enseignant));
    return {};
}

QString Verification::Verifier_Salle(const QString& salle, const Placement& placement) const
{
    const QString classe = Prise_Par(Semestre::Salle, salle, placement);
    return classe.isEmpty()
        ? QString()
        : Traduit("%1 est prise à cette heure par %2.").arg(noms.Traduire_Nom(salle, Noms::Salle), noms.Traduire_Nom(classe, Noms::Classe));
}

QString Verification::Verifier_Classe(const QString& classe, const Position& position, const Creneau& creneau) const
{
    const SeancesPrevues::Qui qui{Semestre::Classe, classe};
    // A class has one row at a place, whatever its time: a teacher's week that is stored must not overwrite it.
    const bool place_prise = vue.Enseignant_Modifiable() && !seances.A_La_Place(qui, position).empty();
    const auto ailleurs = [&](const Engagement& prise) { return !prise.date.isValid() || prise.position != position; };
    return place_prise || std::ranges::any_of(Occupations(qui, position.jour, creneau), ailleurs) ? Classe_Prise(classe) : QString();
}

// The shown class may hold a session at the target: the drop displaces or merges it. Another one, even of the other week, would be
// hidden: the grid has one place for a time. On a date nothing of the other week is held.
QString Verification::Verifier_Classes(const Placement& placement) const
{
    const Position& cible = placement.position;
    const Exemptes exemptes = Exempter(placement);
    const Engagement avant = placement.avant.value_or(Engagement());
    for (const Engagement& autre : Occupations({{Semestre::Classe, vue.nom}}, cible.jour, placement.creneau))
        if (autre.position != cible && autre.position != exemptes.origine && autre.Prend(Semestre::Classe, vue.nom)
            && !Se_Croisent(avant.horaire, autre.horaire))
            return Classe_Prise(vue.nom);
    for (const QString& classe : placement.classes + placement.nouvelles)
        if (!Base::Egaux(classe, vue.nom) && !Classe_Libre(classe, placement, exemptes))
            return Classe_Prise(classe);
    return {};
}

// What the shown teacher has at the target is displaced, but a long session must not run into another of his.
QString Verification::Verifier_Enseignant_Montre(const Placement& placement) const
{
    const Position& cible = placement.position;
    const Engagement voulue{placement.seine.Nom_Classe(), cible, placement.creneau, placement.seine};
    for (const Engagement& autre : Occupations({{Semestre::Enseignant, vue.nom}}, cible.jour, placement.creneau))
        if (autre.position != cible && autre.position != placement.origine && voulue.Gene(autre, Semestre::Enseignant, vue.nom))
            return Enseignant_En_Cours(vue.nom, autre.classe);
    return {};
}

// In a class that is not shown, a session at the target would be overwritten unseen, whatever its time.
bool Verification::Classe_Libre(const QString& classe, const Placement& placement, const Exemptes& exemptes) const
{
    const Position& cible = placement.position;
    const bool reste = placement.origine == cible && !::Contient(placement.nouvelles, classe);
    const Seine sienne = (reste ? Presente(classe, cible) : std::nullopt).value_or(Seine());   // it may be shorter than the shown one
    const auto gene = [&, horaire = sienne.Horaire()](const SeancesPrevues::Prise& prise) {
        return !exemptes.Contient(prise.classe, prise.position) && !Se_Croisent(horaire, seances.Lire(prise).Horaire());
    };
    const auto rattrape = [&](const SeanceDeDate& r) {
        if (!Base::Egaux(r.classe, classe) || exemptes.Contient(r.classe, r.position))
            return false;
        return r.position == cible ? !r.seine.Partage(placement.seine) : r.Chevauche(cible.jour, placement.creneau);
    };
    const auto ailleurs = [&](const Engagement& datee) {
        return Base::Egaux(datee.classe, classe) && datee.position.jour == cible.jour && datee.position != cible
            && Se_Croisent(datee.horaire, placement.creneau);
    };
    const SeancesPrevues::Qui qui{Semestre::Classe, classe};
    return std::ranges::none_of(rattrapages, rattrape) && std::ranges::none_of(datees, ailleurs)
        && std::ranges::none_of(seances.A_La_Place(qui, cible), gene)
        && std::ranges::none_of(seances.Occupations(qui, cible.jour, placement.creneau), gene);
}

Exemptes Verification::Exempter(const Placement& placement) const
{
    if (vue.genre != Vue::Classe)
        return {placement.seine.Nom_Classe()};
    if (vue.Mode_Rattrapage && placement.origine != placement.position)   // a make-up session leaves the weekly one where it is
        return {vue.nom};
    return {vue.nom, placement.seine.Est_Commune() ? placement.classes + placement.partantes : QStringList(), placement.origine};
}

Conflit Verification::Verifier_Placement(const Placement& placement) const
{
    const Seine& seine = placement.seine;
    const Position& position = placement.position;
    const Creneau& creneau = placement.creneau;
    Conflit conflit;
    if (vue.genre == Vue::Matiere)
        return conflit;

    QStringList enseignants = seine.Enseignants(), salles = seine.Salles();
    for (const SeanceDeClasse& compagne : placement.compagnes) {
        enseignants << compagne.seine.Enseignants();
        salles << compagne.seine.Salles();
    }
    enseignants.removeDuplicates();
    salles.removeDuplicates();

    const bool semaine_stockee = vue.Enseignant_Modifiable() && !vue.Montre_Propositions();   // a teacher's, into the timetable
    if (vue.genre != Vue::Enseignant || semaine_stockee)
        for (const QString& enseignant : enseignants)
            Retenir(conflit.Message_Conflit,
                semaine_stockee && Base::Egaux(enseignant, vue.nom) ? Verifier_Enseignant_Montre(placement)
                                                                    : Verifier_Enseignant(enseignant, placement));
    // The dialog that a dropped make-up session opens asks for another room.
    if (vue.genre != Vue::Salle && !(vue.Mode_Rattrapage && placement.origine != position))
        for (const QString& salle : salles)
            Retenir(conflit.Message_Conflit_Classe, Verifier_Salle(salle, placement));

    if (vue.genre != Vue::Classe)
        Retenir(conflit.Message_Conflit_Classe, Verifier_Classe(seine.Nom_Classe(), position, creneau));
    else if (!conflit)
        conflit.Message_Conflit_Classe = Verifier_Classes(placement);
    return conflit;
}

Placement Verification::Preparer_Deplacement(const std::optional<Position>& origine, const Cellule& cellule) const
{
    Placement placement{.seine = cellule.seine, .position = {}, .creneau = {}, .origine = origine};
    if (!origine)
        return placement;
    placement.classes = Lister_Classes_Seance(*origine, cellule);
    if (!vue.Mode_Rattrapage)
        placement.compagnes = Compagnes(*origine, cellule);
    for (const SeanceDeClasse& compagne : placement.compagnes)
        if (!Contient(placement.classes, compagne.classe))
            placement.classes << compagne.classe;
    return placement;
}

Placement Verification::Preparer_Saisie(
    const Position& position, const Cellule& avant, const Cellule& apres, const QStringList& communes, const QStringList& partantes) const
{
    Placement placement{.seine = apres.seine,
        .position = position,
        .creneau = apres.Horaire(),
        .origine = position,
        .partantes = partantes,
        .saisie = true};
    const QStringList tenantes = Tenantes(position, avant.seine) + Tenantes(position, apres.seine);
    for (const QString& classe : communes)
        (Contient(tenantes, classe) ? placement.classes : placement.nouvelles) << classe;
    const std::vector<SeancesPrevues::Prise> lecon = seances.A_La_Place({{Semestre::Classe, vue.nom}}, position);
    if (vue.Mode_Rattrapage && !lecon.empty())   // it stands over that
        placement.avant = Lecon(lecon.front());
    else if (!vue.Mode_Rattrapage && !avant.Vide())
        placement.avant = Engagement{vue.nom, position, avant.Horaire(), avant.seine};
    return placement;
}

std::vector<SeanceDeClasse> Verification::Compagnes(const Position& position, const Cellule& cellule) const
{
    if (vue.genre != Vue::Classe || !cellule.seine.Est_Commune())
        return {};
    std::vector<SeanceDeClasse> ensemble{{vue.nom, cellule.seine}};
    QStringList classes{vue.nom};
    const std::vector<SeancesPrevues::Prise> ici = seances.A_La_Place({}, position);
    for (size_t rang = 0; rang < ensemble.size(); ++rang)
        for (const SeancesPrevues::Prise& prise : ici) {
            if (Contient(classes, prise.classe) || !ensemble[rang].seine.Partage(seances.Lire(prise)))
                continue;
            classes << prise.classe;
            ensemble.push_back({prise.classe, seances.Lire(prise)});
        }
    ensemble.erase(ensemble.begin());
    return ensemble;
}

QStringList Verification::Tenantes(const Position& position, const Seine& seine) const
{
    std::map<QString, SeanceDeClasse> presentes;   // by folded class; a make-up session lies over the weekly one
    for (const SeanceDeDate& rattrapage : rattrapages)
        if (rattrapage.position == position)
            presentes.try_emplace(Base::Plier(rattrapage.classe), rattrapage.classe, rattrapage.seine);
    for (const SeancesPrevues::Prise& prise : seances.A_La_Place({}, position))
        presentes.try_emplace(Base::Plier(prise.classe), prise.classe, seances.Lire(prise));

    const bool nommee = !seine.Salles().isEmpty() || !seine.Enseignants().isEmpty();   // many classes have a subject at the same hour
    // Short sessions may follow each other in one row.
    const auto a_la_suite
        = [&](const Seine& autre) { return seine.Horaire() && autre.Horaire() && !seine.Horaire()->Chevauche(*autre.Horaire()); };
    QStringList classes;
    for (const auto& [pliee, presente] : presentes)
        if (!Base::Egaux(presente.classe, vue.nom)
            && ((nommee && !a_la_suite(presente.seine) && Partage::Pareilles(presente.seine, seine)) || presente.seine.Partage(seine)))
            classes << presente.classe;
    return classes;
}

QStringList Verification::Lister_Classes_Seance(const Position& position, const Cellule& cellule) const
{
    QStringList classes;
    const QString salle = cellule.seine.Salle();
    const auto tient = [&](const Seine& autre) {
        return autre.Partage(cellule.seine) && (!salle.isEmpty() || Partage::Pareilles(autre, cellule.seine));
    };
    if (cellule.RattrapageL) {
        for (const SeanceDeDate& rattrapage : rattrapages)
            if (rattrapage.position == position && tient(rattrapage.seine))
                classes << rattrapage.classe;
    } else {
        const auto qui = salle.isEmpty() ? std::nullopt : std::optional(SeancesPrevues::Qui{Semestre::Salle, salle});
        for (const SeancesPrevues::Prise& prise : seances.A_La_Place(qui, position))
            if (tient(seances.Lire(prise)))
                classes << prise.classe;
    }
    classes.sort(Qt::CaseInsensitive);
    return classes;
}

std::optional<Seine> Verification::Presente(const QString& classe, const Position& position) const
{
    const std::vector<SeancesPrevues::Prise> prises = seances.A_La_Place({{Semestre::Classe, classe}}, position);
    return prises.empty() ? std::nullopt : std::optional(seances.Lire(prises.front()));
}

std::optional<Engagement> Verification::Tenue(const QString& classe, const Position& position) const
{
    for (const Engagement& seance : Occupations({{Semestre::Classe, classe}}, position.jour, {0, Creneau::minuit}))
        if (seance.position == position && !seance.date.isValid())
            return seance;
    return {};
}

std::optional<Seine> Verification::Stockee(const Ecriture::Cle& cle) const
{
    if (cle.table == Ecriture::Emplois)
        return seances.Stockee(cle.classe, cle.position);
    for (const SeanceDeDate& rattrapage : rattrapages)
        if (rattrapage.position == cle.position && Base::Egaux(rattrapage.classe, cle.classe))
            return rattrapage.seine;
    return {};
}

Icones Verification::Indiquer_Placements(const Semaine& semaine, const Position& origine) const
{
    Icones icones = semaine.icones;
    const Cellule& pressee = semaine[origine];
    if (pressee.Vide())
        return icones;

    Placement placement = Preparer_Deplacement(origine, pressee);
    const QString& premier = pressee.seine.Enseignant();
    const Masques souhaits = disponibilites->Souhaits(premier);
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= semaine.Nb_Lignes(); ++rangee) {
            placement.position = {semaine.Jour(colonne), rangee};
            placement.creneau = {semaine[placement.position].Debut, Duree_Stockee(pressee)};
            Icone& icone = icones[size_t(colonne)][size_t(rangee - 1)];
            if (Verifier_Placement(placement))
                icone = Icone::Conflit;
            else if (!premier.isEmpty()
                && (souhaits.Contient(placement.position) || disponibilites->Est_Propose(premier, placement.position)))
                icone = Icone::Souhait;
        }
    return icones;
}

const SeancesDatees& Conflits::Datees(int tranche)
{
    return datees[tranche].Lire(contexte.base, {"Ratrap", "Abscence", "Tranche"},
        [&] { return SeancesDatees::Lire(contexte.base, tranche, contexte.etablissement.Premier_Jour); });
}

std::shared_ptr<const TablesSaisie> Conflits::Tables()
{
    return tables.Lire(contexte.base, {"Matière", "Enseignant", "Salle", "Classe", "Etudiant", "Pl_Etude"},
        [&] { return std::make_shared<const TablesSaisie>(contexte.base); });
}

std::shared_ptr<const PlansEtudes> Conflits::Plans()
{
    return plans.Lire(
        contexte.base, {"Pl_Etude", "Affectations", "Enseignant"}, [&] { return std::make_shared<const PlansEtudes>(contexte.base); });
}

int Conflits::Periode_Du_Plan(int tranche)
{
    return Calendrier::Semestre_Du_Plan(
        tranches.Lire(contexte.base, {"Tranche"}, [&] { return Calendrier::Tranches(contexte.base); }), tranche);
}

Verification Conflits::Ouvrir(const Vue& vue, const Semaine& semaine, bool seul)
{
    repertoire.Relever(contexte.base);
    Verification verification(
        vue, contexte, SeancesPrevues(contexte.semestres.Lire(contexte.base, vue), semaine), Enseignants(vue.tranche));
    verification.refus_comptent = RefEns;
    if (vue.Mode_Rattrapage) {
        const std::vector<Calendrier::Tranche> periodes = Calendrier::Tranches(contexte.base);
        for (const QDate& date : semaine.dates)
            verification.jours[size_t(date.dayOfWeek())] = JourTenu(periodes, date, contexte.etablissement.Premier_Jour);
        verification.rattrapages = Rattrapages_Prevus(contexte.base, semaine);
        for (const SeanceDeDate& rattrapage : verification.rattrapages)
            verification.jours[size_t(rattrapage.position.jour)].Noter_Rattrapage(rattrapage.classe, rattrapage.position);
        for (const SeanceDeDate& absence : Absences_De_La_Semaine(contexte.base, semaine))
            verification.jours[size_t(absence.position.jour)].Noter_Absence(absence.classe, absence.position, absence.seine);
        verification.datees = Examens_De(contexte, semaine);
    } else if (seul) {
        verification.datees = Datees(vue.tranche).A_Venir();
    }
    return verification;
}
