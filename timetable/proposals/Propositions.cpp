#include "timetable/proposals/Propositions.h"

#include "common/sessions/SeancesDonnees.h"
#include "timetable/editing/Edition.h"
#include "timetable/editing/Sauvegarde.h"
#include "timetable/proposals/Proposition.h"
#include "timetable/views/RenduVue.h"

#include <algorithm>

namespace
{
constexpr int blocs_comptes[] = {0, 1, Seine::premier_bloc_B};   // the first group, the second, week B

// By the stored rows: what the cells show may be joined or translated.
void Decompter_Dido_Grille(PlanDido& plan, const Vue& vue, const Semaine& semaine)
{
    for (const auto& [cle, seine] : semaine.lues) {
        for (const int bloc : blocs_comptes) {
            if (seine.Matiere(bloc).isEmpty())
                continue;
            const int type = Type_Du_Bloc(seine, bloc);
            if (vue.genre == Vue::Classe)
                plan.Decompter_Dido(type, seine.Matiere(bloc));
            else if (seine.Enseignant_Du_Bloc(bloc, vue.nom))
                plan.Decompter_Dido_Seance(cle.classe, type, seine.Matiere(bloc));
        }
    }
}

// The plan counts the sessions of both groups. A new one goes to the second group when the first is ahead; a common one stays as the
// other classes know it.
void Partager_Entre_Groupes(const Semestre& semestre, const RenduVue& rendu, Semaine& semaine)
{
    std::map<std::tuple<QString, int, QString>, int> avance;   // of the first group, by class, type and subject
    const auto compter = [&](const QString& classe, const Seine& seine) {
        for (const Partie& partie : seine.Forme().Parties())
            avance[{Base::Plier(classe), seine.Numero_Type(), seine.Matiere(partie.bloc)}] += (partie.groupe == 1) - (partie.groupe == 2);
    };
    const auto partager = [&](Cellule& cellule, int rangee, Seine& seine) {
        if (seine.Forme().parties[0].groupe == 1 && !seine.Est_Commune()
            && avance[{Base::Plier(seine.Nom_Classe()), seine.Numero_Type(), seine.Matiere()}] > 0) {
            seine.Poser_Bloc(1, seine.Lire_Bloc(0));
            seine.Poser_Bloc(0, {.matiere = " "});   // without a first subject there would be no row
            cellule = rendu.Cellule_De(seine, rangee);
            cellule.Dido = true;
        }
        compter(seine.Nom_Classe(), seine);
    };
    for (int rang = 0; rang < int(semestre.Seances().size()); ++rang)   // another teacher may have the first group
        compter(semestre[rang].classe, semestre.Lire(rang));
    for (auto& [cle, ecriture] : semaine.a_ecrire)
        partager(semaine[cle.position], cle.position.rangee, *ecriture.seine);
    partager(semaine.SeanceTmp, 1, semaine.SeanceTmp.seine);
}

// The first line with sessions left, whatever day it prefers.
Cellule Preparer_Seance_Suivante(const PlanDido& plan, const RenduVue& rendu)
{
    const auto ligne = std::ranges::find_if(plan.Lignes(), [](const LigneDido& l) { return l.reste > 0; });
    if (ligne == plan.Lignes().end() || ligne->etude.Module.trimmed().isEmpty())
        return {};
    Cellule cellule = rendu.Cellule_De(ligne->Seance(ligne->etude.Enseignants[0]), 1);
    cellule.seine.Poser_Duree(cellule.Duree);
    cellule.seine.Poser_Commune(false);   // nobody shares it until it is placed
    cellule.Dido = true;
    return cellule;
}
}

bool Propositions::Concerne(const EmploiMontre& emploi)
{
    const Vue& vue = emploi.vue;
    return vue.Chk_Dido && !vue.Mode_Rattrapage && !emploi.Consultation() && (vue.genre == Vue::Classe || vue.genre == Vue::Enseignant)
        && !vue.nom.isEmpty();
}

PlanDido Propositions::Charger(EmploiMontre& emploi)
{
    const Vue& vue = emploi.vue;
    const std::shared_ptr<const PlansEtudes> tous = conflits.Plans();
    const PlanDido::Cadre cadre{
        .periode = conflits.Periode_Du_Plan(vue.tranche),
        .scolaire = !contexte.etablissement.Est_Superieur(),
        .types = emploi.vues.Types().Nombre_Lus(),
    };
    const auto categorie = [this](const QString& classe) { return contexte.noms.Categorie_Classe(classe); };
    return vue.genre == Vue::Classe ? PlanDido::Charger_Dido_Classe(*tous, cadre, vue.nom, categorie(vue.nom))
                                    : PlanDido::Charger_Dido_Enseignant(*tous, cadre, vue.nom, categorie);
}

PlanDido Propositions::Proposer(EmploiMontre& emploi, const QStringList& amphis)
{
    const Vue& vue = emploi.vue;
    Semaine& semaine = emploi.semaine;
    PlanDido plan = Charger(emploi);
    const RenduVue rendu(contexte, emploi.vues.libelles, vue, {}, emploi.grille, semaine);
    if (!vue.Montre_Propositions()) {
        Decompter_Dido_Grille(plan, vue, semaine);
        const Verification verification = conflits.Ouvrir(vue, semaine, true);
        Edition edition(contexte, conflits, vue, emploi.grille, semaine);
        const Proposition::Choix choix{
            .RefEns = conflits.RefEns, .scolaire = !contexte.etablissement.Est_Superieur(), .grille = emploi.grille, .amphis = amphis};
        Proposition(verification, vue, semaine, plan, choix, *conflits.Tables())
            .Proposer([&](const Position& position, const Seine& seine) {
                if (semaine[position].Vide())
                    edition.Proposer(verification, position, rendu.Cellule_De(seine, position.rangee));
                else
                    edition.Joindre(verification, position, seine);
            });
    }
    semaine.SeanceTmp = Preparer_Seance_Suivante(plan, rendu);
    if (!vue.Montre_Propositions())   // a wish counts for the teacher of the first group
        Partager_Entre_Groupes(*contexte.semestres.Lire(contexte.base, vue), rendu, semaine);
    return plan;
}

Propositions::Bilan Propositions::Generer(
    EmploiMontre& emploi, const QString& nom, const OptionsVue& options, const std::function<void()>& completer, int zone)
{
    const auto marque = [&] { return contexte.base.Marque({"Emplois", "Ratrap", "Abscence", "Tranche"}); };
    const Empreinte lue = marque();
    emploi.vue.nom = nom;
    emploi.Afficher_Emploi(options);
    QStringList amphis;
    if (emploi.vue.genre == Vue::Classe)
        amphis = conflits.Tables()->Amphis(contexte.noms.Categorie_Classe(nom), conflits.Periode_Du_Plan(emploi.vue.tranche), zone);
    const PlanDido plan = Proposer(emploi, amphis);
    const int proposees = int(emploi.semaine.a_ecrire.size());
    if (completer)
        completer();
    const auto sans_enseignant = std::ranges::count_if(emploi.semaine.a_ecrire,
        [](const auto& ecriture) { return ecriture.second.seine && ecriture.second.seine->Enseignants().isEmpty(); });
    Enregistrer(
        contexte, emploi.semaine, conflits.repertoire, [] {},
        [&] {
            if (marque() == lue)   // the proposals were checked against all that is stored
                return;
            const QStringList pris = Edition(contexte, conflits, emploi.vue, emploi.grille, emploi.semaine).Deja_Pris();
            if (!pris.isEmpty())
                throw Erreur(Dire_Place_Modifiee(pris.join(", ")));
        });
    return {proposees, plan.Total() - plan.Compter_Dido(), plan.Total(), int(sans_enseignant)};
}
