#include "timetable/loads/Releve.h"

#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/OccupationExamens.h"
#include "common/sessions/Moment.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Traduction.h"
#include "timetable/loads/TextesCharge.h"

#include <algorithm>

namespace
{
QString Cle_De(const QDate& date, const QStringList& noms)
{
    return QString::number(date.toJulianDay()) + '\t' + Base::Plier(noms.join('\t'));
}

template <typename T>
const T& Les_Siens(const QHash<QString, T>& par_enseignant, const QString& enseignant)
{
    static const T rien;
    const auto siens = par_enseignant.constFind(Base::Plier(enseignant));
    return siens == par_enseignant.constEnd() ? rien : *siens;
}

// The group that he has in a session; 0 when its week code hides him.
int Bloc_De(const Seine& seine, const QString& enseignant, int semaine)
{
    const int sien = Bloc_Donne(seine, enseignant, semaine);
    return std::max(0, sien < 0 ? Bloc_Donne(seine, enseignant, 3 - semaine) : sien);
}
}

QString SeanceTenue::Texte_Marque() const
{
    constexpr const char* textes[] = {"", "Absent", "Absence Col.", "Absence Col.R", "Rattrapage", "Absence Col. Rt."};
    return QString::fromUtf8(textes[marque]);
}

QString SeanceTenue::Classe(const Libelles& libelles) const
{
    return libelles.Reunir_Classes(classes, classes.size() > 1);
}

QStringList Lignes_Releve(const Releve& releve, const Contexte& contexte)
{
    const Textes& textes = contexte.textes;
    const Libelles libelles(contexte);
    QStringList titres;
    for (const char* titre : {"Date", "Matière", "Classe", "H. Début", "H. Fin", "Nbre H.", "C", "TD", "TP"})
        titres << Traduit(titre);
    QStringList lignes{titres.join('\t'), QString()};
    const auto nombre = [&](double valeur) { return Texte_Nombre(valeur, textes.langue); };
    for (const SeanceTenue& s : releve)
        lignes << QStringList{Calendrier::Date_Longue(s.date, textes.langue), s.Matiere(contexte.noms), s.Classe(libelles),
            Texte_Minutes(s.horaire.debut), Texte_Minutes(s.horaire.fin()), nombre(s.Heures()), nombre(s.conversion.C),
            nombre(s.conversion.TD), nombre(s.conversion.TP), Traduit(s.Texte_Marque())}
                      .join('\t');
    return lignes;
}

Releves::Releves(const Contexte& contexte, const Intervalle& intervalle, int tranche)
    : intervalle(intervalle), Presence_Reelle(contexte.reglages.Lire(Cles::Presence_Reelle)),
      Absence_Globale_Reelle(contexte.reglages.Lire(Cles::Absence_Globale_Reelle))
{
    Lire_Jours(contexte, tranche);
    rattrapages = Lire_Datees(contexte.base, "Ratrap");
    manquees = Lire_Datees(contexte.base, "Abscence");
    Lire_Pointages(contexte.base);
    if (Presence_Reelle)   // nobody is marked present at a session that was not held, but he looks for it
        for (const auto& [ou, seine] : Pointages::Non_Tenues(contexte, intervalle.debut, intervalle.fin))
            Dater(manquees, ou.jour, {ou.tranche, ou.position, seine});
    Lire_Classes_Absentes(contexte.base);
    if (!Presence_Reelle)   // of the first week alone: in that of a second session lessons may go on
        for (const Calendrier::Tranche& une : Calendrier::Tranches(contexte.base))
            for (const Engagement& examen : SessionExamens::Lire(contexte, une, SemaineExamen::Examen1).Engagements())
                examens[Cle_De(examen.date, {examen.classe})].push_back(examen);
}

void Releves::Lire_Jours(const Contexte& contexte, int tranche)
{
    QSet<QString> conges;
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Jour` FROM `Conges` WHERE `Nom` <> '' AND `Nom` <> 'Non'"))
        conges << ligne.Texte("Jour");
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    const int premier_jour = contexte.etablissement.Premier_Jour;
    for (QDate date = intervalle.debut; date <= intervalle.fin; date = date.addDays(1)) {
        const JourTenu jour(tranches, date, premier_jour);
        if (jour.periode == 0 || conges.contains(date.toString("dd/MM")))
            continue;
        const bool demande = tranche == Charge::Annee || Calendrier::Compte_Dans(tranches, tranche, date, premier_jour);
        const bool cours = std::ranges::any_of(tranches, [&](const Calendrier::Tranche& t) { return t.Debut <= date && date <= t.Fin; });
        const bool ramadan = std::ranges::find(tranches, jour.periode, &Calendrier::Tranche::Ident)->Est_Ramadan();
        jours.push_back({jour, cours, demande, ramadan});
    }
    for (const Ligne& l : contexte.base.Lire(
             "SELECT `DateX`, `Seance`, `Classe` FROM `Ratrap` WHERE `DateX` BETWEEN ? AND ?", {intervalle.debut, intervalle.fin}))
        if (const auto jour = std::ranges::find(jours, l.Date("DateX"), &Jour::date); jour != jours.end())
            jour->Noter_Rattrapage(l.Texte("Classe"), Position::De_Code(l.Texte("Seance")));
}

const Releves::Jour* Releves::Jour_De(const QDate& date) const
{
    const auto jour = std::ranges::lower_bound(jours, date, {}, &Jour::date);
    return jour == jours.end() || jour->date != date ? nullptr : &*jour;
}

void Releves::Lire_Pointages(const Base& base)
{
    const auto lire = [&](const QString& selection) {
        return base.Lire(selection + " WHERE `Jour` BETWEEN ? AND ?", {intervalle.debut, intervalle.fin});
    };
    const auto noter = [](Marques& marques, const Ligne& l, const QStringList& noms) -> Marque& {
        std::vector<Marque>& notees = marques[Cle_De(l.Date("Jour"), QStringList{l.Texte("Seance")} + noms)];
        notees.push_back({Repere::De(l)});
        return notees.back();
    };
    for (const Ligne& l :
        lire("SELECT `Jour`, `Seance`, `Nom`, `Debut`, `Durée`, `Tranche`, `Classe`, `Matière`, `Salle`, `TypeS` FROM `Présence`"))
        if (!Est_D_Un_Rattrapage(l)) {
            const std::optional<Datee> pointee = Lire_Pointee(l);
            if (!pointee)
                noter(presences, l, {l.Texte("Nom")});
            else if (!pointee->seances.empty())
                pointees[Base::Plier(l.Texte("Nom"))].push_back(*pointee);
        }
    for (const Ligne& l :
        lire("SELECT `Jour`, `Seance`, `Nom`, `HeureD` AS `Debut`, 0 AS `Durée`, `Classe`, `Apres`, `Avant` FROM `Retard`")) {
        Marque& retard = noter(retards, l, {l.Texte("Nom")});
        retard.apres = l.Entier("Apres");
        retard.avant = l.Entier("Avant");
    }
    for (const Ligne& l :
        lire("SELECT `Jour`, `Seance`, `Debut`, `Durée`, `Classe`, `Enseignant1`, `Enseignant2`, `Enseignant3` FROM `AbsenceG`"))
        for (const char* colonne : {"Enseignant1", "Enseignant2", "Enseignant3"})
            noter(non_tenues, l, {l.Texte(colonne)});
    for (const auto& [enseignant, siennes] : manquees.asKeyValueRange())
        for (const Datee& manquee : siennes)
            for (const DossierCharge::Seance& seance : manquee.seances)
                absences[Cle_De(manquee.date, {seance.position.Code(), enseignant})].push_back(
                    {Repere::De(seance.seine.Nom_Classe(), seance.seine.Horaire())});
}

// A make-up session is paid without a mark: one that was made on it tells of no lesson.
bool Releves::Est_D_Un_Rattrapage(const Ligne& presence) const
{
    const std::optional<Creneau> note = Horaire_Note(presence);
    return std::ranges::any_of(Les_Siens(rattrapages, presence.Texte("Nom")), [&](const Datee& rattrapage) {
        const DossierCharge::Seance& seance = rattrapage.seances[0];
        const std::optional<Creneau> horaire = seance.seine.Horaire();
        return rattrapage.date == presence.Date("Jour") && seance.position.Code() == presence.Texte("Seance")
            && (!note || !horaire || note->Chevauche(*horaire));
    });
}

// Nothing where every session of the timetable counts, nor for a mark that doesn't tell its session or its type. No class is left of a
// session in whose place a make-up stands.
std::optional<Releves::Datee> Releves::Lire_Pointee(const Ligne& presence) const
{
    const std::optional<Creneau> horaire = Horaire_Note(presence);
    if (!Presence_Reelle || !horaire || presence.Texte("Matière").isEmpty() || presence.Entier("TypeS") == 0)
        return {};
    Datee pointee{presence.Date("Jour"), {}};
    const Jour* jour = Jour_De(pointee.date);
    const Position position = Position::De_Code(presence.Texte("Seance"));
    for (const QString& classe : presence.Texte("Classe").split('\\')) {
        if (jour && jour->Est_Remplacee(classe, position))
            continue;
        Seine seine;
        seine.Poser_Classe(classe);
        seine.Poser_Bloc(0, {presence.Texte("Matière"), presence.Texte("Salle"), {presence.Texte("Nom")}});
        seine.Poser_Type(presence.Entier("TypeS"));
        seine.Poser_Horaire(*horaire);
        pointee.seances.push_back({presence.Entier("Tranche"), position, seine});
    }
    return pointee;
}

void Releves::Lire_Classes_Absentes(const Base& base)
{
    const QHash<QString, int> effectifs = Nombres_Par_Nom(base, "SELECT `Classe`, count(*) FROM `Etudiant` GROUP BY `Classe`");
    // A class that has not come stands there under its own name.
    for (const Ligne& l :
        base.Lire(
            "SELECT `Classe`, `Jour`, `HeureD`, MAX(`Seance`) AS `Seance`, MAX(`Matière`) AS `Matière`, COUNT(DISTINCT ifnull(`Ident`, `Ref`)) AS `Nombre`, "
            "SUM(`Nom`=`Classe`) AS `Entiere`, MAX(`Effectif`) AS `Effectif` FROM `Etud_Abs` WHERE `Jour` BETWEEN ? AND ? "
            "GROUP BY `Classe`, `Jour`, `HeureD`",
            {intervalle.debut, intervalle.fin})) {
        const int absents = l.Entier("Nombre"), effectif = l.Entier("Effectif");   // 0 where an older program called the roll
        const bool tous = effectif > 0 ? absents >= effectif : absents == effectifs.value(Base::Plier(l.Texte("Classe")));
        if (l.Entier("Entiere") > 0 || tous)
            classes_absentes << Cle_De(l.Date("Jour"), {l.Texte("Classe"), Heure_Texte(l.Texte("HeureD"))})
                             << Cle_De(l.Date("Jour"), {l.Texte("Classe"), l.Texte("Seance"), l.Texte("Matière")});
    }
}

Releves::Datees Releves::Lire_Datees(const Base& base, const QString& table) const
{
    Datees datees;
    const QString sql = QStringLiteral("SELECT %1, `DateX` FROM %2 WHERE `DateX` BETWEEN ? AND ? ORDER BY `DateX`, `Debut`, rowid");
    for (const Ligne& l : base.Lire(sql.arg(ColonnesSeance::Liste(), Base::Nom(table)), {intervalle.debut, intervalle.fin}))
        Dater(datees, l.Date("DateX"), {l.Entier("Tranche"), Position::De_Code(l.Texte("Seance")), ColonnesSeance::Lire(l)});
    return datees;
}

void Releves::Dater(Datees& datees, const QDate& date, const DossierCharge::Seance& seance)
{
    QStringList enseignants = seance.seine.Enseignants();
    enseignants.removeDuplicates();
    for (const QString& enseignant : enseignants) {
        std::vector<Datee>& siennes = datees[Base::Plier(enseignant)];
        if (siennes.empty() || siennes.back().date != date
            || Minutes(siennes.back().seances[0].seine[Seine::Debut]) != Minutes(seance.seine[Seine::Debut]))
            siennes.push_back({date, {}});
        siennes.back().seances.push_back(seance);
    }
}

// The session may have other hours today than its roll.
bool Releves::Absence_Collective(const DossierCharge::Seance& seance, const QString& matiere, const Prevue& prevue) const
{
    const QString classe = seance.seine.Nom_Classe();
    return classes_absentes.contains(Cle_De(prevue.date, {classe, Texte_Minutes(prevue.horaire.debut)}))
        || classes_absentes.contains(Cle_De(prevue.date, {classe, seance.position.Code(), matiere}));
}

Repere Releves::Prevue::Reperer() const
{
    QStringList classes;
    for (const DossierCharge::Seance* seance : seances)
        classes << seance->seine.Nom_Classe();
    return Repere::De(classes.join('\\'), horaire);
}

bool Releves::Prevue::Est_Dans(const QDate& jour, const Position& rangee) const
{
    return date == jour && std::ranges::count(seances, rangee, &DossierCharge::Seance::position) > 0;
}

std::vector<Repere> Releves::Rangee(const std::vector<Prevue>& prevues, const QDate& jour, const Position& rangee)
{
    std::vector<Repere> reperes;
    for (const Prevue& prevue : prevues)
        if (prevue.Est_Dans(jour, rangee))
            reperes.push_back(prevue.Reperer());
    return reperes;
}

// The sessions of each day that he gives, or would give in the other week.
std::vector<Releves::Prevue> Releves::Prevoir(const DossierCharge& dossier) const
{
    // One that several classes attend is stored for each of them.
    struct Commune
    {
        Creneau horaire;
        std::array<Seances, 3> par_semaine;   // those in which he has a part, from 1
    };
    std::map<std::pair<int, int>, std::vector<Commune>> communes;   // by period and weekday
    for (const DossierCharge::Seance& seance : dossier.seances) {
        const std::optional<Creneau> horaire = seance.seine.Horaire();
        if (!horaire)
            continue;
        std::vector<Commune>& du_jour = communes[{seance.tranche, seance.position.jour}];
        auto sienne = std::ranges::find(du_jour, horaire->debut, [](const Commune& autre) { return autre.horaire.debut; });
        if (sienne == du_jour.end())
            sienne = du_jour.insert(sienne, {*horaire, {}});
        for (const int semaine : {1, 2})
            if (Bloc_Donne(seance.seine, dossier.nom, semaine) >= 0)
                sienne->par_semaine[size_t(semaine)].push_back(&seance);
    }
    std::vector<Prevue> prevues;
    for (const Jour& jour : jours) {
        const auto du_jour = communes.find({jour.periode, jour.date.dayOfWeek()});
        if (du_jour == communes.end())
            continue;
        for (const Commune& commune : du_jour->second)
            for (const int semaine : {jour.semaine, 3 - jour.semaine}) {
                Seances seances = commune.par_semaine[size_t(semaine)];
                std::erase_if(seances,
                    [&](const DossierCharge::Seance* seance) { return jour.Est_Remplacee(seance->seine.Nom_Classe(), seance->position); });
                if (seances.empty())
                    continue;
                const bool comptee = semaine == jour.semaine && jour.cours && !Presence_Reelle;
                prevues.push_back({jour.date, commune.horaire, semaine, comptee, false, jour.demande, std::move(seances)});
                break;
            }
    }
    Reprendre_Pointees(prevues, dossier.nom);
    for (const Datee& rattrapage : Les_Siens(rattrapages, dossier.nom))
        if (const std::optional<Creneau> horaire = rattrapage.seances[0].seine.Horaire())
            prevues.push_back({rattrapage.date, *horaire, 1, true, true, true, rattrapage.Toutes()});
    Reprendre_Manquees(prevues, dossier.nom);
    std::ranges::stable_sort(
        prevues, {}, [](const Prevue& prevue) { return std::tuple(prevue.rattrapage, prevue.date, prevue.horaire.debut); });
    return prevues;
}

// The timetable may have changed since: what he was marked present at stays, with the hours and the type that it had.
void Releves::Reprendre_Pointees(std::vector<Prevue>& prevues, const QString& enseignant) const
{
    for (const Datee& pointee : Les_Siens(pointees, enseignant)) {
        const Creneau horaire = *pointee.seances[0].seine.Horaire();
        const Jour* jour = Jour_De(pointee.date);
        // The same session marked twice: the row of the grid may have changed between two marks, or its classes have different lengths.
        const auto la_meme = [&](const Prevue& autre) {
            const auto y_est = [&](const DossierCharge::Seance& sienne) {
                return std::ranges::any_of(autre.seances, [&](const DossierCharge::Seance* seance) {
                    return Base::Egaux(seance->seine.Matiere(), sienne.seine.Matiere())
                        && Base::Egaux(seance->seine.Nom_Classe(), sienne.seine.Nom_Classe());
                });
            };
            return autre.pointee && autre.date == pointee.date && autre.horaire.Chevauche(horaire)
                && (autre.horaire.debut == horaire.debut || std::ranges::any_of(pointee.seances, y_est));
        };
        if (!jour || std::ranges::any_of(prevues, la_meme))
            continue;
        prevues.push_back({pointee.date, horaire, jour->semaine, true, false, jour->demande, pointee.Toutes(), true});
    }
}

// So does what he missed, whatever he has in its place today.
void Releves::Reprendre_Manquees(std::vector<Prevue>& prevues, const QString& enseignant) const
{
    std::vector<Prevue> parties;   // he has nothing there any more
    for (const Datee& manquee : Les_Siens(manquees, enseignant)) {
        const Seine& seine = manquee.seances[0].seine;
        const std::optional<Creneau> horaire = seine.Horaire();
        const Jour* jour = Jour_De(manquee.date);
        if (!horaire || !jour || seine.Matiere(Bloc_De(seine, enseignant, jour->semaine)).isEmpty())
            continue;
        const Prevue absente{manquee.date, *horaire, jour->semaine, true, false, jour->demande, manquee.Toutes(), false, true};
        const Position& place = manquee.seances[0].position;
        const std::vector<Repere> rangee = Rangee(prevues, manquee.date, place);
        const auto ici = std::ranges::find_if(prevues, [&](const Prevue& autre) {
            return !autre.pointee && autre.Est_Dans(manquee.date, place) && absente.Reperer().Concerne(autre.Reperer(), rangee);
        });
        if (ici == prevues.end()) {
            parties.push_back(absente);
        } else if (!ici->rattrapage) {
            ici->horaire = absente.horaire;
            ici->seances = absente.seances;
        }
    }
    std::ranges::move(parties, std::back_inserter(prevues));
}

// Ramadan was added after its first days had been marked: they have its hours. Any other session keeps its own.
Creneau Releves::Heures_Du_Ramadan(
    const SeanceTenue& tenue, const DossierCharge::Seance& notee, const QString& enseignant, const std::vector<Prevue>& prevues) const
{
    Creneau horaire = tenue.horaire;
    const Jour* jour = Jour_De(tenue.date);
    if (!jour->ramadan || notee.tranche == jour->periode)
        return horaire;
    for (const Prevue& autre : prevues) {
        const auto la_meme = [&](const DossierCharge::Seance* seance) {
            return seance->position == notee.position && Contient(tenue.classes, seance->seine.Nom_Classe())
                && Base::Egaux(seance->seine.Matiere(Bloc_De(seance->seine, enseignant, autre.semaine)), tenue.matiere);
        };
        if (!autre.pointee && autre.date == tenue.date && std::ranges::any_of(autre.seances, la_meme))
            horaire = autre.horaire;
    }
    return horaire;
}

std::optional<SeanceTenue> Releves::Tenir(const DossierCharge& dossier, const Prevue& prevue, const std::vector<Prevue>& prevues) const
{
    const auto chercher = [&](const Marques& marques, const Position& place) -> const Marque* {
        const auto notees = marques.constFind(Cle_De(prevue.date, {place.Code(), dossier.nom}));
        if (notees == marques.constEnd())
            return nullptr;
        const std::vector<Repere> rangee = Rangee(prevues, prevue.date, place);
        const auto sienne
            = std::ranges::find_if(*notees, [&](const Marque& marque) { return marque.seance.Concerne(prevue.Reperer(), rangee); });
        return sienne == notees->end() ? nullptr : &*sienne;
    };

    const Seine& seine = prevue.seances[0]->seine;
    const int bloc = Bloc_De(seine, dossier.nom, prevue.semaine);
    const QString matiere = seine.Matiere(bloc);
    bool present = prevue.pointee, absent = false, non_tenue = false, sans_classe = true;
    const Marque* retard = nullptr;
    for (const DossierCharge::Seance* seance : prevue.seances) {
        const Marque *presence = chercher(presences, seance->position), *absence = chercher(absences, seance->position);
        // An old presence doesn't tell its class: it may be that of a session which has left the row since.
        present |= presence && (!absence || !presence->seance.horaire || presence->seance.horaire->Chevauche(prevue.horaire));
        absent |= absence != nullptr;
        non_tenue |= chercher(non_tenues, seance->position) != nullptr;
        sans_classe &= Absence_Collective(*seance, matiere, prevue);
        if (!retard)
            retard = chercher(retards, seance->position);
    }
    const bool perdue = Absence_Globale_Reelle && non_tenue;
    const auto y_etait = [&](const Prevue& autre) {   // all the same: that is its line
        return autre.pointee && autre.date == prevue.date && autre.horaire.Chevauche(prevue.horaire);
    };
    if ((!present && !absent && !perdue && !prevue.comptee) || (perdue && !prevue.pointee && std::ranges::any_of(prevues, y_etait)))
        return {};

    SeanceTenue tenue{prevue.date, matiere, {}, prevue.horaire, dossier.bareme.Conversion(Type_Du_Bloc(seine, bloc))};
    for (const DossierCharge::Seance* seance : prevue.seances)
        tenue.classes << seance->seine.Nom_Classe();
    if (prevue.pointee)
        tenue.horaire = Heures_Du_Ramadan(tenue, *prevue.seances[0], dossier.nom, prevues);
    if (retard)
        tenue.horaire = {tenue.horaire.debut + retard->apres, std::max(0, tenue.horaire.duree - retard->apres - retard->avant)};
    if ((prevue.manquee && !perdue) || (absent && !present))
        tenue.marque = SeanceTenue::Absent;
    else if (prevue.rattrapage)
        tenue.marque = sans_classe || perdue ? SeanceTenue::Rattrapage_Sans_Classe : SeanceTenue::Rattrapage;
    else if (Absence_Globale_Reelle ? non_tenue : sans_classe)
        tenue.marque = Absence_Globale_Reelle ? SeanceTenue::Non_Tenue : SeanceTenue::Classe_Absente;
    return tenue;
}

Releve Releves::Etablir(const DossierCharge& dossier) const
{
    const std::vector<Prevue> prevues = Prevoir(dossier);
    Releve releve;
    for (const Prevue& prevue : prevues)
        if (const std::optional<SeanceTenue> tenue = prevue.demandee ? Tenir(dossier, prevue, prevues) : std::nullopt)
            releve.push_back(*tenue);
    return releve;
}

bool Releves::Sans_Presence(const DossierCharge& dossier) const
{
    const auto paye = [&](const Releves& releves) {
        return std::ranges::any_of(
            releves.Etablir(dossier), [](const SeanceTenue& s) { return s.marque == SeanceTenue::Aucune && s.Heures() > 0; });
    };
    if (!Presence_Reelle || paye(*this))
        return false;
    Releves sans_marque = *this;
    sans_marque.Presence_Reelle = false;
    return paye(sans_marque);
}

QDate Releves::Paye_Pendant_Un_Examen(const Releve& releve, const QString& enseignant) const
{
    const auto en_examen = [&](const SeanceTenue& s) {
        return s.marque == SeanceTenue::Aucune && std::ranges::all_of(s.classes, [&](const QString& classe) {
            return std::ranges::any_of(examens.value(Cle_De(s.date, {classe})), [&](const Engagement& examen) {
                return examen.horaire->Chevauche(s.horaire) && !Base::Egaux(examen.seine.Matiere(), s.matiere)
                    && !examen.Prend(Semestre::Enseignant, enseignant);
            });
        });
    };
    const auto payee = std::ranges::find_if(releve, en_examen);
    return payee == releve.end() ? QDate() : payee->date;
}
