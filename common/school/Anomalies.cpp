#include "common/school/Anomalies.h"

#include "common/school/Horaires.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Traduction.h"

#include <algorithm>
#include <map>
#include <set>

namespace
{
// By Anomalie::Genre: whose name it tells, and how. The place comes last.
constexpr std::pair<Semestre::Qui, const char16_t*> phrases[] = {
    {Semestre::Enseignant, u"Enseignant %1 Non Identifié pour %2"},
    {Semestre::Matiere, u"Matière %1 Non Identifiée pour %2"},
    {Semestre::Salle, u"Salle %1 Non Identifiée pour %2"},
    {Semestre::Enseignant, u"pas d'Enseignant pour %1"},
    {Semestre::Matiere, u"pas de Matière pour %1"},
    {Semestre::Salle, u"pas de Salle pour %1"},
    {Semestre::Matiere, u"pas de Type pour %1 : la séance ne compte dans aucune charge"},
    {Semestre::Enseignant, u"Même enseignant %1 pour plusieurs groupes : %2"},
    {Semestre::Salle, u"Même salle %1 pour plusieurs groupes : %2"},
    {Semestre::Matiere, u"%1 : un groupe n'en a aucune séance dans la semaine : %2"},
    {Semestre::Salle, u"Salle %1 trop petite : %2"},
    {Semestre::Enseignant, u"%1 a une séance sur une place qu'il refuse : %2"},
    {Semestre::Enseignant, u"%1 a une séance pendant sa journée pédagogique : %2"},
};

// One kind of name in a session.
struct Sorte
{
    Semestre::Qui qui;
    const char* table;
    Anomalie::Genre nom_inconnu, sans_nom;
};

constexpr Sorte sortes[] = {
    {Semestre::Enseignant, "Enseignant", Anomalie::Enseignant_Inconnu, Anomalie::Sans_Enseignant},
    {Semestre::Matiere, "Matière", Anomalie::Matiere_Inconnue, Anomalie::Sans_Matiere},
    {Semestre::Salle, "Salle", Anomalie::Salle_Inconnue, Anomalie::Sans_Salle},
};

// Letter for letter: a name that the database takes for the same one is still told.
QSet<QString> Lire_Noms(const Base& base, const char* table)
{
    QSet<QString> noms;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM " + Base::Nom(QString::fromUtf8(table))))
        noms.insert(ligne.Texte(0));
    return noms;
}

// Those of all weeks and groups that the session has.
QStringList Noms_De(const Seine& seine, Semestre::Qui qui)
{
    QStringList noms;
    for (const Partie& partie : seine.Forme().Parties()) {
        const Seine::Bloc bloc = seine.Lire_Bloc(partie.bloc);
        if (qui == Semestre::Enseignant)
            noms << QStringList(bloc.enseignants.begin(), bloc.enseignants.end());
        else
            noms << (qui == Semestre::Matiere ? bloc.matiere : bloc.salle);
    }
    noms.removeAll(QString());
    noms.removeDuplicates();
    return noms;
}

// Whether somebody teaches a part that counts in no load.
bool Part_Sans_Type(const Seine& seine)
{
    return std::ranges::any_of(seine.Forme().Parties(),
        [&](const Partie& partie) { return Type_Du_Bloc(seine, partie.bloc) == 0 && !seine.Texte_Enseignants(partie.bloc).isEmpty(); });
}

bool Inconnu(const QString& nom, Semestre::Qui qui, const QSet<QString>& connus)
{
    if (qui != Semestre::Enseignant && nom.trimmed().isEmpty())   // a blank stands for the subject of a first part that is free
        return false;
    return !connus.contains(qui == Semestre::Salle ? nom.trimmed() : nom);
}

// Lessons by their row, then make-up sessions.
class Agenda
{
public:
    Agenda(const Semestre& semestre, const SeancesDatees& datees, Semestre::Qui qui) : semestre(semestre), datees(datees)
    {
        for (const QString& nom : semestre.Noms(qui))   // blanks at the ends of a name make no other room or teacher
            lignes[nom.trimmed()].insert(semestre.De(qui, nom).begin(), semestre.De(qui, nom).end());
        int rang = int(semestre.Seances().size());
        for (const Engagement& rattrapage : datees.rattrapages) {
            const QStringList noms = qui == Semestre::Classe ? QStringList(rattrapage.classe)
                : qui == Semestre::Salle                     ? rattrapage.seine.Salles()
                                                             : rattrapage.seine.Enseignants();
            for (const QString& nom : noms)
                lignes[Base::Plier(nom.trimmed())].insert(rang);
            ++rang;
        }
    }

    std::set<int> De(const QString& nom) const { return lignes.value(Base::Plier(nom.trimmed())); }
    const Engagement* Datee(int rang) const
    {
        const int datee = rang - int(semestre.Seances().size());
        return datee < 0 ? nullptr : &datees.rattrapages[size_t(datee)];
    }
    const Position& Place(int rang) const { return Datee(rang) ? Datee(rang)->position : semestre[rang].position; }
    Engagement Lire(int rang) const
    {
        if (const Engagement* datee = Datee(rang))
            return *datee;
        return {semestre[rang].classe, semestre[rang].position, semestre[rang].horaire, semestre.Lire(rang)};
    }

    bool Se_Genent(int une, int autre, Semestre::Qui qui, const QString& nom) const
    {
        const std::optional<Creneau>&a = Horaire(une), &b = Horaire(autre);
        if (Place(une).jour != Place(autre).jour || (a && b && !a->Chevauche(*b)))
            return false;
        const Engagement* datee = Datee(autre);   // it comes after the lessons
        return datee && !Datee(une) ? datees.Gene(Lire(une), *datee, qui, nom) : Lire(une).Gene(Lire(autre), qui, nom);
    }

private:
    const std::optional<Creneau>& Horaire(int rang) const { return Datee(rang) ? Datee(rang)->horaire : semestre[rang].horaire; }

    const Semestre& semestre;
    const SeancesDatees& datees;
    QHash<QString, std::set<int>> lignes;   // by folded name
};
}

SeancesDatees SeancesDatees::Lire(const Base& base, int tranche, int premier_jour)
{
    SeancesDatees datees;
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    const auto semestre = std::ranges::find(tranches, tranche, &Calendrier::Tranche::Ident);
    if (semestre == tranches.end())
        return datees;
    // One that has no dates yet has the days that lie in no other.
    const bool datee = semestre->Debut.isValid() && semestre->Fin.isValid();
    const auto sienne
        = [&](const QDate& date) { return Calendrier::Periode_De(tranches, date, premier_jour, tranche) == (datee ? tranche : 0); };
    const QDate premier = datee ? semestre->Debut.addDays(-6) : QDate::currentDate(),   // whole weeks
        dernier = datee ? semestre->Fin.addDays(6) : premier.addYears(1);
    datees.rattrapages = Rattrapages(base, premier, dernier, premier_jour);
    std::erase_if(datees.rattrapages, [&](const Engagement& rattrapage) { return !sienne(rattrapage.date); });
    for (const Engagement& rattrapage : datees.rattrapages)
        datees.jours[rattrapage.date].Noter_Rattrapage(rattrapage.classe, rattrapage.position);
    const QString manquees = "SELECT " + ColonnesSeance::Liste() + ", `DateX` FROM `Abscence` WHERE `DateX` BETWEEN ? AND ?";
    for (const Ligne& ligne : base.Lire(manquees, {premier, dernier}))
        if (const QDate date = ligne.Date(QStringLiteral("DateX")); sienne(date))
            datees.jours[date].Noter_Absence(ligne.Texte(0), Position::De_Code(ligne.Texte(1)), ColonnesSeance::Lire(ligne));
    return datees;
}

std::vector<Engagement> SeancesDatees::Rattrapages(const Base& base, const QDate& premier, const QDate& dernier, int premier_jour)
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    std::vector<Engagement> rattrapages;
    const QString sql = "SELECT " + ColonnesSeance::Liste() + ", `DateX` FROM `Ratrap` WHERE `DateX` BETWEEN ? AND ? ORDER BY rowid";
    for (const Ligne& ligne : base.Lire(sql, {premier, dernier})) {
        const QDate date = ligne.Date(QStringLiteral("DateX"));
        const Seine seine = ColonnesSeance::Lire(ligne);
        rattrapages.push_back({ligne.Texte(0), Position::De_Code(ligne.Texte(1)), seine.Horaire(), seine,
            Calendrier::Alternance(tranches, date, premier_jour), date});
    }
    return rattrapages;
}

std::vector<Engagement> SeancesDatees::A_Venir() const
{
    std::vector<Engagement> restent;
    std::ranges::copy_if(
        rattrapages, std::back_inserter(restent), [](const Engagement& rattrapage) { return rattrapage.date >= QDate::currentDate(); });
    return restent;
}

bool SeancesDatees::Gene(const Engagement& lecon, const Engagement& rattrapage, Semestre::Qui qui, const QString& nom) const
{
    const auto jour = jours.find(rattrapage.date);
    if (jour != jours.end() && jour->second.Est_Remplacee(lecon.classe, lecon.position))
        return false;
    Engagement tenue = lecon;
    if (jour != jours.end() && qui == Semestre::Salle)
        tenue.seine = jour->second.Sans_Les_Salles_Libres(lecon.classe, lecon.position, lecon.seine);
    return tenue.Gene(rattrapage, qui, nom);
}

QStringList Chevauchement::Decrire(const Contexte& contexte, Semestre::Qui qui) const
{
    QStringList textes;
    for (const Engagement& seance : seances)
        textes << (qui != Semestre::Classe
                ? Nom_Montre(contexte, Semestre::Classe, seance.classe)
                : (Nom_Montre(contexte, Semestre::Matiere, seance.seine.Matiere()) + ' ' + seance.seine[Seine::Debut]).trimmed());
    return textes;
}

QString Anomalie::Classes(const Contexte& contexte) const
{
    QStringList montrees;
    for (const QString& classe : classes)
        montrees << Nom_Montre(contexte, Semestre::Classe, classe);
    return montrees.join(", ");
}

QString Anomalie::Texte(const Contexte& contexte, const QString& place) const
{
    const auto& [qui, francais] = phrases[genre];
    const QString phrase = Traduit(QString::fromUtf16(francais));
    return nom.isEmpty() ? phrase.arg(place) : phrase.arg(Nom_Montre(contexte, qui, nom), place);
}

std::vector<Anomalie> Anomalies::Verifier_Seances(Contexte& contexte)
{
    std::array<QSet<QString>, std::size(sortes)> connus;
    for (size_t s = 0; s < connus.size(); ++s)
        connus[s] = Lire_Noms(contexte.base, sortes[s].table);

    std::vector<Anomalie> inconnus, manques;
    const auto verifier = [&](const Semestre& semestre, int rang) {
        const Seine seine = semestre.Lire(rang);
        const auto anomalie = [&](Anomalie::Genre genre, const QString& nom = {}) {
            return Anomalie{genre, nom, {semestre[rang].classe}, semestre[rang].position.Code(), semestre.Tranche()};
        };
        for (size_t s = 0; s < connus.size(); ++s) {
            const QStringList noms = Noms_De(seine, sortes[s].qui);
            for (const QString& nom : noms)
                if (Inconnu(nom, sortes[s].qui, connus[s]))
                    inconnus.push_back(anomalie(sortes[s].nom_inconnu, nom));
            if (noms.isEmpty())
                manques.push_back(anomalie(sortes[s].sans_nom));
            else if (sortes[s].qui == Semestre::Enseignant && Part_Sans_Type(seine))
                manques.push_back(anomalie(Anomalie::Sans_Type));
        }
    };
    for (const Ligne& tranche : contexte.base.Lire("SELECT DISTINCT `Tranche` FROM `Emplois` WHERE `Tranche` IS NOT NULL ORDER BY 1")) {
        const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, tranche.Entier(0));
        for (int rang = 0; rang < int(semestre->Seances().size()); ++rang)
            verifier(*semestre, rang);
    }
    inconnus.insert(inconnus.end(), manques.begin(), manques.end());
    return inconnus;
}

QStringList Anomalies::Verifier_Categories(const Base& base, const QStringList& classes)
{
    const QSet<QString> connues = Lire_Noms(base, "CatClasse");
    QHash<QString, QString> categories;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`"))
        categories.insert(Base::Plier(ligne.Texte(0)), ligne.Texte(1));

    QStringList erronees;
    for (const QString& classe : classes)
        if (const QString categorie = categories.value(Base::Plier(classe)); categorie.isEmpty() || !connues.contains(categorie))
            erronees << classe;
    return erronees;
}

std::vector<Anomalie> Anomalies::Verifier_Groupes(const Semestre& semestre)
{
    std::vector<Anomalie> anomalies;
    std::set<std::tuple<QString, QString, int, int>> donnees;   // folded class and subject, type, group
    const auto enseignement = [](const QString& classe, const Seine& seine, int bloc, int groupe) {
        return std::tuple(Base::Plier(classe), Base::Plier(seine.Matiere(bloc).trimmed()), Type_Du_Bloc(seine, bloc), groupe);
    };
    for (int rang = 0; rang < int(semestre.Seances().size()); ++rang)
        for (const Seine seine = semestre.Lire(rang); const Partie& partie : seine.Forme().Parties())
            donnees.insert(enseignement(semestre[rang].classe, seine, partie.bloc, partie.groupe));
    for (int rang = 0; rang < int(semestre.Seances().size()); ++rang) {
        const Seine seine = semestre.Lire(rang);
        std::map<std::pair<Anomalie::Genre, QString>, QString> partages;   // by folded name
        std::set<std::tuple<Anomalie::Genre, QString, int>> pris;          // … and week
        const auto prendre = [&](Anomalie::Genre genre, const QString& nom, int semaine) {
            if (!nom.trimmed().isEmpty() && !pris.insert({genre, Base::Plier(nom.trimmed()), semaine}).second)
                partages.try_emplace({genre, Base::Plier(nom.trimmed())}, nom);
        };
        for (const Partie& partie : seine.Forme().Parties()) {
            const Seine::Bloc bloc = seine.Lire_Bloc(partie.bloc);
            prendre(Anomalie::Salle_De_Groupes, bloc.salle, partie.semaine);
            for (const QString& enseignant : bloc.enseignants)
                prendre(Anomalie::Enseignant_De_Groupes, enseignant, partie.semaine);
        }
        for (const auto& [cle, nom] : partages)
            anomalies.push_back({cle.first, nom, {semestre[rang].classe}, semestre[rang].position.Code(), semestre.Tranche()});
        for (const Partie& partie : seine.Forme().Parties())
            for (const Partie& libre : seine.Forme().Parties())
                if (!seine.Matiere(partie.bloc).trimmed().isEmpty() && seine.Matiere(libre.bloc).trimmed().isEmpty()
                    && donnees.insert(enseignement(semestre[rang].classe, seine, partie.bloc, libre.groupe)).second)
                    anomalies.push_back({Anomalie::Groupe_Oublie, seine.Matiere(partie.bloc), {semestre[rang].classe},
                        semestre[rang].position.Code(), semestre.Tranche()});
    }
    return anomalies;
}

std::vector<Anomalie> Anomalies::Verifier_Refus(const Semestre& semestre, const Disponibilites& disponibilites)
{
    std::vector<Anomalie> anomalies;
    std::map<std::pair<QString, Position>, size_t> trouvees;   // by folded teacher
    for (int rang = 0; rang < int(semestre.Seances().size()); ++rang) {
        const auto& [classe, position, horaire] = semestre[rang];
        QStringList enseignants = semestre.Lire(rang).Enseignants();
        enseignants.removeDuplicates();
        for (const QString& nom : enseignants) {
            const bool ped = disponibilites.Jour_Ped(nom).Contient(position);
            if (!ped && !disponibilites.Refus(nom).Contient(position))
                continue;
            const auto [deja, nouvelle] = trouvees.try_emplace({Base::Plier(nom), position}, anomalies.size());
            if (nouvelle)
                anomalies.push_back(
                    {ped ? Anomalie::Journee_Pedagogique : Anomalie::Place_Refusee, nom, {classe}, position.Code(), semestre.Tranche()});
            else
                anomalies[deja->second].classes << classe;
        }
    }
    return anomalies;
}

QStringList Anomalies::Avec_Inconnus(const Base& base, const Semestre& semestre, Semestre::Qui qui, QStringList noms)
{
    QSet<QString> connus;
    for (const QString& nom : Lire_Noms(base, qui == Semestre::Classe ? "Classe" : qui == Semestre::Salle ? "Salle" : "Enseignant"))
        connus << Base::Plier(nom.trimmed());
    QStringList inconnus;
    for (const QString& plie : semestre.Noms(qui)) {
        if (plie.trimmed().isEmpty() || connus.contains(plie.trimmed()) || semestre.De(qui, plie).empty())
            continue;
        const int rang = semestre.De(qui, plie).front();
        const Seine seine = semestre.Lire(rang);
        const QStringList siens = qui == Semestre::Classe ? QStringList(semestre[rang].classe)
            : qui == Semestre::Salle                      ? seine.Salles()
                                                          : seine.Enseignants();
        connus << plie.trimmed();
        for (const QString& nom : siens)
            if (Base::Plier(nom) == plie && !inconnus.contains(nom))
                inconnus << nom;
    }
    inconnus.sort();
    return noms << inconnus;
}

std::vector<Chevauchement> Anomalies::Chercher_Chevauchements(
    const Semestre& semestre, const SeancesDatees& datees, Semestre::Qui qui, const QStringList& noms, int premier_jour)
{
    Semaine semaine;
    semaine.Premier = Horaires::Premiere_Colonne(premier_jour);
    const Agenda agenda(semestre, datees, qui);
    std::vector<Chevauchement> trouves;
    for (const QString& nom : noms) {
        std::map<std::tuple<int, int, QDate>, std::set<int>> places;   // by the earlier row, then by place of the day in the week
        const std::set<int> rangs = agenda.De(nom);
        for (auto une = rangs.begin(); une != rangs.end(); ++une) {
            const Position& position = agenda.Place(*une);
            const int colonne = semaine.Colonne(position.jour);
            for (auto autre = std::next(une); autre != rangs.end() && colonne < Semaine::jours; ++autre)
                if (agenda.Se_Genent(*une, *autre, qui, nom))
                    places[{std::min(position.rangee, agenda.Place(*autre).rangee), colonne,
                               agenda.Datee(*autre) ? agenda.Datee(*autre)->date : QDate()}]
                        .insert({*une, *autre});
        }
        for (const auto& [place, genees] : places) {
            const auto& [rangee, colonne, date] = place;
            Chevauchement& trouve = trouves.emplace_back(Chevauchement{nom, {semaine.Jour(colonne), rangee}, date, {}});
            for (const int rang : genees)
                trouve.seances.push_back(agenda.Lire(rang));
        }
    }
    return trouves;
}
