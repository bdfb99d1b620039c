#include "timetable/editing/Edition.h"

#include "common/Temps.h"
#include "platform/Nombres.h"
#include "timetable/editing/Fusion.h"
#include "timetable/editing/Sauvegarde.h"

Cellule Edition::Cellule_Vide(const Position& position) const
{
    Cellule vide;
    vide.seine.Set_Seine(Seine::Code, QStringLiteral("00"));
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
    cible.seine.Set_Seine(Seine::Debut, Texte_Minutes(debut));
}

void Edition::Ramasser(const Position& position)
{
    semaine.SeanceTmp = semaine[position];
    semaine.SeanceTmp.seine.Set_Seine(Seine::Commune, QStringLiteral("False"));
}

Depot Edition::Deposer_Seance(const std::optional<Position>& source, const Position& cible, bool fusionner)
{
    const Cellule deplacee = source ? semaine[*source] : semaine.SeanceTmp;
    const Cellule avant = semaine[cible];
    if (deplacee.Vide() || deplacee.Groupe || !deplacee.Lue || !avant.Lue || (!contexte.Locale && !vue.Mode_Rattrapage) || (!source && vue.Mode_Rattrapage))
        return {};
    if (source == cible || (vue.Mode_Rattrapage && !avant.Vide())) {
        Ramasser(cible);
        return {Depot::Ramassee};
    }

    const Verification verification = conflits.Ouvrir(vue, semaine);
    const QStringList classes = source ? verification.Lister_Classes_Seance(*source, deplacee.seine.Matiere(), deplacee.seine.Salle()) : QStringList();
    const int duree = deplacee.seine[Seine::Duree].isEmpty() ? deplacee.Duree : Nombres::Entier(deplacee.seine[Seine::Duree]);
    const Placement placement{deplacee.seine, cible, {avant.Debut, duree}, classes, source, deplacee.Dido};
    if (const Conflit conflit = verification.Verifier_Placement(placement))
        return {Depot::Conflit, conflit.Texte()};
    const QStringList communes = deplacee.seine.Est_Commune() ? classes : QStringList();

    Cellule& posee = semaine[cible];
    if (vue.Mode_Rattrapage) {
        Copier_Seance(posee, deplacee);
        posee.RattrapageL = true;
        posee.Presence = posee.Absence_Globale = false;
        Noter(cible, communes);
        return {Depot::A_Saisir};
    }

    const std::optional<Cellule> fusion = fusionner || avant.Dido || deplacee.Dido ? Fusionner(avant, deplacee, vue.genre) : std::nullopt;
    if (fusion)
        posee = *fusion;
    else
        Copier_Seance(posee, deplacee);
    semaine.SeanceTmp = {};
    if (!avant.Vide()) {
        semaine.SeanceTmp = avant;
        semaine.SeanceTmp.seine.Set_Seine(Seine::Commune, QStringLiteral("False"));
    }
    if (source) {
        semaine[*source] = Cellule_Vide(*source);
        Noter(*source, communes);
    }
    Noter(cible, communes);
    return {Depot::Placee};
}

void Edition::Modifier(const Position& position, const Cellule& cellule, const QStringList& communes)
{
    semaine[position] = cellule;
    Noter(position, communes);
}

void Edition::Garder_Communes(const Position& position, const QStringList& communes)
{
    const Seine& seance = semaine[position].seine;
    const auto est_elle = [&](const Seine& seine) { return seine.Matiere() == seance.Matiere() && seine.Salle() == seance.Salle(); };
    for (auto attente = semaine.a_ecrire.begin(); attente != semaine.a_ecrire.end();) {
        const Ecriture::Cle& cle = attente->first;
        Ecriture& ecriture = attente->second;
        if (cle.position != position || Base::Plier(cle.classe) == Base::Plier(vue.nom) || communes.contains(cle.classe) || !ecriture.seine || !est_elle(*ecriture.seine)) {
            ++attente;
            continue;
        }
        // Another session that the class has stored there had been moved away before: it still is.
        const int ligne = cle.table == Ecriture::Emplois ? depart->Trouver(cle.classe, position) : -1;
        if (ligne >= 0 && !est_elle(depart->Lire(ligne)))
            (attente++)->second = {};
        else
            attente = semaine.a_ecrire.erase(attente);
    }
}

void Edition::Effacer(const Position& position, bool toutes)
{
    Cellule& cellule = semaine[position];
    QStringList communes;
    if (toutes && cellule.seine.Est_Commune())
        communes = conflits.Ouvrir(vue, semaine).Lister_Classes_Seance(position, cellule.seine.Matiere(), cellule.seine.Salle());
    const bool rattrapage = cellule.RattrapageL;
    cellule = Cellule_Vide(position);
    cellule.RattrapageL = rattrapage;   // its pending write belongs to the make-up sessions
    Noter(position, communes);
    cellule.RattrapageL = false;
}

void Edition::Aligner(const Position& position)
{
    Cellule& cellule = semaine[position];
    cellule.Debut = grille.Rangee(position.rangee).debut;
    cellule.seine.Set_Seine(Seine::Debut, Texte_Minutes(cellule.Debut));
    if (!cellule.Vide())
        Noter(position, {});
}

// Only the class view is stored: the other views join and translate what they show.
void Edition::Noter(const Position& position, const QStringList& communes)
{
    const Cellule& cellule = semaine[position];
    if (vue.genre != Vue::Classe || cellule.Groupe || !cellule.Lue)
        return;
    Ecriture ecriture;
    ecriture.Controlc = cellule.Controlc;
    if (!cellule.Vide()) {
        ecriture.seine = cellule.seine;
        if (cellule.seine[Seine::Debut].isEmpty())
            ecriture.seine->Set_Seine(Seine::Debut, Texte_Minutes(cellule.Debut));
    }
    const Ecriture::Table table = cellule.RattrapageL && vue.Mode_Rattrapage ? Ecriture::Ratrap : Ecriture::Emplois;
    Poser_Ecriture(table, vue.nom, position, ecriture);
    for (const QString& classe : communes)
        if (Base::Plier(classe) != Base::Plier(vue.nom))
            Poser_Ecriture(table, classe, position, ecriture);
}

void Edition::Poser_Ecriture(Ecriture::Table table, const QString& classe, const Position& position, const Ecriture& ecriture)
{
    if (semaine.a_ecrire.empty())
        depart = contexte.semestres.Lire(contexte.base, vue.tranche);
    const QDate date = table == Ecriture::Ratrap ? semaine.dates[size_t(semaine.Colonne(position.jour))] : QDate();
    semaine.a_ecrire[{table, classe, vue.tranche, position, date}] = ecriture;
}

void Edition::Valider()
{
    if (semaine.a_ecrire.empty())
        return;
    Enregistrer(contexte.base, semaine, vue.nom, *depart);
    semaine.a_ecrire.clear();
}
