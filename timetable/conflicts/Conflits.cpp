#include "timetable/conflicts/Conflits.h"

#include "common/run/Numerotes.h"
#include "timetable/conflicts/Partage.h"

#include <algorithm>
#include <map>

namespace
{
void Retenir(QString& message, const QString& trouve)
{
    if (!trouve.isEmpty())
        message = trouve;
}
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

QString Verification::Enseignant_Pris(const QString& enseignant, const QString& raison) const
{
    return textes.Texte(Numerote::L_Enseignant) + ' ' + enseignant + ' ' + textes.Texte(Numerote::Pas_Libre) + '\n' + raison;
}

QString Verification::Enseignant_En_Cours(const QString& enseignant, const QString& classe) const
{
    return Enseignant_Pris(enseignant, textes.Traduire_Mot(QStringLiteral("Séance avec la classe %1")).arg(classe));
}

QString Verification::Classe_Prise(const QString& classe) const
{
    return textes.Texte(Numerote::La_Classe) + ' ' + classe + '\n' + textes.Texte(Numerote::Deja_Occupee);
}

QString Verification::Verifier_Enseignant(
    const QString& enseignant, const Position& position, const Creneau& creneau, const Exemptes& exemptes) const
{
    if (const QString refus = Verifier_Refus(enseignant, position); !refus.isEmpty())
        return refus;
    for (const SeanceDeDate& rattrapage : rattrapages)
        if (rattrapage.Chevauche(position.jour, creneau) && !exemptes.Contient(rattrapage.classe, rattrapage.position)
            && rattrapage.seine.Nomme_Enseignant(enseignant))
            return Enseignant_En_Cours(enseignant, rattrapage.classe);
    for (const SeancesPrevues::Prise& prise : seances.Occupations({{Semestre::Enseignant, enseignant}}, position.jour, creneau))
        if (!exemptes.Contient(prise.classe, prise.position))
            return Enseignant_En_Cours(enseignant, prise.classe);
    return {};
}

QString Verification::Verifier_Refus(const QString& enseignant, const Position& position) const
{
    if (disponibilites->Jour_Ped(enseignant).Contient(position))
        return Enseignant_Pris(enseignant, textes.Traduire_Mot(QStringLiteral("Journées Pédagogiques")));
    if (refus_comptent && disponibilites->Refus(enseignant).Contient(position))
        return Enseignant_Pris(enseignant, textes.Traduire_Mot(QStringLiteral("Refus")));
    return {};
}

QString Verification::Verifier_Salle(const QString& salle, const Position& position, const Creneau& creneau, const Exemptes& exemptes) const
{
    for (const SeancesPrevues::Prise& prise : seances.Occupations({{Semestre::Salle, salle}}, position.jour, creneau))
        if (!exemptes.Contient(prise.classe, prise.position))
            return textes.Texte(Numerote::La_Salle) + ' ' + salle + '\n' + textes.Texte(Numerote::Prise_Par_La_Classe) + '\n'
                + prise.classe;
    return {};
}

QString Verification::Verifier_Classe(const QString& classe, const Position& position, const Creneau& creneau) const
{
    const SeancesPrevues::Qui qui{Semestre::Classe, classe};
    // A class has one row at a place, whatever its time: a teacher's week that is stored must not overwrite it.
    const bool place_prise = vue.Enseignant_Modifiable() && !seances.A_La_Place(qui, position).empty();
    return place_prise || !seances.Occupations(qui, position.jour, creneau).empty() ? Classe_Prise(classe) : QString();
}

// The shown class may hold a session at the target: the drop displaces or merges it.
QString Verification::Verifier_Classes(const Placement& placement) const
{
    const Position& cible = placement.position;
    const std::optional<Position> origine = Exempter(placement).origine;
    const bool strictement = !placement.inclusif && !vue.Mode_Rattrapage;
    for (const SeancesPrevues::Prise& prise :
        seances.Occupations({{Semestre::Classe, vue.nom}}, cible.jour, placement.creneau, strictement))
        if (prise.position != cible && prise.position != origine)
            return Classe_Prise(vue.nom);

    for (const SeanceDeDate& rattrapage : rattrapages)
        if (Base::Egaux(rattrapage.classe, vue.nom) && rattrapage.position != cible && rattrapage.Chevauche(cible.jour, placement.creneau))
            return Classe_Prise(vue.nom);
    return Verifier_Communes(placement);
}

// What the shown teacher has at the target is displaced, but a long session must not run into another of his.
QString Verification::Verifier_Enseignant_Montre(const Placement& placement) const
{
    const Position& cible = placement.position;
    for (const SeancesPrevues::Prise& prise : seances.Occupations({{Semestre::Enseignant, vue.nom}}, cible.jour, placement.creneau))
        if (prise.position != cible && prise.position != placement.origine)
            return Enseignant_En_Cours(vue.nom, prise.classe);
    return {};
}

QString Verification::Verifier_Communes(const Placement& placement) const
{
    const Exemptes exemptes = Exempter(placement);
    for (const QString& classe : placement.classes + placement.nouvelles)
        if (!Base::Egaux(classe, vue.nom) && !Classe_Libre(classe, placement, exemptes))
            return Classe_Prise(classe);
    return {};
}

// In a class that is not shown, a session at the target would be overwritten unseen, whatever its time.
bool Verification::Classe_Libre(const QString& classe, const Placement& placement, const Exemptes& exemptes) const
{
    const Position& cible = placement.position;
    const auto gene = [&](const SeancesPrevues::Prise& prise) { return !exemptes.Contient(prise.classe, prise.position); };
    const auto rattrape = [&](const SeanceDeDate& r) {
        if (!Base::Egaux(r.classe, classe) || exemptes.Contient(r.classe, r.position))
            return false;
        return r.position == cible ? !r.seine.Partage(placement.seine) : r.Chevauche(cible.jour, placement.creneau);
    };
    const SeancesPrevues::Qui qui{Semestre::Classe, classe};
    return std::ranges::none_of(rattrapages, rattrape) && std::ranges::none_of(seances.A_La_Place(qui, cible), gene)
        && std::ranges::none_of(seances.Occupations(qui, cible.jour, placement.creneau), gene);
}

Exemptes Verification::Exempter(const Placement& placement) const
{
    if (vue.genre != Vue::Classe)
        return {placement.seine.Nom_Classe()};
    if (vue.Mode_Rattrapage && placement.origine != placement.position)   // a make-up session leaves the weekly one where it is
        return {vue.nom};
    return {vue.nom, placement.seine.Est_Commune() ? placement.classes : QStringList(), placement.origine};
}

Conflit Verification::Verifier_Placement(const Placement& placement) const
{
    const Seine& seine = placement.seine;
    const Position& position = placement.position;
    const Creneau& creneau = placement.creneau;
    Conflit conflit;
    if (vue.genre == Vue::Matiere || (placement.Dido && seine.Enseignant().isEmpty()))
        return conflit;

    QStringList enseignants = seine.Enseignants(), salles = seine.Salles();
    for (const SeanceDeClasse& compagne : placement.compagnes) {
        enseignants << compagne.seine.Enseignants();
        salles << compagne.seine.Salles();
    }
    if (vue.genre == Vue::Classe && placement.Dido)
        enseignants << disponibilites->Specialistes(seine.Matiere());
    enseignants.removeDuplicates();
    salles.removeDuplicates();

    const Exemptes exemptes = Exempter(placement);
    const bool semaine_stockee = vue.Enseignant_Modifiable() && !vue.Montre_Propositions();   // a teacher's, into the timetable
    if (vue.genre != Vue::Enseignant || semaine_stockee)
        for (const QString& enseignant : enseignants)
            Retenir(conflit.Message_Conflit,
                semaine_stockee && Base::Egaux(enseignant, vue.nom) ? Verifier_Enseignant_Montre(placement)
                                                                    : Verifier_Enseignant(enseignant, position, creneau, exemptes));
    if (vue.genre != Vue::Salle && !vue.Mode_Rattrapage)
        for (const QString& salle : salles)
            Retenir(conflit.Message_Conflit_Classe, Verifier_Salle(salle, position, creneau, exemptes));

    if (vue.genre != Vue::Classe)
        Retenir(conflit.Message_Conflit_Classe, Verifier_Classe(seine.Nom_Classe(), position, creneau));
    else if (!conflit)
        conflit.Message_Conflit_Classe = Verifier_Classes(placement);
    return conflit;
}

Placement Verification::Preparer_Deplacement(const std::optional<Position>& origine, const Cellule& cellule) const
{
    Placement placement{.seine = cellule.seine, .position = {}, .creneau = {}, .origine = origine, .Dido = cellule.Dido};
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
    const Position& position, const Cellule& avant, const Cellule& apres, const QStringList& communes) const
{
    Placement placement{.seine = apres.seine, .position = position, .creneau = apres.Horaire(), .origine = position};
    const QStringList tenantes = Tenantes(position, avant.seine) + Tenantes(position, apres.seine);
    for (const QString& classe : communes)
        (Contient(tenantes, classe) ? placement.classes : placement.nouvelles) << classe;
    return placement;
}

std::vector<SeanceDeClasse> Verification::Compagnes(const Position& position, const Cellule& cellule) const
{
    if (vue.genre != Vue::Classe || !cellule.seine.Est_Commune())
        return {};
    std::vector<SeanceDeClasse> ensemble{{vue.nom, cellule.seine}};
    QStringList classes{vue.nom};
    for (size_t rang = 0; rang < ensemble.size(); ++rang)
        for (const QString& salle : ensemble[rang].seine.Salles())
            for (const SeancesPrevues::Prise& prise : seances.A_La_Place({{Semestre::Salle, salle}}, position)) {
                if (Contient(classes, prise.classe) || !Partage::Ensemble(ensemble[rang].seine, seances.Lire(prise)))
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

    QStringList classes;
    for (const auto& [pliee, presente] : presentes)
        if (!Base::Egaux(presente.classe, vue.nom) && Partage::Pareilles(presente.seine, seine))
            classes << presente.classe;
    return classes;
}

QStringList Verification::Lister_Classes_Seance(const Position& position, const Cellule& cellule) const
{
    QStringList classes;
    if (cellule.seine.Salle().isEmpty())
        return classes;
    if (cellule.RattrapageL) {
        for (const SeanceDeDate& rattrapage : rattrapages)
            if (rattrapage.position == position && rattrapage.seine.Partage(cellule.seine))
                classes << rattrapage.classe;
    } else {
        for (const SeancesPrevues::Prise& prise : seances.A_La_Place({{Semestre::Salle, cellule.seine.Salle()}}, position))
            if (seances.Lire(prise).Partage(cellule.seine))
                classes << prise.classe;
    }
    classes.sort(Qt::CaseInsensitive);
    return classes;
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

Icones Verification::Indiquer_Placements(const Semaine& semaine, const Position& origine, bool inclusif) const
{
    Icones icones = semaine.icones;
    const Cellule& pressee = semaine[origine];
    if (pressee.Vide())
        return icones;

    Placement placement = Preparer_Deplacement(origine, pressee);
    placement.inclusif = inclusif;
    const QString& premier = pressee.seine.Enseignant();
    const Masques souhaits = disponibilites->Souhaits(premier);
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= semaine.Nb_Lignes(); ++rangee) {
            placement.position = {semaine.Jour(colonne), rangee};
            placement.creneau = semaine[placement.position].Horaire();
            Icone& icone = icones[size_t(colonne)][size_t(rangee - 1)];
            if (Verifier_Placement(placement))
                icone = Icone::Conflit;
            else if (!premier.isEmpty()
                && (souhaits.Contient(placement.position) || disponibilites->Est_Propose(premier, placement.position)))
                icone = Icone::Souhait;
        }
    return icones;
}

Verification Conflits::Ouvrir(const Vue& vue, const Semaine& semaine)
{
    repertoire.Relever(contexte.base);
    Verification verification(
        vue, contexte.textes, SeancesPrevues(contexte.semestres.Lire(contexte.base, vue.tranche), semaine), Enseignants(vue.tranche));
    verification.refus_comptent = RefEns;
    if (vue.Mode_Rattrapage)
        verification.rattrapages = Rattrapages_Prevus(contexte.base, vue.tranche, semaine);
    return verification;
}
