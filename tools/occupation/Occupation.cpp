#include "tools/occupation/Occupation.h"

#include "common/school/Annuaire.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/school/JourTenu.h"
#include "common/school/Listes.h"
#include "common/school/Pointages.h"
#include "common/sessions/Semestre.h"

#include <QSet>

namespace Zedara
{
namespace
{
// Sessions of one row that meet share a box; those that follow one another have one each.
void Ranger(std::vector<Case>& cases, const QString& salle, Occupant occupant, bool rattrapage)
{
    const auto meme = std::ranges::find_if(cases,
        [&](const Case& une) { return une.occupants[0].position == occupant.position && une.Horaire().Chevauche(occupant.horaire); });
    if (meme == cases.end())
        cases.push_back({salle, {std::move(occupant)}, rattrapage});
    else if (meme->rattrapage == rattrapage)
        meme->occupants.push_back(std::move(occupant));
}

// Whether a session that has begun earlier still runs when this row begins.
bool Seance_Deborde(const std::vector<Total>& totaux, int rang, const Case& une)
{
    const int debut = totaux[size_t(une.Rang_Seance())].creneau.debut, rangee = totaux[size_t(rang)].creneau.debut;
    return debut < rangee && rangee < debut + une.Horaire().duree;
}

void Compter(std::vector<Total>& totaux, const Rangee& rangee)
{
    for (int rang = 0; rang < int(totaux.size()); ++rang) {
        Total& total = totaux[size_t(rang)];
        bool occupee = false;
        for (const Case& une : rangee.cases) {
            occupee |= une.Rang_Seance() == rang || Seance_Deborde(totaux, rang, une);
            if (une.Rang_Seance() == rang && total.Enseignants_Creneau && !une.Texte_Case.trimmed().isEmpty())
                *total.Enseignants_Creneau += Nombre_Parties(une.Texte_Case);
        }
        total.Places_Creneau += occupee ? rangee.places.value_or(0) : 0;
    }
}
}

// All that is stored about the shown day, read once for a drawing.
class Occupation::Journee
{
public:
    Journee(Occupation& occupation, const std::vector<Salle>& salles, const Planche& planche, bool avec_rattrapages);
    Rangee Lire(const Salle& salle) const;

private:
    Lignes Lire_Du_Jour(const QString& table) const;
    void Lire_Rattrapages();
    void Lire_Absences();
    bool Libere_Sa_Salle(const Occupant& lecon) const;
    std::vector<Case> Seances(const QString& salle) const;
    std::vector<Case> Epreuves(const QString& salle) const;
    std::optional<int> Places_Examen(const Occupant& occupant) const;
    void Completer(Case& une, const Salle& salle) const;
    int Nombre_Etudiants(const QString& classe) const { return etudiants.value(Base::Plier(classe)); }
    int Capacite_Classe(const QString& classe) const { return capacites.value(Base::Plier(classe)); }

    const Occupation& occupation;
    const Base& base;
    const std::vector<Salle>& salles;
    const int jour;
    const TypesSeance types;
    const Redaction redaction;
    QHash<QString, int> etudiants, capacites;
    std::shared_ptr<const Semestre> semestre;
    std::vector<Examen> examens;
    std::vector<Occupant> rattrapages;
    JourTenu tenu;
    QMultiHash<std::pair<QString, QString>, Seine> absences_classes;   // by folded class and position code
    QSet<std::pair<QString, QString>> absences_etudiants;              // folded class with start
};

Occupation::Journee::Journee(Occupation& occupation, const std::vector<Salle>& salles, const Planche& planche, bool avec_rattrapages)
    : occupation(occupation), base(occupation.contexte.base), salles(salles), jour(occupation.date.dayOfWeek()),
      types(TypesSeance::Lire(base).Traduits()), redaction{occupation.details, occupation.contexte.noms, occupation.libelles, types,
                                                     planche.regle.Separateur_Lignes},
      tenu(Calendrier::Tranches(base), occupation.date, occupation.contexte.etablissement.Premier_Jour)
{
    etudiants = occupation.etudiants.Lire(
        base, {"Etudiant"}, [&] { return Nombres_Par_Nom(base, "SELECT `Classe`, count(*) FROM `Etudiant` GROUP BY `Classe`"); });
    capacites
        = occupation.capacites.Lire(base, {"Classe"}, [&] { return Nombres_Par_Nom(base, "SELECT `Nom`, `Capacite` FROM `Classe`"); });
    Lire_Absences();
    if (occupation.periode.Mode_Examen()) {
        std::ranges::copy_if(occupation.examens.De(base, occupation.periode), std::back_inserter(examens),
            [&](const Examen& examen) { return examen.position.Valide() && examen.position.jour == jour; });
        return;
    }
    semestre = occupation.contexte.semestres.Lire(base, planche.periode.tranche.Ident);
    if (avec_rattrapages && occupation.Tranche_Du_Jour())
        Lire_Rattrapages();
}

Lignes Occupation::Journee::Lire_Du_Jour(const QString& table) const
{
    return base.Lire(QStringLiteral("SELECT %1 FROM %2 WHERE `DateX`=? ORDER BY rowid").arg(ColonnesSeance::Liste(), Base::Nom(table)),
        {occupation.date});
}

void Occupation::Journee::Lire_Rattrapages()
{
    for (const Ligne& ligne : Lire_Du_Jour("Ratrap")) {
        const Position position = Position::De_Code(ligne.Texte("Seance"));
        const Seine seine = ColonnesSeance::Lire(ligne);
        if (!position.Valide() || position.jour != jour)
            continue;
        rattrapages.push_back({ligne.Texte("Classe"), position, PeriodeMontree::Horaire(seine, position), seine});
        tenu.Noter_Rattrapage(ligne.Texte("Classe"), position);
    }
}

void Occupation::Journee::Lire_Absences()
{
    const QDate& date = occupation.date;
    for (const Ligne& ligne : Lire_Du_Jour("Abscence")) {
        absences_classes.insert({Base::Plier(ligne.Texte("Classe")), ligne.Texte("Seance")}, ColonnesSeance::Lire(ligne));
        tenu.Noter_Absence(ligne.Texte("Classe"), Position::De_Code(ligne.Texte("Seance")), ColonnesSeance::Lire(ligne));
    }
    for (const Ligne& ligne : base.Lire("SELECT `Classe`, `HeureD` FROM `Etud_Abs` WHERE `Jour`=? AND `Nom`=`Classe`", {date}))
        absences_etudiants.insert({Base::Plier(ligne.Texte("Classe")), ligne.Texte("HeureD")});
}

// Whether a lesson leaves its room on this date: it belongs to the other week, or was missed.
bool Occupation::Journee::Libere_Sa_Salle(const Occupant& lecon) const
{
    const Seine reste = tenu.Sans_Les_Salles_Libres(lecon.classe, lecon.position, lecon.seine);
    return std::ranges::none_of(lecon.blocs, [&](int bloc) { return tenu.Tient(reste, bloc) && !reste.Salle(bloc).isEmpty(); });
}

std::vector<Case> Occupation::Journee::Seances(const QString& salle) const
{
    std::vector<Case> cases;
    const auto prendre = [&](Occupant occupant, bool rattrapage) {
        occupant.blocs = Blocs_En_Salle(occupant.seine, salle, occupation.details);
        if (occupant.blocs.empty())
            return;
        for (Case& une : cases)
            if (rattrapage && !une.rattrapage)
                std::erase_if(une.occupants,
                    [&](const Occupant& lecon) { return lecon.horaire.Chevauche(occupant.horaire) && Libere_Sa_Salle(lecon); });
        std::erase_if(cases, [](const Case& une) { return une.occupants.empty(); });
        Ranger(cases, salle, std::move(occupant), rattrapage);
    };
    for (const int ligne : semestre->De(Semestre::Salle, salle)) {
        const Semestre::Seance& seance = (*semestre)[ligne];
        if (!seance.position.Valide() || seance.position.jour != jour)
            continue;
        if (tenu.Est_Remplacee(seance.classe, seance.position))
            continue;
        const Seine seine = semestre->Lire(ligne);
        prendre({seance.classe, seance.position, PeriodeMontree::Horaire(seine, seance.position), seine}, false);
    }
    for (const Occupant& rattrapage : rattrapages)
        if (rattrapage.seine.Nomme_Salle(salle))
            prendre(rattrapage, true);
    return cases;
}

std::vector<Case> Occupation::Journee::Epreuves(const QString& salle) const
{
    const std::optional<QString>& matiere = occupation.details.selon_matiere;
    std::vector<Case> cases;
    for (const Examen& examen : examens)
        if (examen.Occupe_Salle(salle) && (!matiere || Base::Egaux(examen.seine.Matiere(), *matiere))) {
            const Creneau horaire = PeriodeMontree::Horaire(examen.seine, examen.position);
            Ranger(cases, salle, {examen.seine.Nom_Classe(), examen.position, horaire, examen.seine, {0}, true}, false);
        }
    return cases;
}

// The candidates are spread over all the rooms of their exam.
std::optional<int> Occupation::Journee::Places_Examen(const Occupant& occupant) const
{
    const Examen examen{occupant.position, occupant.seine};
    int places = 0;
    for (const Salle& salle : salles) {
        if (!examen.Occupe_Salle(salle.nom))
            continue;
        if (!salle.places)
            return {};
        places += *salle.places;
    }
    return places;
}

void Occupation::Journee::Completer(Case& une, const Salle& salle) const
{
    const Occupant& premier = une.occupants.front();
    une.Texte_Case = redaction.Contenu_Case(une.occupants);
    une.Detail_Case = redaction.Detail(une.occupants);
    une.places = premier.examen && !Examen{premier.position, premier.seine}.Salle(1).isEmpty() ? Places_Examen(premier) : salle.places;
    for (const int semaine : {1, 2}) {   // classes that take turns are never there together
        int etudiants = 0, effectif = 0;
        for (const Occupant& occupant : une.occupants)
            if (occupant.examen || Se_Tient(occupant.seine.Forme(), occupant.blocs.front(), semaine)
                || Se_Tient(occupant.seine.Forme(), occupant.blocs.back(), semaine)) {
                etudiants += Nombre_Etudiants(occupant.classe);
                effectif += Capacite_Classe(occupant.classe);
            }
        une.Etudiants_Case = std::max(une.Etudiants_Case, etudiants);
        une.Effectif_Case = std::max(une.Effectif_Case, effectif);
    }
    for (Occupant& occupant : une.occupants) {
        const QString classe = Base::Plier(occupant.classe);
        for (const Seine& absence : absences_classes.values({classe, occupant.position.Code()}))
            if (Pointages::Vise(absence, occupant.seine))
                Pointages::Joindre(occupant.absence, absence);
        occupant.absence_etudiants = absences_etudiants.contains({classe, Texte_Minutes(occupant.horaire.debut)});
    }
}

Rangee Occupation::Journee::Lire(const Salle& salle) const
{
    Rangee rangee{redaction.noms.Traduire_Nom(salle.nom, Noms::Salle), salle.places, semestre ? Seances(salle.nom) : Epreuves(salle.nom)};
    std::ranges::stable_sort(rangee.cases, {}, [](const Case& une) { return une.Horaire().debut; });
    for (Case& une : rangee.cases)
        Completer(une, salle);
    return rangee;
}

bool Planche::Contient(const Case& une) const
{
    const auto pareils = [](const Occupant& a, const Occupant& b) {
        return a.classe == b.classe && a.position == b.position && a.horaire == b.horaire && a.blocs == b.blocs
            && std::ranges::all_of(a.blocs, [&](int bloc) { return a.seine.Lire_Bloc(bloc) == b.seine.Lire_Bloc(bloc); });
    };
    return std::ranges::any_of(rangees, [&](const Rangee& rangee) {
        return std::ranges::any_of(rangee.cases, [&](const Case& autre) {
            return autre.salle == une.salle && std::ranges::is_permutation(autre.occupants, une.occupants, pareils);
        });
    });
}

RegleLignes RegleLignes::Regler_Lignes(int Nombre_Details, int Total_L_P)
{
    if (Total_L_P >= 20)
        return {200, {}, true};
    return {Nombre_Details == 3 ? 700 : Nombre_Details == 2 ? 400 : 300, "\r\n", Nombre_Details <= 1 || Total_L_P == 19};
}

QString Total::Texte() const
{
    return QString::number(Places_Creneau) + (Enseignants_Creneau ? '/' + QString::number(*Enseignants_Creneau) : QString());
}

Occupation::Occupation(Contexte& contexte, const PeriodeMontree& periode, const QDate& aujourdhui)
    : contexte(contexte), aujourdhui(aujourdhui), date(Lundi_Present())
{
    Choisir_Periode(periode);
}

QDate Occupation::Debut(const QDate& jour) const
{
    return Debut_Semaine(jour, contexte.etablissement.Premier_Jour);
}

QDate Occupation::Lundi_Present() const
{
    return Calendrier::Date_Du_Jour(Debut(aujourdhui), 1);
}

void Occupation::Choisir_Periode(const PeriodeMontree& nouvelle)
{
    if (periode.Mode_Examen() && !nouvelle.Mode_Examen())
        date = Lundi_Present();
    periode = nouvelle;
    Choisir_Jour(date.dayOfWeek());
}

// An exam week need not begin on a Monday.
void Occupation::Choisir_Jour(int jour)
{
    const QDate premier = periode.Mode_Examen() && periode.du.isValid() ? periode.du : Debut(date);
    date = Calendrier::Date_Du_Jour(premier, jour);
    Initialiser_Comptage();
}

void Occupation::Choisir_Date(const QDate& voulue)
{
    date = voulue;
    Choisir_Jour(date.dayOfWeek());
}

int Occupation::Tranche_Du_Jour() const
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    const int choisie = periode.tranche.Ident, premier_jour = contexte.etablissement.Premier_Jour,
              sienne = Calendrier::Periode_De(tranches, date, premier_jour, choisie);
    if (periode.Mode_Examen() || sienne == 0)
        return choisie;
    return sienne == choisie || Calendrier::Compte_Dans(tranches, choisie, date, premier_jour) ? sienne : 0;
}

int Occupation::Semaine_Du_Jour() const
{
    return Calendrier::Alternance(Calendrier::Tranches(contexte.base), date, contexte.etablissement.Premier_Jour);
}

void Occupation::Suivre(const QDate& jour)
{
    const QDate avant = Debut(std::exchange(aujourdhui, jour)), apres = Debut(jour);
    if (avant != apres && !periode.Mode_Examen() && Debut(date) == avant)
        Choisir_Date(date.addDays(avant.daysTo(apres)));
}

void Occupation::Filtrer(const FiltreSalles& nouveau)
{
    if (std::exchange(filtre, nouveau) != nouveau)
        Initialiser_Comptage();
}

void Occupation::Poser_Lignes(int Total_L_P)
{
    pages.Poser_Lignes(Total_L_P);
    Initialiser_Comptage();
}

// One for each row of the day, with the hours that the main program gives it.
std::vector<Total> Occupation::Totaux_Vides(int tranche) const
{
    const auto semaines = !periode.Semn ? Horaires::Ordinaires : Est_Controle(*periode.Semn) ? Horaires::Controles : Horaires::Examens;
    Semaine semaine;
    Grille grille;
    grille.Duree_Seance = contexte.etablissement.Duree_Seance;
    Horaires::Charger_Grille(contexte.base, semaine, semaines);
    Horaires::Charger_Horaires(contexte.base, semaine, tranche, contexte.etablissement.Debut_Apres_Midi, grille, semaines);
    std::vector<Total> totaux;
    for (int rangee = 1; rangee <= Semaine::rangees; ++rangee)
        totaux.push_back({grille.Rangee(rangee), 0, details.Enseignant_Seul() ? std::optional(0) : std::nullopt});
    return totaux;
}

std::vector<Salle> Occupation::Remplir_Salles(std::vector<Salle> toutes)
{
    std::erase_if(toutes, [&](const Salle& salle) { return !filtre.Retient(salle); });
    pages.Poser_Nombre(int(toutes.size()));
    return toutes;
}

Planche Occupation::Composer(bool avec_rattrapages)
{
    const std::vector<Salle>& toutes = salles.Lire(contexte.base, {"Salle"}, [&] {
        std::vector<Salle> lues = Lire_Salles(contexte.base);
        Listes::Ranger(contexte, lues, Noms::Salle, &Salle::nom);
        return lues;
    });
    const std::vector<Salle> liste = Remplir_Salles(toutes);

    Planche planche{
        periode, date, RegleLignes::Regler_Lignes(details.Nombre_Details(), pages.Total_L_P), pages.Par_Page(), {}, {}, details};
    planche.ferie
        = !contexte.base.Lire("SELECT 1 FROM `Conges` WHERE `Jour`=? AND `Nom` NOT IN ('', 'Non')", {date.toString("dd/MM")}).Vide();
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    const auto du_jour = std::ranges::find(tranches, Tranche_Du_Jour(), &Calendrier::Tranche::Ident);
    if (du_jour != tranches.end() && du_jour->Ident != periode.tranche.Ident)
        planche.periode = PeriodeMontree::Lire(contexte, *du_jour);   // the page tells how long these sessions are valid
    if (Comptage_Actif) {
        pages_comptees.insert(pages.page);
        planche.totaux = Totaux_Vides(planche.periode.tranche.Ident);
    } else {
        Initialiser_Comptage();
    }
    const Journee journee(*this, toutes, planche, avec_rattrapages);
    for (int rang = 0; rang < pages.Nombre_Salles; ++rang) {
        const int page = pages.Page_De(rang);
        if (page != pages.page && !pages_comptees.contains(page))
            continue;
        Rangee rangee = journee.Lire(liste[size_t(rang)]);
        Compter(planche.totaux, rangee);
        if (page == pages.page)
            planche.rangees.push_back(std::move(rangee));
    }
    std::erase_if(planche.totaux, [](const Total& total) { return total.Places_Creneau == 0; });
    return planche;
}
}
