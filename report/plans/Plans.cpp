#include "report/plans/Plans.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/Libelles.h"
#include "common/sessions/Moment.h"
#include "common/sessions/TypesSeance.h"
#include "report/lists/Lecture.h"

#include <ranges>

namespace Rapports
{
namespace
{
// Fills `planjour`.
class Planjour
{
public:
    Planjour(const Contexte& contexte, const Generales& generales)
        : lecture(contexte, generales), types(TypesSeance::Lire(contexte.base).Traduits())
    {
    }

    bool Afficher_Enseignant = true, Masquer_Classes = false, Masquer_Sans_Enseignant = false;
    int semaine = 0;          // only the lessons of week A (1) or B (2)
    bool par_place = false;   // the sessions follow their places in the week, not their starts

    void Oter_Salles_Hors_Zone(int zone)
    {
        salles = Noms_Plies(lecture.Colonne("Salle", "Nom", Condition().Egale("Zone", QVariant(zone))));
    }
    void Construire_Planjour(const Condition& seances) { Ajouter(Lecture::Emplois, seances); }
    void Ajouter_Rattrapages(Condition seances, const QDate& jour) { Ajouter(Lecture::Ratrap, seances.Egale("DateX", QVariant(jour))); }

    Rangees Resultat(const QStringList& ordre)
    {
        const Libelles libelles(lecture.contexte);
        const int classe = plan.Colonne("Classe");
        if (!cours.empty())   // lectures are sorted among the other sessions: all in one language
            for (QVariantList& ligne : plan.lignes)
                ligne[classe] = lecture.Traduire_Nom(ligne[classe].toString(), Noms::Classe);
        for (const auto& [ligne, classes] : cours | std::views::values)
            plan.lignes[ligne][classe] = libelles.Reunir_Classes(classes);
        if (lecture.generales.Grouper)
            plan.Distinguer();
        plan.Trier(ordre);
        return std::move(plan);
    }

private:
    void Ajouter(Lecture::Table table, Condition condition)
    {
        const std::vector<SeanceLue> seances
            = lecture.Seances(table, table == Lecture::Emplois ? condition.De_Tranche(lecture.generales.Tranche_Choisie) : condition);
        std::vector<std::pair<Position, const SeanceLue*>> ordre;
        for (const SeanceLue& seance : seances)
            ordre.emplace_back(Position::De_Code(seance.code), &seance);
        std::ranges::stable_sort(ordre, [this](const auto& a, const auto& b) {
            const QString &debut_a = a.second->seine[Seine::Debut], &debut_b = b.second->seine[Seine::Debut];
            return par_place ? std::tie(a.first, debut_a) < std::tie(b.first, debut_b)
                             : std::tie(debut_a, a.first) < std::tie(debut_b, b.first);
        });
        for (const auto& [position, seance] : ordre)
            Ajouter(*seance, position);
    }

    void Ajouter(const SeanceLue& seance, const Position& position)
    {
        const Seine& seine = seance.seine;
        if (seine.Nom_Classe().isEmpty())
            return;
        const QString categorie = lecture.Categorie_Groupe(seine.Nom_Classe(), seine.Numero_Type());
        const QString classe = Masquer_Classes ? QString("") : seine.Nom_Classe();
        const bool commun = !Masquer_Classes && !categorie.isEmpty() && categorie != classe;
        const QString horaire = seance.Horaire(), jour = Traduire_Jour(position.Jour(), lecture.contexte.textes.langue);
        const QVariant ordre = position.Valide() ? QVariant(position.Numero()) : QVariant();   // one odd row must not end the plan
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (semaine && !seance.date.isValid() && !Se_Tient(seine.Forme(), bloc, semaine))
                continue;
            if (!seance.A_Matiere(bloc) || (salles && !salles->contains(Base::Plier(seine.Salle(bloc)))))
                continue;
            const QString enseignants = Enseignants(seine, bloc);
            if (Masquer_Sans_Enseignant && enseignants.isEmpty())
                continue;
            if (commun) {
                const QStringList cle{
                    categorie, horaire, enseignants, seine.Matiere(bloc), seine.Salle(bloc), seance.code, QString::number(seance.tranche)};
                auto& [ligne, classes] = cours.try_emplace(Base::Plier(cle.join('|')), plan.lignes.size(), QStringList()).first->second;
                classes << classe;
                if (ligne < plan.lignes.size())
                    continue;
            }
            plan.Ajouter({horaire, enseignants, seine.Matiere(bloc), lecture.Traduire_Nom(seine.Salle(bloc), Noms::Salle), classe,
                types[seine.Numero_Type()].libelle, jour, ordre});
        }
    }

    QString Enseignants(const Seine& seine, int bloc)
    {
        if (!Afficher_Enseignant)
            return "";
        QString noms = lecture.Traduire_Nom(seine.Enseignant(bloc), Noms::Enseignant);
        for (const int rang : {1, 2})
            if (!seine.Enseignant(bloc, rang).isEmpty())
                noms += '/' + lecture.Traduire_Nom(seine.Enseignant(bloc, rang), Noms::Enseignant);
        return noms;
    }

    Lecture lecture;
    const TypesSeance types;
    std::optional<QSet<QString>> salles;   // of the chosen zone
    Rangees plan = Rangees::Vides("planjour");
    std::map<QString, std::pair<size_t, QStringList>> cours;   // the row of a lecture, and the classes of its category that attend
};

Condition Seances_De(const ChoixSemaine& choix, const Generales& generales)
{
    if (choix.lesquelles == ChoixSemaine::De_Classe)
        return Condition().Egale("Classe", choix.nom);
    if (choix.lesquelles != ChoixSemaine::De_Categorie)
        return Condition().De_Classes("Département", generales.departement);
    Condition seances = Condition().De_Classes("Categorie", choix.nom).De_Type(choix.type);
    return choix.matiere.isEmpty() ? seances : seances.Egale("Matière", choix.matiere);
}
}

Rangees Plan_Du_Jour(const Contexte& contexte, const Generales& generales, const ChoixJour& choix)
{
    Planjour plan(contexte, generales);
    if (!choix.jour.isValid())
        return plan.Resultat({});
    plan.semaine = Calendrier::Alternance(Calendrier::Tranches(contexte.base), choix.jour, contexte.etablissement.Premier_Jour);
    plan.Afficher_Enseignant = choix.Afficher_Enseignant;
    plan.Masquer_Classes = choix.Masquer_Classes;
    plan.Masquer_Sans_Enseignant = choix.Masquer_Sans_Enseignant;
    if (choix.zone)
        plan.Oter_Salles_Hors_Zone(*choix.zone);
    const QString jour = Position{choix.jour.dayOfWeek(), 1}.Jour();
    const Condition seances = Condition().Et("`Seance` LIKE ?", {QString(jour + '%')}).De_Classes("Département", generales.departement);
    plan.Construire_Planjour(seances);
    plan.Ajouter_Rattrapages(seances, choix.jour);
    return plan.Resultat(choix.Par_Salle ? QStringList{"Horaire", "Salle"} : QStringList());
}

Rangees Plan_Total(const Contexte& contexte, const Generales& generales, const ChoixSemaine& choix)
{
    Planjour plan(contexte, generales);
    plan.Afficher_Enseignant = choix.Afficher_Enseignant;
    plan.par_place = true;   // not by `Ordre`, which puts the tenth row of a day before its first
    const Condition seances = Seances_De(choix, generales);
    plan.Construire_Planjour(seances);
    if (choix.rattrapages.isValid())
        plan.Ajouter_Rattrapages(seances, choix.rattrapages);
    if (choix.lesquelles == ChoixSemaine::De_Classe)
        return plan.Resultat({});
    return plan.Resultat({choix.lesquelles == ChoixSemaine::Par_Enseignant ? "Enseignant" : "Classe"});
}
}
