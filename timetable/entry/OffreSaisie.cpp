#include "timetable/entry/OffreSaisie.h"

#include "common/school/LegendesFiche.h"
#include "platform/Traduction.h"

#include <QSet>

#include <algorithm>
#include <set>

namespace
{
using Ensemble = QSet<QString>;   // folded

bool Convient(const QString& critere, const QString& valeur)
{
    return critere.isEmpty() || Base::Egaux(critere, valeur);
}

// A criterion that is no number fits nothing.
template <typename F>
bool Convient_Nombre(const QString& critere, F convient)
{
    bool est_nombre = false;
    const int nombre = critere.trimmed().toInt(&est_nombre);
    return critere.isEmpty() || (est_nombre && convient(nombre));
}

struct Occupes
{
    Ensemble enseignants, salles;
};

// Who and what is taken at a time of the cell's day. The session of these classes there is being entered: its people may change places.
Occupes Chercher_Occupes(const Verification& verification, const Moment& cherche, const Position& ici, const QStringList& siennes)
{
    Occupes occupes;
    for (const Engagement& prise : verification.Occupations({}, cherche.jour, cherche.horaire)) {
        if (prise.position == ici && Contient(siennes, prise.classe))
            continue;
        for (const Partie& partie : prise.seine.Forme().Parties()) {
            if (!Moment{prise.position.jour, *prise.horaire, partie.semaine}.Rencontre(cherche))
                continue;
            const Seine::Bloc bloc = prise.seine.Lire_Bloc(partie.bloc);
            occupes.salles.insert(Base::Plier(bloc.salle));
            for (const QString& enseignant : bloc.enseignants)
                occupes.enseignants.insert(Base::Plier(enseignant));
        }
    }
    return occupes;
}

// Who is free, of the department or else by the criteria.
template <typename T, typename F>
QStringList Offrir(const std::vector<T>& elements, const DemandeSaisie& demande, const Ensemble& occupes, F convient)
{
    QStringList noms;
    for (const T& element : elements) {
        const bool offert = demande.filtre.departement
            ? Base::Egaux(element.departement, *demande.filtre.departement) || (demande.filtre.neutres && element.departement.isEmpty())
            : convient(element);
        if (offert && !element.nom.isEmpty() && !occupes.contains(Base::Plier(element.nom)))
            noms << element.nom;
    }
    return noms;
}
}

Offre OffreSaisie::Chercher(
    const DemandeSaisie& demande, const Semaine& semaine, int alternance, bool selon_dido, const std::optional<Creneau>& horaire)
{
    const Verification verification = conflits.Ouvrir(demande.vue, semaine);
    Occupes occupes;
    if (demande.position) {
        const Cellule& ici = semaine[*demande.position];
        const int jour = demande.position->jour;
        const Moment moment{
            jour, horaire.value_or(ici.Horaire()), demande.vue.Mode_Rattrapage ? verification.Alternance(jour) : alternance};
        QStringList siennes;
        if (demande.vue.genre == Vue::Classe && !demande.vue.Mode_Rattrapage)
            siennes = QStringList(demande.vue.nom)
                + (ici.seine.Est_Commune() ? verification.Tenantes(*demande.position, ici.seine) : QStringList());
        occupes = Chercher_Occupes(verification, moment, *demande.position, siennes);
    }
    const std::shared_ptr<const TablesSaisie> tables = conflits.Tables();

    Offre offre;
    offre.matieres = Matieres(*tables, demande, selon_dido);
    offre.enseignants = Offrir(tables->enseignants, demande, occupes.enseignants, [&](const TablesSaisie::Enseignant& e) {
        return !choix.Selection_Enseignant
            || (Convient(choix.Ens_Dep, e.departement) && Convient(choix.Ens_Grd, e.grade) && Convient(choix.Ens_Natu, e.nature));
    });
    offre.salles = Offrir(tables->salles, demande, occupes.salles, [&](const TablesSaisie::Salle& s) {
        return !choix.Selection_Salle
            || (Convient_Nombre(choix.Salle_Cap, [&](int places) { return s.places >= places; }) && Convient(choix.Salle_Nat, s.nature)
                && Convient_Nombre(choix.Salle_Zone, [&](int zone) { return s.zone == zone; }));
    });

    if (conflits.RefEns && demande.position) {
        const Disponibilites& disponibilites = verification.Enseignants();
        offre.enseignants.removeIf([&](const QString& nom) {
            const bool refuse
                = disponibilites.Refus(nom).Contient(*demande.position) || disponibilites.Jour_Ped(nom).Contient(*demande.position);
            if (refuse)
                occupes.enseignants.insert(Base::Plier(nom));
            return refuse;
        });
    }
    offre.enseignants_pris = occupes.enseignants;
    offre.salles_prises = occupes.salles;
    return offre;
}

QStringList OffreSaisie::Matieres(const TablesSaisie& tables, const DemandeSaisie& demande, bool selon_dido)
{
    QStringList noms;
    if (demande.vue.Chk_Dido) {
        const int periode = conflits.Periode_Du_Plan(demande.vue.tranche);
        for (const LigneEtude& ligne : tables.plan)
            if (ligne.Vaut_Pour(periode) && Base::Egaux(ligne.Categorie, demande.Categorie_Courante))
                noms << ligne.Module;
        noms.removeAll({});
        return noms;
    }

    if (!choix.Selection_Matiere) {
        noms = Offrir(tables.matieres, demande, {}, [](const TablesSaisie::Matiere&) { return true; });
        noms.erase(std::unique(noms.begin(), noms.end(), Base::Egaux), noms.end());
        return noms;
    }

    // While a class is shown, its category and the semester of its study plan are the ones that are meant.
    if (demande.vue.genre == Vue::Classe) {
        choix.Mat_Cla = contexte.noms.Categorie_Classe(demande.vue.nom);
        if (!choix.Mat_Per.isEmpty())
            choix.Mat_Per = QString::number(conflits.Periode_Du_Plan(demande.vue.tranche));
    }
    if (selon_dido) {
        if (choix.Mat_Dep.isEmpty() && choix.Mat_Pan.isEmpty())   // the plan knows neither
            for (const LigneEtude& ligne : tables.plan)
                if (Convient(choix.Mat_Cla, ligne.Categorie)
                    && Convient_Nombre(choix.Mat_Per, [&](int periode) { return ligne.Tranche == periode; }))
                    noms << ligne.Module;
    } else {
        const auto de_la_periode = [&](const TablesSaisie::Matiere& m) {   // a part of a semester may have some of its own
            return Convient(choix.Mat_Per, m.periode)
                || (demande.vue.genre == Vue::Classe && m.periode == QString::number(demande.vue.tranche));
        };
        for (const TablesSaisie::Matiere& m : tables.matieres)
            if (!choix.Mat_Pan.isEmpty()
                    ? Base::Egaux(choix.Mat_Pan, m.panier)
                    : Convient(choix.Mat_Dep, m.departement) && Convient(choix.Mat_Cla, m.categorie) && de_la_periode(m))
                noms << m.nom;
    }
    noms.removeAll({});
    return noms;
}

QStringList OffreSaisie::Specialistes(const DemandeSaisie& demande, const QString& matiere)
{
    const int tranche = demande.vue.tranche;
    const QString cherchee = matiere.trimmed();
    return conflits.Plans()->Enseignants_Du_Plan(demande.Categorie_Courante, conflits.Periode_Du_Plan(tranche), cherchee)
        + conflits.Enseignants(tranche)->Specialistes(cherchee);
}

ClassesCommunes OffreSaisie::Chercher_Communes(const DemandeSaisie& demande, const Semaine& semaine, const Saisie& saisie)
{
    ClassesCommunes communes;
    Ensemble prises;
    if (demande.position) {
        const Verification verification = conflits.Ouvrir(demande.vue, semaine);
        const Position& position = *demande.position;
        const Cellule& cellule = semaine[position];
        communes.partagent = verification.Tenantes(position, cellule.seine.Est_Commune() ? cellule.seine : saisie.Construire_Seine());
        communes.partagent.removeIf([&](const QString& classe) { return Base::Egaux(classe, saisie.classe); });
        // A class that has its lesson of every week there may join a stored make-up session, but only if the user ticks it.
        const auto cle = [&](const QString& classe) {
            return Ecriture::Cle{Ecriture::Ratrap, classe, demande.vue.Tranche_Du(position.jour), position, semaine.Date(position)};
        };
        if (semaine.Ligne_Lue(cle(saisie.classe)))
            communes.partagent.removeIf([&](const QString& classe) {
                const bool partie = !verification.Stockee(cle(classe));
                if (partie)
                    communes.libres << classe;
                return partie;
            });

        const Creneau horaire{Minutes(saisie.debut).value_or(cellule.Debut), saisie.duree};
        const SeancesPrevues& seances = verification.Seances();
        for (const auto& genantes : {seances.A_La_Place({}, position), seances.Occupations({}, position.jour, horaire)})
            for (const SeancesPrevues::Prise& prise : genantes)
                prises.insert(Base::Plier(prise.classe));
        for (const Engagement& prise : verification.Occupations({}, position.jour, horaire))
            prises.insert(Base::Plier(prise.classe));
        for (const SeanceDeDate& rattrapage : verification.Rattrapages())
            if (rattrapage.position == position)
                prises.insert(Base::Plier(rattrapage.classe));
    }
    for (const TablesSaisie::Classe& classe : Tables().classes)
        if (!prises.contains(Base::Plier(classe.nom)))
            communes.libres << classe.nom;
    return communes;
}

CriteresOfferts OffreSaisie::Criteres()
{
    CriteresOfferts offerts;
    offerts.departements = Listes::Departements(contexte);
    for (const QString& statut : statuts_enseignant)
        offerts.statuts.push_back({statut, Nom_Statut(statut)});
    for (const char* zone : {"0", "1", "2", "3", "4", "5"})
        offerts.zones.push_back({zone, zone});
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Titre`, `TitreL` FROM `Grade` WHERE `Titre`<>'' ORDER BY `Titre`"))
        offerts.grades.push_back({ligne.Texte(0), Traduit(ligne.Texte(ligne.Texte(1).isEmpty() ? 0 : 1))});
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom` FROM `CatClasse` WHERE `Nom`<>'' ORDER BY `Nom`"))
        offerts.categories.push_back({ligne.Texte(0), contexte.noms.Traduire_Nom(ligne.Texte(0), Noms::Categorie)});
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Ident` FROM `Tranche` WHERE `Ident`<>'' ORDER BY `Ident`"))
        offerts.periodes.push_back({ligne.Texte(0), ligne.Texte(0)});

    std::set<int> places;
    std::set<QString> types;
    for (const TablesSaisie::Salle& salle : Tables().salles) {
        if (salle.places != 0)
            places.insert(salle.places);
        if (!salle.nature.isEmpty())
            types.insert(salle.nature);
    }
    for (const int nombre : places)
        offerts.capacites.push_back({QString::number(nombre), QString::number(nombre)});
    for (const QString& type : types) {   // the number of a session type
        const QString nom = Traduit(Types()[type.toInt()].libelle);
        offerts.natures_salles.push_back({type, nom.isEmpty() ? type : nom});
    }
    return offerts;
}

ChargeEnseignant OffreSaisie::Charge()
{
    return {contexte, Types()};
}

const TypesSeance& OffreSaisie::Types()
{
    return types.Lire(contexte.base, {"TypeSeance"}, [&] { return TypesSeance::Lire(contexte.base).Traduits(); });
}
