#include "exam/editing/Edition.h"

#include "common/run/Numerotes.h"
#include "common/school/Refus.h"
#include "common/sessions/CopieSemaine.h"
#include "common/tables/FichiersBase.h"
#include "exam/editing/Occupation.h"
#include "exam/editing/Responsables.h"
#include "exam/editing/TableExamens.h"
#include "platform/Traduction.h"

#include <QSet>

#include <ranges>

namespace Vodura
{
namespace
{
// One class sits both in one subject.
bool Sont_Du_Meme(const Examen& un, const Examen& autre)
{
    return Base::Egaux(un.seine.Nom_Classe(), autre.seine.Nom_Classe()) && Base::Egaux(un.seine.Matiere(), autre.seine.Matiere());
}

// Each objection once, but for those that were there before.
QStringList Nouvelles(QStringList objections, const QStringList& anciennes = {})
{
    objections.removeIf([&](const QString& ligne) { return ligne.isEmpty() || anciennes.contains(ligne); });
    objections.removeDuplicates();
    return objections;
}

// What an exam becomes when the one that is sat with it changes: what both had in common changes in both. Each class has rooms and
// supervisors of its own, unless one cell shows both.
Examen Suivre(const Examen& compagne, const Seine& avant, const Seine& apres, bool meme_case)
{
    Examen suivante = compagne;
    for (int rang = 0; rang < Seine::nombre; ++rang)
        if (rang != Seine::Classe && compagne.seine[rang] == avant[rang])
            suivante.seine.Set_Seine(rang, apres[rang]);
    suivante.seine.Set_Seine(Seine::Debut, apres[Seine::Debut]);   // which both had, in whatever spelling
    for (int rang = 0; rang < Examen::salles && !meme_case; ++rang)
        suivante.Poser_Salle(rang, compagne.Salle(rang));
    for (int rang = 0; rang < 3 && !meme_case; ++rang)
        suivante.seine.Poser_Enseignant(0, rang, compagne.seine.Enseignant(0, rang));
    return suivante;
}

// One exam for each place, empty ones included, then the further ones of joined cells. None unless it is a copy of exams: those of the
// timetable program often have as many lines, but a lesson does not tell the number of its place.
std::vector<Examen> Lire_Copie(const QString& copie)
{
    std::vector<Examen> examens;
    for (const Seine& seine : CopieSemaine::Lire(copie, size_t(copie.count("\r\n") / Seine::nombre)).value_or(std::vector<Seine>())) {
        examens.push_back({Examen{{}, seine}.Place_Dite(), seine});
        if (!examens.back().position.Valide())
            return {};
    }
    return examens;
}
}

void Edition::Recommencer()
{
    durees_vides.clear();
    quittes.clear();
    delogee = false;
    admis.clear();
    deux_sessions.clear();
    refus_changes.clear();
    refus_lus = {};
    if (emploi.vue.genre == Vue::Enseignant)
        refus_lus = emploi.refus.value(Base::Plier(Nom()));
}

Masques Edition::Avec_Changes(Masques refus) const
{
    for (const auto& [place, refusee] : refus_changes)
        refus.Mettre(place, refusee);
    return refus;
}

void Edition::Decorer()
{
    Refus::Marquer(emploi.semaine, Avec_Changes(refus_lus), Icone::Refus);
    for (const Position& place : emploi.Places()) {
        Cellule& cellule = emploi.semaine[place];
        if (cellule.Vide() && durees_vides.contains(place))
            cellule.Duree = durees_vides.at(place);
        if (const int type = cellule.seine.Numero_Type(); type != 0)
            cellule.XType = type;
    }
}

std::optional<Examen> Edition::Examen_De(const Cible& cible) const
{
    if (!cible)
        return emploi.semaine.SeanceTmp.Vide() ? std::nullopt : std::optional(Examen{{}, emploi.semaine.SeanceTmp.seine});
    const std::vector<Examen> examens = emploi.Examens_De(*cible);
    return examens.empty() ? std::nullopt : std::optional(examens.front());
}

Creneau Edition::Rangee(const Cible& cible, const std::optional<Examen>& sauf) const
{
    Creneau horaire = emploi.grille.Rangee(cible ? cible->rangee : 1);
    if (!cible)
        return horaire;
    if (durees_vides.contains(*cible))
        horaire.duree = durees_vides.at(*cible);
    std::vector<Creneau> du_jour;
    if (emploi.vue.genre == Vue::Classe)
        for (const Examen& examen : emploi.brouillon.Examens())
            if (examen.position.jour == cible->jour && examen.position != *cible && examen != sauf && !examen.seine.Vide()
                && Base::Egaux(examen.seine.Nom_Classe(), Nom()))
                du_jour.push_back(emploi.Quand(examen).horaire);
    std::ranges::sort(du_jour, {}, &Creneau::debut);
    for (const Creneau& pris : du_jour)
        if (pris.debut <= horaire.debut && horaire.debut < pris.fin())
            horaire.debut = pris.fin();
    return horaire;
}

std::optional<Examen> Edition::Sans_Place() const
{
    return delogee ? Examen_De({}) : std::nullopt;
}

void Edition::Afficher_Memoire(const std::optional<Examen>& examen)
{
    emploi.semaine.SeanceTmp = examen && !examen->seine.Vide() ? emploi.Cellule_De(*examen) : Cellule();
}

Effet Edition::Saisir(const Cible& cible, const Seine& seine, bool insiste, const QString& reserve)
{
    if (!contexte.Locale)
        return {};
    if (!cible) {
        Afficher_Memoire(Examen{{1, 1}, seine});
        delogee &= !seine.Vide();
        return {true};
    }
    if (seine.Vide())
        return Remplacer(*cible, seine, true);
    const std::vector<Brouillon::Change> changes = Changes_De(*cible, seine);
    Effet effet = Verifier(changes);
    if (!reserve.isEmpty() && (effet.objection.isEmpty() || effet.surmontable))
        effet = {false, QStringList{reserve, effet.objection}.join('\n').trimmed(), true};
    if (!effet.objection.isEmpty() && !(insiste && effet.surmontable))
        return effet;
    admis += effet.objection.split('\n', Qt::SkipEmptyParts);
    if (const auto& [avant, apres] = changes[0]; insiste && !Sont_Du_Meme(avant, apres) && !De_L_Autre_Semaine(apres.seine).empty())
        deux_sessions << apres.seine.Nom_Classe();
    effet = Remplacer(*cible, seine);
    for (size_t rang = 1; rang < changes.size() && effet.modifie; ++rang)
        emploi.brouillon.Modifier(changes[rang].avant, changes[rang].apres.seine);
    return effet;
}

std::vector<Brouillon::Change> Edition::Changes_De(const Position& place, const Seine& seine) const
{
    const Examen avant = Examen_De(place).value_or(Examen{place, {}}), apres = Composer(place, seine);
    std::vector<Brouillon::Change> changes{{avant, apres}};
    if (!Sont_Du_Meme(avant, apres) || (avant.seine.Est_Commune() && !apres.seine.Est_Commune()))
        return changes;
    const std::vector<Examen> montres = emploi.Examens_De(place);
    for (const Examen& compagne : emploi.Compagnes(avant))
        changes.push_back({compagne, Suivre(compagne, avant.seine, apres.seine, std::ranges::count(montres, compagne) > 0)});
    return changes;
}

// What the place had already may stay as it is, or nothing else could be changed there.
Effet Edition::Verifier(const std::vector<Brouillon::Change>& changes) const
{
    const Examen& examen = changes[0].apres;
    if (examen.seine.Nom_Classe().isEmpty())
        return {};
    Occupation occupation(contexte, emploi);
    QStringList anciens, de_classe, de_tous, reserves;
    for (const Brouillon::Change& change : changes)
        anciens += occupation.Conflits(change.avant) + occupation.Empechements(change.avant);
    const bool trop_petite = !occupation.Salle_Trop_Petite(changes[0].avant).isEmpty();
    for (const Brouillon::Change& change : changes)
        occupation.Oter(change.avant.seine.Nom_Classe(), examen.position);
    if (emploi.vue.genre == Vue::Classe)
        occupation.Oter(Nom(), examen.position);
    for (const Brouillon::Change& change : changes) {
        de_classe += occupation.Conflits(Semestre::Classe, change.apres);
        de_tous += occupation.Conflits(change.apres);
        reserves += occupation.Empechements(change.apres);
    }
    for (const Brouillon::Change& change : changes)
        occupation.Ajouter(change.apres);
    if (examen.seine.Est_Commune())   // whom another of its classes has in a room apart
        de_tous += occupation.Conflits(Semestre::Enseignant, examen);
    if (!trop_petite)
        reserves << occupation.Salle_Trop_Petite(examen);
    if (changes[0].avant.seine.Vide())
        reserves << Conge(examen.position);
    if (!Sont_Du_Meme(changes[0].avant, examen))
        reserves << Deux_Examens(examen, !deux_sessions.contains(examen.seine.Nom_Classe()));
    if (const QStringList occupees = Nouvelles(de_classe, anciens); !occupees.isEmpty())
        return {false, occupees.join('\n')};
    return {false, Nouvelles(de_tous + reserves, anciens).join('\n'), Nouvelles(de_tous, anciens).isEmpty() || examen.seine.Est_Commune()};
}

Examen Edition::Composer(const Position& place, const Seine& seine) const
{
    Examen examen{place, seine};
    examen.seine.Poser_Classe(emploi.vue.genre == Vue::Classe ? Nom() : seine.Nom_Classe().trimmed());
    const Creneau rangee = Rangee(place);
    if (seine[Seine::Debut].trimmed().isEmpty())
        examen.seine.Poser_Debut(rangee.debut);
    if (seine[Seine::Duree].isEmpty())
        examen.seine.Poser_Duree(rangee.duree);
    return examen;
}

QStringList Edition::Siens(const Examen& examen) const
{
    return examen.Noms(Semestre::Qui(emploi.vue.genre), emploi.vue.OpResp);
}

// False when they are more than an exam has places for.
bool Edition::Poser_Siens(Examen& examen, const QStringList& noms) const
{
    const bool salle = emploi.vue.genre == Vue::Salle;
    if (!salle && emploi.vue.OpResp) {
        Separer_Responsables(examen.seine, noms.join('\\'));
        return true;
    }
    const int places = salle ? Examen::salles : 3;
    for (int rang = 0; rang < places; ++rang)
        salle ? examen.Poser_Salle(rang, noms.value(rang)) : examen.seine.Poser_Enseignant(0, rang, noms.value(rang));
    return noms.size() <= places;
}

// What stays of an exam that leaves the shown week. A teacher or a room is taken off it; the exam itself is its class's.
Seine Edition::Retirer(Examen examen) const
{
    if (emploi.vue.genre == Vue::Classe)
        return {};
    QStringList noms = Siens(examen);
    noms.removeIf([&](const QString& nom) { return Base::Egaux(nom, Nom()); });
    Poser_Siens(examen, noms);
    return examen.seine;
}

QString Edition::Conge(const Position& place) const
{
    const Semaine& semaine = emploi.semaine;
    const QString conge = semaine.Contient(place) ? semaine.feries[size_t(semaine.Colonne(place.jour))] : QString();
    return conge.isEmpty() ? conge : Traduit("Le %1 est un jour de congé : %2").arg(semaine.Date(place).toString("dd/MM/yyyy"), conge);
}

QString Edition::Classe_Occupee(const QString& classe) const
{
    return Traduit("Classe : %1 occupée").arg(Nom_Montre(contexte, Semestre::Classe, classe));
}

// A class never gets a second exam at a position, and never loses one that the cell does not show.
Effet Edition::Remplacer(const Position& place, const Seine& seine, bool retirer)
{
    Brouillon& brouillon = emploi.brouillon;
    const std::optional<Examen> montre = Examen_De(place);
    const auto oter = [&] {
        if (!montre)
            return;
        if (retirer && emploi.vue.genre != Vue::Classe)
            for (const Examen& compagne : emploi.Compagnes(*montre))
                if (Est_Sien(compagne))
                    brouillon.Modifier(compagne, Retirer(compagne));
        brouillon.Modifier(*montre, retirer ? Retirer(*montre) : Seine());
    };
    if (seine.Vide()) {
        oter();
        return {true};
    }

    const Examen examen = Composer(place, seine);
    const QString& classe = examen.seine.Nom_Classe();
    if (classe.isEmpty())
        return {false, Traduit("Choisissez d'abord une classe")};
    const bool meme_classe = montre && Base::Egaux(montre->seine.Nom_Classe(), classe);
    if (!meme_classe && brouillon.Trouver(classe, place))
        return {false, Classe_Occupee(classe)};

    durees_vides.erase(place);
    if (meme_classe) {
        brouillon.Modifier(*montre, examen.seine);
        return {true};
    }
    oter();
    brouillon.Poser(examen);
    return {true};
}

QString Edition::Autres_Classes(const Examen& examen, const char* phrase) const
{
    const std::vector<Examen> montres = emploi.Examens_De(examen.position);
    QStringList classes;
    for (const Examen& compagne : emploi.Compagnes(examen))
        if (!std::ranges::count(montres, compagne))
            classes << Nom_Montre(contexte, Semestre::Classe, compagne.seine.Nom_Classe());
    return classes.isEmpty() ? QString()
                             : Traduit(phrase).arg(Nom_Montre(contexte, Semestre::Matiere, examen.seine.Matiere()), classes.join(", "));
}

// A copy tells the week and the place that it was taken from: its like elsewhere is another exam.
bool Edition::Sur_Place(const Cible& depart, const Position& arrivee) const
{
    Seine copie = emploi.semaine.SeanceTmp.seine;
    const Seine presente = Examen_De(arrivee).value_or(Examen()).seine;
    copie.Set_Seine(Seine::Type, presente[Seine::Type]);   // no row stores it
    return depart == arrivee || (!depart && !delogee && copie == presente);
}

QString Edition::Question_Deplacer(const Cible& depart, const Position& arrivee) const
{
    const std::optional<Examen> source = contexte.Locale && !Sur_Place(depart, arrivee) ? Examen_De(depart) : std::nullopt;
    if (!source || source->seine.Vide())
        return {};
    if (depart)
        return Autres_Classes(*source, "Faut-il déplacer l'examen « %1 » aussi pour %2 ?");
    QStringList classes;
    for (const Examen& examen : De_L_Autre_Semaine(Adapter(source->seine)))
        classes << Nom_Montre(contexte, Semestre::Classe, examen.seine.Nom_Classe());
    return classes.isEmpty() || delogee ? QString()
                                        : Traduit("L'examen « %1 » est aussi dans l'autre semaine, pour %2. Faut-il l'en retirer ?")
                                              .arg(Nom_Montre(contexte, Semestre::Matiere, source->seine.Matiere()), classes.join(", "));
}

// What its class sits there in the same subject, then the classes that sit it too. What leaves that week already doesn't count.
std::vector<Examen> Edition::De_L_Autre_Semaine(const Seine& seine) const
{
    std::vector<Examen> stockes = Examens::Lire(contexte.base, emploi.vue.tranche, Autre_Semaine(emploi.Semn()));
    std::erase_if(stockes, [&](const Examen& examen) { return std::ranges::count(quittes, examen) > 0; });
    // A class may sit a subject twice there: the one that was picked up comes first.
    std::ranges::stable_partition(stockes, [&](const Examen& examen) { return examen.position == Examen{{}, seine}.Place_Dite(); });
    const auto sien = std::ranges::find_if(stockes, [&](const Examen& examen) { return Sont_Du_Meme(examen, {{}, seine}); });
    if (sien == stockes.end())
        return {};
    std::vector<Examen> ensemble{*sien};
    std::ranges::copy_if(stockes, std::back_inserter(ensemble),
        [&](const Examen& autre) { return Examens::Ensemble(autre, emploi.Quand(autre), *sien, emploi.Quand(*sien)); });
    return ensemble;
}

QString Edition::Deux_Examens(const Examen& examen, bool deux_semaines) const
{
    const auto ailleurs = [&](const Examen& autre) { return autre.position != examen.position && Sont_Du_Meme(autre, examen); };
    if (std::ranges::none_of(emploi.brouillon.Examens(), ailleurs) && (!deux_semaines || De_L_Autre_Semaine(examen.seine).empty()))
        return {};
    return Traduit("Deux examens pour %1 : %2")
        .arg(Nom_Montre(contexte, Semestre::Classe, examen.seine.Nom_Classe()),
            Nom_Montre(contexte, Semestre::Matiere, examen.seine.Matiere()));
}

void Edition::Oter_De_L_Autre_Semaine(const std::vector<Examen>& examens) const
{
    TableExamens table(contexte.base, emploi.vue.tranche, Autre_Semaine(emploi.Semn()));
    for (const Examen& examen : examens) {
        const QString& classe = examen.seine.Nom_Classe();
        const std::vector<Seine> avant = table.Lire(classe, examen.position);
        std::vector<Seine> apres = avant;
        std::ranges::replace(apres, examen.seine, Seine());
        if (apres == avant)
            Refuser_Sauvegarde({Dire_Place_Modifiee(Dire_Place(contexte, classe, examen.position))});
        table.Ecrire(classe, examen.position, avant, apres);
    }
}

Effet Edition::Changer_Duree(const Position& place, int minutes, bool insiste)
{
    if (!contexte.Locale || minutes <= 0)
        return {};
    std::optional<Examen> examen = Examen_De(place);
    if (!examen || examen->seine.Vide()) {   // one whose subject was deleted keeps its row
        durees_vides[place] = minutes;
        return {};
    }
    const QString autres = Autres_Classes(*examen, "L'examen « %1 » change aussi pour : %2");
    examen->seine.Poser_Duree(minutes);
    return Saisir(place, examen->seine, insiste, admis.contains(autres) ? QString() : autres);
}

bool Edition::Est_Sien(const Examen& examen) const
{
    return examen.Nomme(Semestre::Qui(emploi.vue.genre), Nom(), emploi.vue.OpResp);
}

// An exam that was copied from another class, teacher or room becomes one of the shown one.
Seine Edition::Adapter(const Seine& seine) const
{
    const Vue& vue = emploi.vue;
    Examen examen{{}, seine};
    if (vue.genre == Vue::Classe) {
        examen.seine.Poser_Classe(Nom());
    } else if (!Est_Sien(examen)) {
        for (int rang = 1; rang < Examen::salles; ++rang)
            examen.Poser_Salle(rang, {});
        if (vue.genre == Vue::Salle)
            examen.Poser_Salle(0, Nom());
        else
            examen.seine.Poser_Bloc(0, {seine.Matiere(), seine.Salle(), {Nom()}});
        if (vue.genre == Vue::Enseignant && vue.OpResp)
            Poser_Siens(examen, Siens(examen) << Nom());
    }
    return examen.seine;
}

// A moved exam starts when the cell that takes it does.
Seine Edition::Copier_Seance(const Seine& source, const Position& arrivee) const
{
    Seine copie = Adapter(source);
    copie.Set_Seine(Seine::Debut, Examen_De(arrivee).value_or(Examen()).seine[Seine::Debut]);
    return copie;
}

Edition::Deplacement Edition::Preparer_Deplacement(const Examen& source, const Cible& depart, const Position& arrivee, bool ensemble) const
{
    Deplacement deplacement{depart, {arrivee, Copier_Seance(source.seine, arrivee)}};
    auto& [de, arrivant, partent, quittent, suivantes] = deplacement;
    if (depart) {
        partent = emploi.Compagnes(source);
        if (!ensemble) {
            std::erase_if(partent, [montres = emploi.Examens_De(*depart)](const Examen& e) { return !std::ranges::count(montres, e); });
            arrivant.seine.Poser_Commune(!partent.empty());
        }
        partent.insert(partent.begin(), source);
    } else if (ensemble && !delogee) {
        quittent = De_L_Autre_Semaine(arrivant.seine);
        if (quittent.size() > 1)   // its copy may be older than the sharing
            arrivant.seine.Poser_Commune(true);
    }
    if (arrivant.seine[Seine::Debut].trimmed().isEmpty())
        arrivant.seine.Poser_Debut(Rangee(arrivee, source).debut);
    const std::vector<Examen>& avant = depart ? partent : quittent;
    for (size_t rang = 1; rang < avant.size(); ++rang)
        suivantes.push_back({arrivee, Suivre(avant[rang], avant[0].seine, arrivant.seine, true).seine});
    return deplacement;
}

Effet Edition::Verifier_Deplacement(const Deplacement& deplacement, const std::optional<Examen>& chassee) const
{
    const auto& [depart, arrivant, partent, quittent, suivantes] = deplacement;
    const Position& arrivee = arrivant.position;
    Occupation occupation(contexte, emploi);
    for (const Examen& examen : partent)
        occupation.Oter(examen.seine.Nom_Classe(), *depart);
    if (chassee)
        occupation.Oter(chassee->seine.Nom_Classe(), arrivee);
    if (emploi.vue.genre == Vue::Classe)
        occupation.Oter(Nom(), arrivee);
    QStringList conflits = occupation.Conflits(arrivant), reserves = occupation.Empechements(arrivant);
    for (const Examen& suivante : suivantes) {
        const QString& classe = suivante.seine.Nom_Classe();
        const std::optional<Examen> prise = emploi.brouillon.Trouver(classe, arrivee);
        conflits += occupation.Conflits(suivante);
        reserves += occupation.Empechements(suivante);
        if (prise && !prise->seine.Vide() && occupation.Conflits(Semestre::Classe, suivante).isEmpty())
            conflits << Classe_Occupee(classe);   // at another hour of this place
    }
    if (!conflits.isEmpty())
        return {false, Nouvelles(conflits).join('\n')};
    if (!depart || depart->jour != arrivee.jour)
        reserves << Conge(arrivee);
    if (!depart && !delogee && quittent.empty())   // a copy
        reserves << occupation.Salle_Trop_Petite(arrivant);
    if (!depart && !delogee)   // Question_Deplacer asks about the other week
        reserves << Deux_Examens(arrivant, false);
    return {false, Nouvelles(reserves).join('\n'), true};
}

Effet Edition::Deplacer(const Cible& depart, const Position& arrivee, bool insiste, bool ensemble)
{
    if (!contexte.Locale)
        return {};
    const auto montre = [this](const Cible& cible) {   // one whose subject was deleted is not seen, and keeps its row
        const std::optional<Examen> examen = Examen_De(cible);
        return examen && !examen->seine.Vide() ? examen : std::nullopt;
    };
    const std::optional<Examen> source = montre(depart), chassee = montre(arrivee);
    if (!source && !chassee)
        return {};
    const std::optional<Examen> sans_place = depart ? Sans_Place() : std::nullopt;
    if (sans_place && (depart == arrivee || chassee))
        return {false,
            Traduit("Placez d'abord l'examen qui flotte : %1.").arg(Nom_Montre(contexte, Semestre::Matiere, sans_place->seine.Matiere()))};
    if (Sur_Place(depart, arrivee)) {
        if (source)   // a click that slips on an empty cell must not lose the exam that floats
            Afficher_Memoire(source);
        return {};
    }

    if (chassee && !emploi.Compagnes(*chassee).empty())
        return {false,
            Traduit("Plusieurs classes passent cet examen ensemble, déplacez-le d'abord : %1")
                .arg(Nom_Montre(contexte, Semestre::Matiere, chassee->seine.Matiere()))};

    Deplacement deplacement{depart, {arrivee, {}}};
    if (source) {
        deplacement = Preparer_Deplacement(*source, depart, arrivee, ensemble);
        const Effet effet = Verifier_Deplacement(deplacement, chassee);
        if (!effet.objection.isEmpty() && !(insiste && effet.surmontable))
            return effet;
        admis += effet.objection.split('\n', Qt::SkipEmptyParts);
    }
    const auto& [de, arrivant, partent, quittent, suivantes] = deplacement;
    Brouillon& brouillon = emploi.brouillon;
    const auto marque = [&](const std::optional<Examen>& e) { return e && brouillon.Est_Propose(e->seine.Nom_Classe(), e->position); };
    const bool propose = source && (marque(source) || marque(chassee));
    if (const Effet effet = Remplacer(arrivee, arrivant.seine); !effet.modifie)
        return effet;
    if (propose)
        brouillon.Proposer(arrivant.seine.Nom_Classe(), arrivee);
    for (const Examen& suivante : suivantes)
        brouillon.Poser(suivante, depart && brouillon.Est_Propose(suivante.seine.Nom_Classe(), *depart));
    for (const Examen& examen : partent)
        brouillon.Oter(examen);
    quittes.insert(quittes.end(), quittent.begin(), quittent.end());
    if (!sans_place) {
        Afficher_Memoire(chassee);
        delogee = chassee.has_value();
    }
    return {true};
}

Effet Edition::Basculer_Refus(const Position& place)
{
    const Utilisateur& qui = contexte.utilisateur;
    const bool permis = contexte.Locale || qui.Priviligie() || (!qui.Est_Etudiant() && Base::Egaux(qui.User.trimmed(), Nom()));
    if (emploi.vue.genre != Vue::Enseignant || Nom().isEmpty() || !permis)
        return {};
    refus_changes[place] = !Avec_Changes(refus_lus).Contient(place);
    return {true};
}

// Exams past their day's last session are shown, so they go too; and those of all classes that a cell joins.
Effet Edition::Effacer_Totalite_Classe()
{
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            const Position place{emploi.semaine.Jour(colonne), rangee};
            for (size_t reste = emploi.Examens_De(place).size(); reste > 0; --reste)
                Vider_Cellule(place);
        }
    emploi.brouillon.En_Bloc();
    return {contexte.Locale};
}

QString Edition::Get_Copie() const
{
    std::vector<Seine> cellules, suivantes;
    for (const Position& place : emploi.Places()) {
        const std::vector<Examen> examens = emploi.Examens_De(place);
        cellules.push_back(Examens::Comme_Lu(examens.empty() ? Examen{place, {}} : examens.front(), emploi.Semn()));
        for (const Examen& examen : examens | std::views::drop(1))
            if (emploi.vue.genre != Vue::Classe && !examen.seine.Vide())
                suivantes.push_back(Examens::Comme_Lu(examen, emploi.Semn()));
    }
    cellules.insert(cellules.end(), suivantes.begin(), suivantes.end());
    return CopieSemaine::Ecrire(cellules);
}

// The shown teacher or room joins the copied exam, and keeps those that it has.
Effet Edition::Joindre(const Examen& copie)
{
    const QString& classe = copie.seine.Nom_Classe();
    if (copie.seine.Vide() || classe.isEmpty())
        return {true};
    const std::optional<Examen> present = emploi.brouillon.Trouver(classe, copie.position);
    if (!present) {
        emploi.brouillon.Poser({copie.position, Adapter(copie.seine)});
        return {true};
    }
    if (!Sont_Du_Meme(*present, copie))
        return {false, Classe_Occupee(classe)};
    Examen avec = *present;
    if (!Est_Sien(avec) && !Poser_Siens(avec, Siens(avec) << Nom()))
        return {false,
            Traduit("L'examen n'a plus de place pour %1 : %2")
                .arg(Nom_Montre(contexte, emploi.vue.genre == Vue::Salle ? Semestre::Salle : Semestre::Enseignant, Nom()),
                    Nom_Montre(contexte, Semestre::Matiere, avec.seine.Matiere()))};
    emploi.brouillon.Modifier(*present, avec.seine);
    return {true};
}

Effet Edition::Paste_Copie(const QString& copie, bool insiste)
{
    if (!contexte.Locale)
        return {};
    std::vector<Examen> cellules = Lire_Copie(copie);
    if (cellules.empty())
        return {false, Traduit("Erreur de Lecture") + '\n' + contexte.textes.Texte(Numerote::Copie_Inutilisable)};
    const std::vector<Position> montrees = emploi.Places();
    const size_t places = montrees.size();
    const auto ailleurs = [&](const Examen& examen) { return !std::ranges::count(montrees, examen.position); };
    if (cellules.size() < places || std::ranges::any_of(cellules, ailleurs)
        || !std::ranges::equal(montrees, std::span(cellules).first(places), {}, {}, &Examen::position))
        return {false, Traduit("Rien n'est collé : la semaine copiée montre d'autres jours ou d'autres séances que celle-ci.")};
    const bool classe = emploi.vue.genre == Vue::Classe;
    if (classe)
        cellules.resize(places);   // the further ones of joined cells are exams of other classes
    const Brouillon avant = emploi.brouillon;
    Effet effet;
    for (const Examen& copiee : cellules)
        if (effet = classe ? Remplacer(copiee.position, Adapter(copiee.seine), true) : Joindre(copiee); !effet.modifie)
            break;
    if (const QStringList conflits = effet.modifie ? Conflits_Nouveaux(avant) : QStringList(); insiste)
        admis += conflits;
    else if (!conflits.isEmpty())
        effet = {false, conflits.join('\n'), true};
    if (!effet.modifie)
        emploi.brouillon = avant;
    else
        emploi.brouillon.En_Bloc();
    return effet;
}

QStringList Edition::Conflits_Nouveaux(const Brouillon& avant) const
{
    const Occupation occupation(contexte, emploi);
    const auto objections = [&](const Examen& examen) {
        return occupation.Conflits(examen) << occupation.Empechements(examen) << occupation.Salle_Trop_Petite(examen)
                                           << Conge(examen.position);
    };
    QStringList conflits, doubles;   // a second sitting has many of these, which must not hide the others
    for (const Position& place : emploi.Places())
        for (const Examen& examen : emploi.Examens_De(place))
            if (!std::ranges::count(avant.Examens(), examen)) {
                const Examen ancien = avant.Trouver(examen.seine.Nom_Classe(), place).value_or(Examen());
                conflits += Nouvelles(objections(examen), objections(ancien));
                if (!Sont_Du_Meme(ancien, examen))
                    doubles << Deux_Examens(examen);
            }
    return Nouvelles(conflits + doubles);
}

QStringList Edition::Deja_Pris() const
{
    const Occupation occupation(contexte, emploi);
    QStringList pris;
    for (const auto& [avant, apres] : emploi.brouillon.Changes())
        pris += Nouvelles(occupation.Conflits(apres), occupation.Conflits(avant));
    return Nouvelles(pris, admis);
}

bool Edition::Attend_Ailleurs(const Examen& copie) const
{
    Brouillon stocke = emploi.brouillon;
    stocke.Abandonner();
    const std::optional<Examen> sien = stocke.Trouver(copie.seine.Nom_Classe(), copie.position);
    if (!sien || Sont_Du_Meme(*sien, copie))
        return false;
    const auto arrive = [&](const Brouillon::Change& c) { return Sont_Du_Meme(c.apres, *sien) && !Sont_Du_Meme(c.avant, *sien); };
    return std::ranges::any_of(emploi.brouillon.Changes(), arrive) || Sont_Du_Meme(Sans_Place().value_or(Examen()), *sien);
}

Effet Edition::Dupliquer_Seance(const Position& place, const QString& classe, bool insiste)
{
    if (!contexte.Locale)
        return {};
    Brouillon& brouillon = emploi.brouillon;
    const std::optional<Examen> source = Examen_De(place);
    Examen copie{place, source.value_or(Examen()).seine};
    copie.seine.Poser_Classe(classe.trimmed());
    if (Attend_Ailleurs(copie))
        return {false, Traduit("Validez ou annulez d'abord les modifications de cet emploi.")};
    if (copie.seine.Vide() || Base::Egaux(source->seine.Nom_Classe(), classe.trimmed()))
        return {brouillon.Enregistrer_Aussitot(contexte, {copie})};

    copie.seine.Poser_Commune(true);
    Examen commun = *source;
    commun.seine.Poser_Commune(true);
    std::vector<Examen> ecrits{copie}, quittent, saisis;
    QStringList reserves;
    const auto nommer = [&](Semestre::Qui qui, const QString& nom) { return Nom_Montre(contexte, qui, nom); };
    if (const std::optional<Examen> ancien = brouillon.Trouver(classe.trimmed(), place); ancien && !Sont_Du_Meme(*ancien, copie))
        reserves << Traduit("%1 perdrait son examen de cette séance : %2")
                        .arg(nommer(Semestre::Classe, classe), nommer(Semestre::Matiere, ancien->seine.Matiere()));
    Occupation occupation(contexte, emploi);
    occupation.Oter(classe.trimmed(), place);
    // Its own exam of the subject moves here. In a second sitting each class keeps that of the first.
    const auto quitter = [&](const Examen& sien, SemaineExamen semaine) {
        reserves << Traduit("%1 passe déjà cet examen, il quittera sa place : %2")
                        .arg(nommer(Semestre::Classe, classe),
                            Traduire_Jour(sien.position.Jour(), contexte.textes.langue) + ' '
                                + emploi.Date(semaine, sien.position.jour).toString("dd/MM/yyyy ") + sien.seine[Seine::Debut]);
    };
    for (const Examen& examen : brouillon.Examens())
        if (examen.position != place && Sont_Du_Meme(examen, copie)) {
            occupation.Oter(classe.trimmed(), examen.position);
            quitter(examen, emploi.Semn());
            const auto saisi = [&](const Brouillon::Change& c) { return c.apres == examen && !Sont_Du_Meme(c.avant, examen); };
            if (std::ranges::any_of(brouillon.Changes(), saisi)) {   // what is stored there stays until "Valider"
                saisis.push_back(examen);
            } else {
                ecrits.push_back({examen.position, {}});
                ecrits.back().seine.Poser_Classe(classe.trimmed());
            }
        }
    if (De_L_Autre_Semaine(source->seine).empty())
        if (const std::vector<Examen> siens = De_L_Autre_Semaine(copie.seine); !siens.empty()) {
            quittent = {siens.front()};
            quitter(siens.front(), Autre_Semaine(emploi.Semn()));
        }
    if (const QStringList conflits = occupation.Conflits(Semestre::Classe, copie); !conflits.isEmpty())
        return {false, conflits.join('\n')};
    occupation.Ajouter(commun);
    reserves = Nouvelles(reserves << occupation.Salle_Trop_Petite(copie));
    if (!insiste && !reserves.isEmpty())
        return {false, reserves.join('\n'), true};

    const bool attend = source->seine.Est_Commune() || brouillon.En_Attente(source->seine.Nom_Classe(), place);
    if (!attend)
        ecrits.push_back(commun);
    brouillon.Enregistrer_Aussitot(contexte, ecrits, [&] { Oter_De_L_Autre_Semaine(quittent); });
    if (attend)
        brouillon.Modifier(*source, commun.seine);
    for (const Examen& examen : saisis)
        brouillon.Oter(examen);
    return {true};
}

QString Edition::Dire_Session_Actuelle() const
{
    std::vector<std::pair<Examen, Moment>> comptes;
    QSet<QString> classes;
    for (const Examen& examen : Examens::Lire(contexte.base, emploi.vue.tranche, emploi.Semn())) {
        if (examen.seine.Vide())
            continue;
        const Moment quand = emploi.Quand(examen);
        classes << Base::Plier(examen.seine.Nom_Classe());
        if (std::ranges::none_of(comptes, [&](const auto& autre) { return Examens::Ensemble(examen, quand, autre.first, autre.second); }))
            comptes.emplace_back(examen, quand);
    }
    return comptes.empty() ? QString() : Traduit("Examens concernés : %1, classes : %2").arg(comptes.size()).arg(classes.size());
}

void Edition::Vider_Session_Actuelle()
{
    if (!contexte.Locale)
        return;
    FichiersBase::Copier_Securite(contexte.base);
    TableExamens(contexte.base, emploi.vue.tranche, emploi.Semn()).Vider();
    emploi.brouillon.Abandonner();
    emploi.brouillon.Relire(contexte.base);
}

void Edition::Enregistrer_Refus()
{
    if (emploi.vue.genre != Vue::Enseignant || Nom().isEmpty())
        return;
    if (!emploi.brouillon.Disparu(Semestre::Enseignant, Nom()))
        Masques::Changer(contexte.base, "Refus_Ex", Nom(), emploi.vue.tranche, emploi.semaine.Jour(Semaine::jours),
            [this](const Masques& stockes) { return Avec_Changes(stockes); });
    else if (!refus_changes.empty())
        throw Erreur(Traduit("Rien n'est enregistré : « %1 » a été renommé ou supprimé entre-temps.").arg(Nom()));
}

QStringList Edition::Enregistrer(const QStringList& acceptes)
{
    if (!contexte.Locale)
        emploi.brouillon.Abandonner();
    admis += acceptes;
    std::erase_if(quittes, [&](const Examen& quitte) {   // what was cleared again here stays there
        return std::ranges::none_of(emploi.brouillon.Examens(), [&](const Examen& examen) { return Sont_Du_Meme(examen, quitte); });
    });
    QStringList pris;
    try {
        emploi.brouillon.Enregistrer(contexte, [&] {
            pris = Deja_Pris();
            if (!pris.isEmpty())
                throw Erreur(pris.join('\n'));
            Enregistrer_Refus();
            Oter_De_L_Autre_Semaine(quittes);
        });
    } catch (const Erreur&) {
        if (pris.isEmpty())
            throw;
        return pris;
    }
    if (std::exchange(delogee, false))
        Afficher_Memoire({});
    quittes.clear();
    refus_lus = Avec_Changes(refus_lus);
    refus_changes.clear();
    return {};
}
}
