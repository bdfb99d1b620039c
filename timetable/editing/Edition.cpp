#include "timetable/editing/Edition.h"

#include "common/sessions/Temps.h"
#include "platform/Nombres.h"
#include "timetable/editing/Fusion.h"
#include "timetable/editing/Sauvegarde.h"

Cellule Edition::Cellule_Vide(const Position& position) const
{
    Cellule vide;
    vide.seine.Poser_Forme(CodeSemaine::Entiere);
    vide.Debut = grille.Rangee(position.rangee).debut;
    vide.Duree = grille.Rangee(position.rangee).duree;
    return vide;
}

// Everything travels but the start: a session takes that of its new place.
void Edition::Copier_Seance(Cellule& cible, const Cellule& source) const
{
    const int debut = cible.Debut;
    cible = source;
    cible.Debut = debut;
    cible.seine.Poser_Debut(debut);
}

void Edition::Ramasser(const Cellule& cellule)
{
    semaine.SeanceTmp = cellule;
    semaine.SeanceTmp.seine.Poser_Commune(false);
}

Depot Edition::Deposer_Seance(const std::optional<Position>& source, const Position& cible, bool fusionner)
{
    const Cellule deplacee = source ? semaine[*source] : semaine.SeanceTmp;
    const Cellule avant = semaine[cible];
    if (!semaine.Lue || deplacee.Vide() || deplacee.Groupe || !contexte.Peut_Saisir(vue.Mode_Rattrapage)
        || (!source && vue.Mode_Rattrapage))
        return {};
    if (source == cible || (vue.Mode_Rattrapage && !avant.Vide())) {
        Ramasser(avant);
        return {Depot::Ramassee};
    }

    const Verification verification = conflits.Ouvrir(vue, semaine);
    const QStringList classes = source ? verification.Lister_Classes_Seance(*source, deplacee) : QStringList();
    const int duree = deplacee.seine[Seine::Duree].isEmpty() ? deplacee.Duree : Nombres::Entier(deplacee.seine[Seine::Duree]);
    const Placement placement{deplacee.seine, cible, {avant.Debut, duree}, classes, source, deplacee.Dido};
    if (const Conflit conflit = verification.Verifier_Placement(placement))
        return {Depot::Conflit, conflit.Texte()};
    const QStringList communes = deplacee.seine.Est_Commune() ? classes : QStringList();

    Cellule posee = avant;
    Copier_Seance(posee, deplacee);
    if (vue.Mode_Rattrapage) {
        posee.RattrapageL = true;
        posee.Presence = posee.Absence_Globale = false;
        semaine[cible] = posee;
        Noter(verification, cible, posee, communes);
        return {Depot::A_Saisir};
    }

    // What the shown class joins to its own session reaches the other classes as it is.
    const std::optional<Cellule> fusion = fusionner || avant.Dido || deplacee.Dido ? Fusionner(avant, deplacee, vue.genre) : std::nullopt;
    semaine[cible] = fusion.value_or(posee);
    Noter(verification, cible, posee, communes);
    Noter(verification, cible, semaine[cible]);
    semaine.SeanceTmp = {};
    if (!avant.Vide())
        Ramasser(avant);
    if (source) {
        semaine[*source] = Cellule_Vide(*source);
        Noter(verification, *source, semaine[*source], communes);
    }
    return {Depot::Placee};
}

void Edition::Modifier(const Position& position, const Cellule& cellule, const QStringList& communes)
{
    const Verification verification = conflits.Ouvrir(vue, semaine);
    semaine[position] = cellule;
    Noter(verification, position, cellule, communes);
}

void Edition::Garder_Communes(const Position& position, const QStringList& communes)
{
    const Seine& seance = semaine[position].seine;
    QStringList sorties;
    for (const auto& [cle, ecriture] : semaine.a_ecrire)
        if (cle.position == position && !Base::Egaux(cle.classe, vue.nom) && !communes.contains(cle.classe) && ecriture.seine
            && ecriture.seine->Partage(seance))
            sorties << cle.classe;

    // It was not entered for them, nor moved from where they have it. Another session that they had there was moved away: it still is.
    for (auto attente = semaine.a_ecrire.begin(); attente != semaine.a_ecrire.end();) {
        const Ecriture::Cle& cle = attente->first;
        Ecriture& ecriture = attente->second;
        const bool etait_la = ecriture.avant && ecriture.avant->Partage(seance);
        const bool ici = cle.position == position;
        if (!sorties.contains(cle.classe) || (!ici && (ecriture.seine || !etait_la))) {
            ++attente;
        } else if (ici && ecriture.avant && !etait_la) {
            ecriture.seine.reset();
            ++attente;
        } else {
            attente = semaine.a_ecrire.erase(attente);
        }
    }
}

void Edition::Effacer(const Position& position, bool toutes)
{
    const Verification verification = conflits.Ouvrir(vue, semaine);
    const Cellule avant = semaine[position];
    const QStringList communes = toutes && avant.seine.Est_Commune() ? verification.Lister_Classes_Seance(position, avant) : QStringList();
    semaine[position] = Cellule_Vide(position);
    Cellule effacee = semaine[position];
    effacee.RattrapageL = avant.RattrapageL;   // it goes from the make-up sessions
    Noter(verification, position, effacee, communes);
}

void Edition::Aligner(const Position& position)
{
    Cellule cellule = semaine[position];
    cellule.Debut = grille.Rangee(position.rangee).debut;
    cellule.seine.Poser_Debut(cellule.Debut);
    if (cellule.Vide())
        semaine[position] = cellule;
    else
        Modifier(position, cellule);
}

// Only the class view is stored: the other views join and translate what they show.
void Edition::Noter(const Verification& verification, const Position& position, const Cellule& cellule, const QStringList& communes)
{
    if (vue.genre != Vue::Classe || cellule.Groupe || !semaine.Lue)
        return;
    std::optional<Seine> seine;
    if (!cellule.Vide()) {
        seine = cellule.seine;
        if (cellule.seine[Seine::Debut].isEmpty())
            seine->Poser_Debut(cellule.Debut);
    }
    const Ecriture::Table table = cellule.RattrapageL ? Ecriture::Ratrap : Ecriture::Emplois;
    const QDate date = cellule.RattrapageL ? semaine.dates[size_t(semaine.Colonne(position.jour))] : QDate();
    QStringList classes{vue.nom};
    for (const QString& classe : communes)
        if (!Base::Egaux(classe, vue.nom))
            classes << classe;
    for (const QString& classe : classes) {
        const Ecriture::Cle cle{table, classe, vue.tranche, position, date};
        const auto [attente, nouvelle] = semaine.a_ecrire.try_emplace(cle);
        Ecriture& ecriture = attente->second;
        if (nouvelle)
            ecriture.avant = verification.Stockee(cle);
        ecriture.seine = seine;
        ecriture.Controlc = cellule.Controlc;
        if (!ecriture.seine && !ecriture.avant)
            semaine.a_ecrire.erase(attente);   // the place was free and is again
    }
}

void Edition::Valider()
{
    Enregistrer(contexte.base, semaine, vue.nom);
    semaine.a_ecrire.clear();
}
