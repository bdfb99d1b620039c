#include "timetable/editing/Edition.h"

#include "common/run/Numerotes.h"
#include "common/school/Anomalies.h"
#include "common/sessions/Partage.h"
#include "platform/Traduction.h"
#include "timetable/attendance/PartsPointees.h"
#include "timetable/editing/Fusion.h"
#include "timetable/editing/Sauvegarde.h"
#include "timetable/entry/Saisie.h"

#include <algorithm>
#include <map>

namespace
{
// Everything travels but the start, which is that of the new place, and an absence, which stays marked at the old one.
Cellule Copier_Seance(const Cellule& cible, Cellule source)
{
    source.Debut = cible.Debut;
    source.Blocs_Absents = 0;
    source.seine.Poser_Debut(cible.Debut);
    return source;
}

// The row would be stored as it is.
bool Sans_Effet(const Ecriture::Cle& cle, const Ecriture& ecriture)
{
    if (!ecriture.seine || !ecriture.avant)
        return !ecriture.seine && !ecriture.avant;
    const auto ligne = [&](const Seine& seine) { return ColonnesSeance::Valeurs(seine, cle.classe, cle.position, cle.tranche); };
    return cle.table != Ecriture::Ratrap && ligne(*ecriture.seine) == ligne(*ecriture.avant);   // a make-up has its test mark besides
}

// What another class has at a place once the session there goes from `avant` to `apres`. After a merge it attends a part of that only,
// beside what is its own: when the weeks or groups change, it keeps both.
std::optional<Seine> Suivre(const std::optional<Seine>& sienne, const Seine& avant, const std::optional<Seine>& apres)
{
    if (!sienne || Partage::Pareilles(*sienne, avant) || !sienne->Partage(avant))
        return apres;
    const bool autre_forme = apres && apres->Forme().code != avant.Forme().code;
    Seine suivie = *sienne;
    for (const Partie& partie : avant.Forme().Parties())
        if (const Seine::Bloc bloc = avant.Lire_Bloc(partie.bloc);
            !bloc.matiere.trimmed().isEmpty() && Partage::Meme_Cours(sienne->Lire_Bloc(partie.bloc), bloc))
            suivie.Poser_Bloc(partie.bloc, apres && !autre_forme ? apres->Lire_Bloc(partie.bloc) : Seine::Bloc());
    if (Partage::Parties(suivie).empty())
        return autre_forme ? apres : std::nullopt;
    if (autre_forme)
        return sienne;
    Garder_Ligne(suivie);
    if (apres && apres->Horaire())
        suivie.Poser_Horaire(*apres->Horaire());
    return suivie;
}
}

Cellule Edition::Cellule_Vide(const Position& position) const
{
    return Cellule::Libre(grille.Rangee(position.rangee));
}

void Edition::Ramasser(const Cellule& cellule)
{
    semaine.SeanceTmp = cellule.Vide() ? Cellule() : cellule;
    semaine.SeanceTmp.seine.Poser_Commune(false);
}

// What stood at the target of a drop floats from then on. A session that had to make way keeps floating until it has a place.
void Edition::Deloger(const Cellule& cellule, bool reste)
{
    const bool sans_place = !cellule.Vide() && !reste;
    if (Delogee() && !sans_place)
        return;
    Ramasser(cellule);
    delogee = sans_place;
}

Depot Edition::Deposer_Seance(const std::optional<Position>& source, const Position& cible, bool fusionner, bool insiste)
{
    const Cellule deplacee = source ? semaine[*source] : semaine.SeanceTmp;
    const Cellule avant = semaine[cible];
    if (!semaine.Lue || vue.Mode_Examen() || deplacee.Groupe || !contexte.Peut_Saisir(vue.Mode_Rattrapage)
        || (!source && (vue.Mode_Rattrapage || deplacee.Vide())))
        return {};
    if (source == cible || (vue.Mode_Rattrapage && !avant.Vide())) {
        Ramasser(avant);
        delogee = false;
        return {Depot::Ramassee};
    }
    // A lesson stays in its place, and so does a make-up session that was missed. Any other moves: both would be paid.
    if (vue.Mode_Rattrapage && deplacee.RattrapageL && !deplacee.Absence_Globale && semaine.Marque(*source) != Icone::Absence)
        return Deplacer_Rattrapage(*source, cible);
    if (vue.Mode_Rattrapage)
        return Partage::Parties(deplacee.seine).size() > 1 ? Depot{Depot::En_Parties} : Rattraper(*source, cible);
    // A teacher's week has one row at a place: it can't store what joins several.
    const bool reunies = (fusionner || avant.Dido || deplacee.Dido) && Fusionner(avant, deplacee, vue.genre);
    if (Figee(cible) || (vue.Enseignant_Modifiable() && reunies))
        return {Depot::Conflit, Traduit("Les séances réunies se modifient dans l'emploi de leur classe.")};
    const auto ligne = [&](Seine seine) {
        seine.Poser_Debut(avant.Debut);
        seine.Poser_Commune(false);   // what floats never is
        return ColonnesSeance::Valeurs(seine, seine.Nom_Classe(), cible, vue.tranche);
    };
    if (!source && !reunies && !Delogee() && ligne(deplacee.seine) == ligne(avant.seine))   // a copy of what stands there
        return {Depot::Ramassee};

    const Verification verification = conflits.Ouvrir(vue, semaine);
    Arrivee arrivee = Preparer_Arrivee(verification, source, cible, reunies);
    const Depot objection = Verifier_Arrivee(verification, arrivee, Duree_Stockee(deplacee));
    if (objection.suite == Depot::Conflit || (objection.suite == Depot::Question && !insiste))
        return objection;

    arrivee.cellule.Dido = !arrivee.cellule.Vide() && (avant.Dido || (source && deplacee.Dido));
    const auto attente = semaine.a_ecrire.find(Cle(avant.seine.Nom_Classe(), cible));
    const bool proposee = attente != semaine.a_ecrire.end() && attente->second.proposee;   // the plan will propose it again
    Deplacer(verification, source, cible, arrivee);
    if (!source)
        semaine.SeanceTmp = {};
    Deloger(arrivee.chassee, arrivee.fusionnee || proposee);
    return {Depot::Placee};
}

Depot Edition::Rattraper(const Position& source, const Position& cible, const std::optional<std::vector<int>>& blocs)
{
    const Verification verification = conflits.Ouvrir(vue, semaine);
    Cellule lecon = semaine[source];
    Placement placement = verification.Preparer_Deplacement(source, lecon);
    if (blocs) {
        const Seine sienne = Restreindre_Seance(lecon.seine, *blocs);
        if (Partage::Parties(sienne).empty())
            return {Depot::Conflit, contexte.textes.Texte(Numerote::Part_Sans_Seance)};
        placement.classes = sienne.Est_Commune() ? verification.Tenantes(source, sienne) : QStringList();
        Saisie saisie = Saisie::Lire(sienne, lecon.Horaire());
        saisie.Garder_Semaine(blocs->front() >= Seine::premier_bloc_B);   // a date lies in one week, whichever it is
        saisie.commune = !placement.classes.isEmpty();
        lecon = Ecrire_Seance(lecon, saisie, vue);
        placement.seine = lecon.seine;
    }
    Cellule posee = lecon.Vide() ? Cellule_Vide(cible) : Copier_Seance(semaine[cible], lecon);
    placement.position = cible;
    placement.creneau = {posee.Debut, Duree_Stockee(lecon)};
    if (const Conflit conflit = posee.Vide() ? Conflit() : verification.Verifier_Placement(placement))
        return {Depot::Conflit, conflit.Texte()};
    posee.RattrapageL = true;
    posee.Controlc = posee.Reserve = posee.Presence = posee.Absence_Globale = false;
    semaine[cible] = posee;
    Noter(verification, cible, posee, posee.seine.Est_Commune() ? placement.classes : QStringList());
    return {Depot::A_Saisir};
}

Edition::Arrivee Edition::Preparer_Arrivee(
    const Verification& verification, const std::optional<Position>& source, const Position& cible, bool reunies) const
{
    const Cellule &deplacee = source ? semaine[*source] : semaine.SeanceTmp, &avant = semaine[cible];
    Arrivee arrivee{.cellule = deplacee.Vide() ? Cellule_Vide(cible) : Copier_Seance(avant, deplacee),
        .placement = verification.Preparer_Deplacement(source, deplacee),
        .chassee = avant};
    Cellule& posee = arrivee.cellule;
    Placement& placement = arrivee.placement;
    placement.position = cible;
    placement.creneau = {avant.Debut, Duree_Stockee(deplacee)};
    for (SeanceDeClasse& compagne : placement.compagnes)
        compagne.seine.Poser_Horaire(placement.creneau);
    if (reunies)
        return Fusionner_Arrivee(verification, deplacee, arrivee);

    const std::optional<Seine> lue = semaine.Ligne_Lue(Cle(vue.nom, cible));
    Cellule commune = posee;
    commune.seine.Poser_Commune(true);
    // Put back where the other classes still have it, it is the common session again.
    if (!source && Sans_Effet(Cle(vue.nom, cible), {.seine = commune.seine, .avant = lue})
        && !verification.Tenantes(cible, commune.seine).isEmpty())
        posee = commune;
    // Without a room its teacher tells that it is the lecture of the others, however it came to be here.
    const bool sans_salle = posee.seine.Salles().isEmpty() && !posee.seine.Enseignants().isEmpty();
    if (vue.genre == Vue::Classe && !(lue && lue->Partage(posee.seine)))
        arrivee.rejointes = verification.Tenantes(cible, sans_salle ? commune.seine : posee.seine);
    if (!arrivee.rejointes.isEmpty())
        posee = commune;
    return arrivee;
}

Depot Edition::Verifier_Arrivee(const Verification& verification, const Arrivee& arrivee, int duree) const
{
    const Cellule& posee = arrivee.cellule;
    const Placement& placement = arrivee.placement;
    if (!arrivee.refus.isEmpty())
        return {Depot::Conflit, arrivee.refus};
    if (const Cellule* seconde = Montree_A_Part(placement.position);
        seconde && !posee.Vide() && placement.creneau.Chevauche(seconde->Horaire()))
        return {Depot::Conflit, verification.Enseignant_En_Cours(vue.nom, seconde->seine.Nom_Classe())};
    if (const Conflit conflit = posee.Vide() ? Conflit() : verification.Verifier_Placement(placement))
        return {Depot::Conflit, conflit.Texte()};

    QStringList questions;
    if (!arrivee.rejointes.isEmpty())
        questions << Annoncer_Commune(posee.seine.Salle(), arrivee.rejointes, placement.classes);
    if (duree != placement.creneau.duree)
        questions << Traduit("La séance de %2 minutes en comptera %1 comme l'autre, pour les charges aussi. Les réunir ?")
                         .arg(placement.creneau.duree)
                         .arg(duree);
    if (arrivee.autre_type)
        questions << Traduit("Leurs types diffèrent : une partie comptera comme l'autre, pour les charges aussi. Les réunir ?");
    return {questions.isEmpty() ? Depot::Rien : Depot::Question, questions.join('\n')};
}

// With whom a session would be attended, and whether the room is large enough for all.
QString Edition::Annoncer_Commune(const QString& salle, const QStringList& rejointes, QStringList classes) const
{
    QStringList montrees;
    for (const QString& classe : rejointes)
        montrees << Nom_Montre(contexte, Semestre::Classe, classe);
    const QString question = Traduit("La séance y sera commune avec : %1. Continuer ?").arg(montrees.join(", "));
    if (!Contient(classes, vue.nom))
        classes << vue.nom;
    if (!conflits.Tables()->Trop_Petite(salle, classes + rejointes))
        return question;
    return Dire_Trop_Petite(salle) + '\n' + question;
}

QString Edition::Dire_Trop_Petite(const QString& salle) const
{
    return Traduit("%1 : %2").arg(Nom_Montre(contexte, Semestre::Salle, salle), Traduit("salle trop petite"));
}

Depot Edition::Deplacer_Rattrapage(const Position& source, const Position& cible)
{
    const Semaine avant = semaine;
    const Cellule deplacee = semaine[source];
    if (semaine.Ligne_Lue(Cle(vue.nom, source, true)) && !contexte.utilisateur.Corrige())
        return {Depot::Conflit, contexte.textes.Texte(Numerote::Retrait_Interdit)};

    const Verification prealable = conflits.Ouvrir(vue, semaine);
    Placement placement = prealable.Preparer_Deplacement(source, deplacee);
    placement.position = cible;
    placement.creneau = {avant[cible].Debut, Duree_Stockee(deplacee)};
    const QStringList classes = deplacee.seine.Est_Commune() ? placement.classes : QStringList();
    std::vector<std::pair<Ecriture::Cle, std::optional<Ecriture::Origine>>> origines;
    for (const QString& classe : QStringList{vue.nom} + classes)
        origines.emplace_back(Cle(classe, cible, true), Origine(prealable, Cle(classe, source, true)));
    Effacer(source);   // it is not in its own way
    for (const QString& classe : classes)
        Prevoir(prealable, Cle(classe, source, true), {});
    const Verification verification = conflits.Ouvrir(vue, semaine);
    if (const Conflit conflit = verification.Verifier_Placement(placement)) {
        semaine = avant;
        return {Depot::Conflit, conflit.Texte()};
    }
    Cellule posee = Copier_Seance(avant[cible], deplacee);
    posee.Reserve = posee.Presence = false;
    semaine[cible] = posee;
    Noter(verification, cible, posee, classes);
    for (const auto& [cle, origine] : origines)   // its roll follows it
        if (const auto attente = semaine.a_ecrire.find(cle); attente != semaine.a_ecrire.end())
            attente->second.origine = origine;
    return {Depot::A_Saisir};
}

// The arrival when the dragged session joins the one at the target.
Edition::Arrivee Edition::Fusionner_Arrivee(const Verification& verification, const Cellule& deplacee, Arrivee arrivee) const
{
    Placement& placement = arrivee.placement;
    const Cellule& cible = semaine[placement.position];
    const Cellule fusion = Fusionner(cible, deplacee, vue.genre).value();
    const Seine restee = Fusionner(cible, Sans_Parties(deplacee), vue.genre)->seine,
                jointe = Fusionner(Sans_Parties(cible), deplacee, vue.genre)->seine;
    arrivee.cellule = fusion;
    arrivee.fusionnee = !Perd_Une_Partie(cible.seine, restee);
    if (!arrivee.fusionnee)
        arrivee.chassee = Parties_Perdues(cible, restee);
    arrivee.autre_type = Change_De_Type(cible.seine, restee) || Change_De_Type(deplacee.seine, jointe);
    const auto refuser = [&](const QString& raison) { return Arrivee{{}, {}, raison}; };

    const std::vector<SeanceDeClasse> hotes = verification.Compagnes(placement.position, cible);
    if (!hotes.empty() && !Garde_Ses_Semaines(cible.seine, fusion.seine))
        return refuser(Traduit("Fusion impossible : la séance commune n'aurait plus lieu les mêmes semaines que pour la classe %1.")
                           .arg(Nom_Montre(contexte, Semestre::Classe, hotes.front().classe)));
    for (SeanceDeClasse& compagne : placement.compagnes) {
        const std::optional<Seine> part = Part_Fusionnee(cible, deplacee, compagne.seine);
        if (!part)
            return refuser(Traduit("Fusion impossible : la classe %1 perdrait une partie de sa séance commune.")
                               .arg(Nom_Montre(contexte, Semestre::Classe, compagne.classe)));
        compagne.seine = *part;
    }
    if (vue.genre == Vue::Classe && Perd_Une_Partie(deplacee.seine, jointe))
        return refuser(Traduit("Fusion impossible : la séance déplacée perdrait une de ses parties."));

    placement.creneau.duree = Duree_Stockee(cible);   // both last as long as the target now
    if (vue.genre == Vue::Classe)                     // the other views put classes where its teachers stand
        placement.seine = fusion.seine;               // its parts count in the weeks that they have now
    placement.avant = Engagement{vue.nom, placement.position, cible.Horaire(), cible.seine};
    return arrivee;
}

void Edition::Deplacer(
    const Verification& verification, const std::optional<Position>& source, const Position& cible, const Arrivee& arrivee)
{
    semaine[cible] = arrivee.cellule;
    Noter(verification, cible, arrivee.cellule);
    if (const auto attente = semaine.a_ecrire.find(Cle(vue.nom, cible)); attente != semaine.a_ecrire.end())
        attente->second.rejointes = arrivee.rejointes;
    if (!source)
        return;
    semaine[*source] = Cellule_Vide(*source);
    Noter(verification, *source, semaine[*source]);
    if (!Stockable(arrivee.cellule))
        return;
    for (const auto& [classe, seine] : arrivee.placement.compagnes) {
        Prevoir(verification, Cle(classe, cible), {.seine = seine, .origine = Origine(verification, Cle(classe, *source))});
        Prevoir(verification, Cle(classe, *source), {});
    }
}

void Edition::Modifier(const Position& position, const Cellule& cellule)
{
    if (Figee(position))
        return;
    const Verification verification = conflits.Ouvrir(vue, semaine);
    semaine[position] = cellule;
    Noter(verification, position, cellule);
}

void Edition::Proposer(const Verification& verification, const Position& position, Cellule cellule)
{
    cellule.Dido = true;
    semaine[position] = cellule;
    Noter(verification, position, cellule);
    semaine.a_ecrire.at(Cle(cellule.seine.Nom_Classe(), position)).proposee = true;
}

void Edition::Joindre(const Verification& verification, const Position& position, const Seine& seine)
{
    semaine.a_ecrire[Cle(seine.Nom_Classe(), position)] = {.seine = seine, .verifiee = verification.Seances().Stockees(), .proposee = true};
}

bool Edition::Changed() const
{
    return std::ranges::any_of(semaine.a_ecrire, [](const auto& attente) { return !attente.second.proposee; });
}

// In a teacher's week that is stored, the rows of a joined cell are left alone.
bool Edition::Figee(const Position& position) const
{
    return vue.Enseignant_Modifiable() && semaine[position].Groupe;
}

// A teacher's second row at a place, which stands in the spare cell of the day and is never written.
const Cellule* Edition::Montree_A_Part(const Position& position) const
{
    const Position libre{position.jour, semaine.Nb_Seances[size_t(semaine.Colonne(position.jour))] + 1};
    if (!vue.Enseignant_Modifiable() || libre.rangee > Semaine::rangees || !semaine[libre].Groupe)
        return nullptr;
    const std::optional<Seine> lue = semaine.Ligne_Lue(Cle(semaine[libre].seine.Nom_Classe(), position));
    return lue && (*lue)[Seine::Debut] == semaine[libre].seine[Seine::Debut] ? &semaine[libre] : nullptr;
}

// Of a session that a teacher has stored, an entry changes the subject, the room and the class.
Cellule Edition::Retoucher(const Position& position, const Cellule& saisie) const
{
    Cellule cellule = semaine[position];
    if (saisie.Vide() || cellule.Vide() || !semaine.Ligne_Lue(Cle(cellule.seine.Nom_Classe(), position)))
        return saisie;
    cellule.seine.Poser_Matiere(0, saisie.seine.Matiere());
    cellule.seine.Poser_Salle(0, saisie.seine.Salle());
    cellule.seine.Poser_Classe(saisie.seine.Nom_Classe());
    cellule.Matiere = saisie.Matiere;
    cellule.Salle = saisie.Salle;
    cellule.Enseignant = saisie.Enseignant;
    return cellule;
}

QString Edition::Saisir(const Position& position, const Cellule& cellule, const QStringList& communes, const QStringList& quittent)
{
    if (vue.Enseignant_Modifiable()) {
        Modifier(position, Retoucher(position, cellule));
        return {};
    }
    const Verification verification = conflits.Ouvrir(vue, semaine);
    const Cellule avant = semaine[position];
    QStringList restantes, partantes;
    for (const QString& classe : verification.Tenantes(position, avant.seine))
        (Contient(communes, classe) ? restantes : partantes) << classe;

    semaine[position] = cellule;
    Cellule notee = cellule;
    notee.RattrapageL = avant.RattrapageL;   // an erased make-up session goes from the make-up sessions
    Noter(verification, position, notee, cellule.Vide() ? restantes : communes);
    partantes.removeIf([&](const QString& classe) {
        const Ecriture::Cle cle = Cle(classe, position, avant.RattrapageL);
        const std::optional<Ecriture::Origine> origine = Origine(verification, cle);
        const bool quitte = Contient(quittent, classe) && (avant.RattrapageL || !origine || origine->position == position);
        if (quitte)
            Prevoir(verification, cle,
                {.seine = avant.RattrapageL ? std::nullopt : Suivre(verification.Presente(classe, position), avant.seine, {})});
        return quitte;
    });
    return avant.seine.Est_Commune() ? Renvoyer(position, avant.RattrapageL, partantes) : QString();
}

// These classes were taken along to a place, and are no longer. Those from elsewhere go back together or not at all.
QString Edition::Renvoyer(const Position& position, bool rattrapage, const QStringList& classes)
{
    const Verification verification = conflits.Ouvrir(vue, semaine);
    const Semaine ensemble = semaine;
    const QStringList pris = Deja_Pris();
    QStringList restantes, retenues;
    bool libre = true;
    for (const QString& classe : classes) {
        const Ecriture::Cle ici = Cle(classe, position, rattrapage);
        const auto attente = semaine.a_ecrire.find(ici);
        if (attente == semaine.a_ecrire.end())
            continue;
        const std::optional<Ecriture::Origine> origine = attente->second.origine;
        Prevoir(verification, ici, {});
        if (origine)
            semaine.a_ecrire.erase(Cle(classe, origine->position, rattrapage));
        if (rattrapage || !origine || origine->position == position) {
            restantes << classe;
        } else {
            retenues << Dire_Place(contexte, classe, position);
            libre = libre && !verification.Presente(classe, origine->position);
        }
    }
    if (retenues.isEmpty() || (libre && std::ranges::all_of(Deja_Pris(), [&](const QString& seance) { return pris.contains(seance); })))
        return {};
    semaine = ensemble;
    Renvoyer(position, rattrapage, restantes);
    return Traduit("L'ancienne place de la séance n'est plus libre. Elle reste ici pour :") + '\n' + retenues.join('\n');
}

void Edition::Effacer(const Position& position, bool toutes)
{
    if (Figee(position))
        return;
    const Verification verification = conflits.Ouvrir(vue, semaine);
    const Cellule avant = std::exchange(semaine[position], Cellule_Vide(position));
    Cellule effacee = semaine[position];
    effacee.RattrapageL = avant.RattrapageL;
    Noter(verification, position, effacee,
        toutes && avant.seine.Est_Commune() ? verification.Tenantes(position, avant.seine) : QStringList());
}

QStringList Edition::Aligner(const std::vector<Position>& places)
{
    std::vector<Position> restantes;
    for (const Position& position : places) {
        Cellule& cellule = semaine[position];
        const int debut = grille.Rangee(position.rangee).debut;
        if (cellule.Debut == debut || Figee(position) || !contexte.Peut_Saisir(cellule.RattrapageL))   // on a network lessons stay
            continue;
        if (cellule.Vide())
            cellule.Debut = debut;
        else
            restantes.push_back(position);
    }

    // One session may have to wait until the next one has made room.
    QStringList conflits_trouves;
    for (size_t avant = 0; avant != restantes.size();) {
        avant = restantes.size();
        conflits_trouves.clear();
        std::erase_if(restantes, [&](const Position& position) {
            const Cellule& cellule = semaine[position];
            const QString conflit
                = Changer_Horaire(position, {grille.Rangee(position.rangee).debut, Duree_Stockee(cellule)}, Sans_Parties(cellule));
            if (!conflit.isEmpty())
                conflits_trouves << Dire_Conflit(vue.nom, position, conflit);
            return conflit.isEmpty();
        });
    }
    return conflits_trouves;
}

QString Edition::Dire_Conflit(const QString& classe, const Position& position, const QString& conflit) const
{
    return Traduit("%1 : %2").arg(Dire_Place(contexte, classe, position), QString(conflit).replace('\n', ' '));
}

QStringList Edition::Objections_En_Attente() const
{
    const Verification verification = conflits.Ouvrir(vue, semaine);
    const std::shared_ptr<const TablesSaisie> tables = conflits.Tables();
    QStringList trouvees;
    for (const auto& [cle, ecriture] : semaine.a_ecrire) {
        if (!ecriture.seine)
            continue;
        const Seine& seine = *ecriture.seine;
        const QString classe = semaine.a_ecrire.contains(Cle(vue.nom, cle.position)) ? vue.nom : cle.classe;   // once for all that share it
        for (const QString& enseignant : seine.Enseignants())
            if (const QString refus = verification.Verifier_Refus(enseignant, cle.position);
                !refus.isEmpty() && !(ecriture.avant && ecriture.avant->Nomme_Enseignant(enseignant)))
                trouvees << Dire_Conflit(classe, cle.position, refus);
        const bool rejoint = Base::Egaux(cle.classe, vue.nom) && seine.Est_Commune() && !(ecriture.avant && ecriture.avant->Partage(seine));
        if (const QStringList classes = rejoint ? verification.Tenantes(cle.position, seine) : QStringList();
            !classes.isEmpty() && tables->Trop_Petite(seine.Salle(), classes + QStringList{cle.classe}))
            trouvees << Dire_Conflit(classe, cle.position, Dire_Trop_Petite(seine.Salle()));
    }
    return trouvees;
}

QStringList Edition::Deja_Pris() const
{
    // The other session and whom both take, then the same in words.
    using Chocs = std::map<std::tuple<QString, QString, QDate, Semestre::Qui, QString>, std::pair<QString, QString>>;
    const SeancesDatees& datees = conflits.Datees(vue.tranche);
    const auto chercher = [&](const Verification& verification, const Ecriture::Cle& cle, Chocs& chocs) {
        const std::optional<Engagement> ici = verification.Tenue(cle.classe, cle.position);
        if (!ici)
            return;
        // A lesson makes way for exams, a make-up session does not.
        const bool lecon = verification.Datee() && !verification.Stockee(Cle(cle.classe, cle.position, true));
        for (const auto& [qui, noms] : {std::pair{Semestre::Classe, QStringList(cle.classe)},
                 {Semestre::Enseignant, ici->seine.Enseignants()}, {Semestre::Salle, ici->seine.Salles()}})
            for (const QString& nom : noms)
                for (const Engagement& autre : verification.Occupations({{qui, nom}}, cle.position.jour, *ici->horaire))
                    if ((autre.position != cle.position || !Base::Egaux(autre.classe, cle.classe)) && ici->Gene(autre, qui, nom)
                        && (!autre.date.isValid() || (verification.Datee() ? !lecon : datees.Gene(*ici, autre, qui, nom))))
                        chocs.insert({{Base::Plier(autre.classe), autre.position.Code(), autre.date, qui, Base::Plier(nom)},
                            {Decrire(autre), Nom_Montre(contexte, qui, nom)}});
    };
    Semaine stockee = semaine;
    stockee.a_ecrire.clear();
    Vue hebdomadaire = vue;
    hebdomadaire.Mode_Rattrapage = false;
    std::vector<Verification> avant{conflits.Ouvrir(hebdomadaire, stockee, true)}, apres{conflits.Ouvrir(hebdomadaire, semaine, true)};
    if (vue.Mode_Rattrapage) {
        avant.push_back(conflits.Ouvrir(vue, stockee));
        apres.push_back(conflits.Ouvrir(vue, semaine));
    }

    std::map<QString, QStringList> pris;   // by the session that has them
    for (const auto& [cle, ecriture] : semaine.a_ecrire) {
        if (cle.table == Ecriture::Propositions)
            continue;
        Chocs anciens, presents;
        for (const Verification& verification : avant)
            chercher(verification, cle, anciens);
        chercher(cle.table == Ecriture::Ratrap ? apres.back() : apres.front(), cle, presents);
        const std::optional<Engagement> lue = avant.front().Tenue(cle.classe, cle.position),
                                        tenue = apres.front().Tenue(cle.classe, cle.position);
        if (lue && tenue && lue->horaire->debut != tenue->horaire->debut)
            anciens.clear();   // whom it still meets at its new hour
        for (const auto& [choc, mots] : presents)
            if (!anciens.contains(choc))
                pris[mots.first] << mots.second;
    }
    QStringList lignes;
    for (auto& [seance, noms] : pris) {
        noms.removeDuplicates();
        lignes << Traduit("%1 : %2").arg(noms.join(", "), seance);
    }
    return lignes;
}

// "GL3, Lundi 08/03/2027, 08:00 - 09:30"; a lesson has no date.
QString Edition::Decrire(const Engagement& seance) const
{
    QString texte
        = Nom_Montre(contexte, Semestre::Classe, seance.classe) + ", " + Traduire_Jour(seance.position.Jour(), contexte.textes.langue);
    if (seance.date.isValid())
        texte += seance.date.toString(" dd/MM/yyyy");
    if (seance.horaire)
        texte += ", " + Texte_Minutes(seance.horaire->debut) + " - " + Texte_Minutes(seance.horaire->fin());
    return texte;
}

QString Edition::Changer_Duree(const Position& position, int minutes)
{
    Cellule& cellule = semaine[position];
    const Creneau horaire{cellule.Debut, minutes};
    if (cellule.Vide()) {
        cellule.Duree = minutes;
        return {};
    }
    if (vue.genre != Vue::Classe || vue.Mode_Rattrapage || !contexte.Peut_Saisir(false) || !Stockable(cellule)
        || horaire.fin() > Creneau::minuit)
        return {};
    return Changer_Horaire(position, horaire, cellule);
}

// For all its classes. Gives the conflict that forbids it: the shown class must be free then, and whom and what `verifiee` names.
QString Edition::Changer_Horaire(const Position& position, const Creneau& horaire, const Cellule& verifiee)
{
    Cellule& cellule = semaine[position];
    Vue concernee = vue;
    concernee.Mode_Rattrapage = cellule.RattrapageL;   // else it is the lesson of every week
    const Verification verification = conflits.Ouvrir(concernee, semaine);
    std::vector<SeanceDeClasse> compagnes = verification.Preparer_Deplacement(position, cellule).compagnes;
    Placement placement = verification.Preparer_Deplacement(position, verifiee);
    placement.position = position;
    placement.creneau = horaire;
    placement.avant = Engagement{vue.nom, position, cellule.Horaire(), cellule.seine};
    if (const Conflit conflit = verification.Verifier_Placement(placement))
        return conflit.Texte();
    cellule.Debut = horaire.debut;
    cellule.Duree = horaire.duree;
    cellule.seine.Poser_Horaire(horaire);
    Noter(verification, position, cellule);
    for (auto& [classe, seine] : compagnes) {
        seine.Poser_Horaire(horaire);
        Prevoir(verification, Cle(classe, position), {.seine = seine, .origine = Origine(verification, Cle(classe, position))});
    }
    return {};
}

QStringList Edition::Valider(const std::function<void()>& aussi, const std::optional<QStringList>& admis)
{
    struct Refusee
    {
        QStringList pris;
    };
    try {
        Enregistrer(contexte, semaine, conflits.repertoire, aussi, [&] {
            const QStringList pris = admis ? Deja_Pris() : QStringList();
            if (!std::ranges::all_of(pris, [&](const QString& seance) { return admis->contains(seance); }))
                throw Refusee{pris};
        });
        return {};
    } catch (const Refusee& refusee) {
        return refusee.pris;
    }
}

// The other views join and translate what they show.
bool Edition::Stockable(const Cellule& cellule) const
{
    return (vue.genre == Vue::Classe || vue.Enseignant_Modifiable()) && !vue.Mode_Examen() && !cellule.Groupe && semaine.Lue;
}

Ecriture::Cle Edition::Cle(const QString& classe, const Position& position, bool rattrapage) const
{
    if (!rattrapage)
        return Ecriture::Cle::De(vue, classe, position);
    return {Ecriture::Ratrap, classe, vue.Tranche_Du(position.jour), position, semaine.Date(position)};
}

// The stored row behind what a class has at a place; nothing for a session that was only entered so far.
std::optional<Ecriture::Origine> Edition::Origine(const Verification& verification, const Ecriture::Cle& cle) const
{
    if (const auto attente = semaine.a_ecrire.find(cle); attente != semaine.a_ecrire.end())
        return attente->second.origine;
    if (const std::optional<Seine> stockee = verification.Stockee(cle))
        return Ecriture::Origine{cle.position, *stockee};
    return {};
}

// A cell is to be stored as it stands, for the shown class and `communes`.
void Edition::Noter(const Verification& verification, const Position& position, const Cellule& cellule, const QStringList& communes)
{
    if (!Stockable(cellule))
        return;
    if (vue.genre == Vue::Enseignant)
        return Sauver_Emploi_Enseignant(verification, position, cellule);
    Ecriture ecriture{.seine = cellule.Vide() ? std::nullopt : std::optional(cellule.seine), .Controlc = cellule.Controlc};
    if (ecriture.seine && cellule.seine[Seine::Debut].isEmpty())
        ecriture.seine->Poser_Debut(cellule.Debut);
    const auto d_ou = [&](const Ecriture::Cle& cle) { return ecriture.seine ? Origine(verification, cle) : std::nullopt; };
    const Ecriture::Cle sienne = Cle(vue.nom, position, cellule.RattrapageL);
    ecriture.origine = cellule.RattrapageL ? d_ou(sienne) : std::nullopt;
    Prevoir(verification, sienne, ecriture);
    for (const QString& classe : communes) {
        if (Base::Egaux(classe, vue.nom))
            continue;
        const Ecriture::Cle cle = Cle(classe, position, cellule.RattrapageL);
        Ecriture sa_part = ecriture;
        sa_part.origine = d_ou(cle);
        if (const std::optional<Seine> avant = verification.Presente(vue.nom, position); avant && !cellule.RattrapageL)
            sa_part.seine = Suivre(verification.Presente(classe, position), *avant, ecriture.seine);
        Prevoir(verification, cle, sa_part);
    }
}

// The teacher's row at a place makes way for the cell, which may be of another class.
void Edition::Sauver_Emploi_Enseignant(const Verification& verification, const Position& position, const Cellule& cellule)
{
    std::erase_if(semaine.a_ecrire, [&](const auto& attente) { return attente.first.position == position; });
    const Cellule* seconde = Montree_A_Part(position);
    for (const auto& [cle, seine] : semaine.lues)
        if (cle.position == position && !(seconde && Base::Egaux(cle.classe, seconde->seine.Nom_Classe())))
            semaine.a_ecrire[cle].avant = seine;
    if (cellule.Vide())
        return;

    Seine seine = cellule.seine;
    if (!seine.Nomme_Enseignant(vue.nom))
        seine.Poser_Enseignant(0, 0, vue.nom);
    seine.Poser_Debut(cellule.Debut);
    const Ecriture::Cle cle = Cle(seine.Nom_Classe(), position);
    Ecriture& ecriture = semaine.a_ecrire[cle];
    ecriture.seine = seine;
    ecriture.verifiee = verification.Seances().Stockees();
    if (Sans_Effet(cle, ecriture))
        semaine.a_ecrire.erase(cle);
}

// The shown class is compared with what the user sees, however old that is; the others with what the act was checked against.
void Edition::Prevoir(const Verification& verification, const Ecriture::Cle& cle, const Ecriture& nouvelle)
{
    const auto [attente, premiere] = semaine.a_ecrire.try_emplace(cle);
    Ecriture& ecriture = attente->second;
    const bool changee = !premiere && !Sans_Effet(cle, ecriture);
    if (premiere && Base::Egaux(cle.classe, vue.nom)) {
        ecriture.avant = semaine.Ligne_Lue(cle);
    } else if (premiere) {
        ecriture.avant = verification.Stockee(cle);
        ecriture.verifiee = verification.Seances().Stockees();
    }
    ecriture.seine = nouvelle.seine;
    ecriture.Controlc = nouvelle.Controlc;
    ecriture.origine = nouvelle.origine;
    ecriture.proposee = false;
    // A change that was undone is forgotten. A session that was confirmed as it is must still be there for classes that join it.
    if (Sans_Effet(cle, ecriture) && (changee || !ecriture.seine))
        semaine.a_ecrire.erase(attente);
}
