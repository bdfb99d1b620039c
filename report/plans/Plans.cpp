#include "report/plans/Plans.h"

#include "common/school/Etablissement.h"
#include "common/school/JourTenu.h"
#include "common/school/Libelles.h"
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
    Planjour(const Contexte& contexte, const Generales& generales, const ChoixJour& choix = {})
        : lecture(contexte, generales), choix(choix), types(TypesSeance::Lire(contexte.base).Traduits())
    {
        if (choix.zone)
            salles = Noms_Plies(lecture.Colonne("Salle", "Nom", Condition().Egale("Zone", QVariant(*choix.zone))));
    }

    bool Afficher_Enseignant = true;
    JourTenu tenu;            // the lessons that are added are those of this date
    bool par_place = false;   // the sessions follow their places in the week, not their starts
    int seul_type = 0;        // of session, 0 for all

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

    // The lessons that are added from then on make way for these make-up sessions.
    void Ceder_La_Place(const Condition& condition)
    {
        for (const SeanceLue& rattrapage : lecture.Seances(Lecture::Ratrap, condition))
            tenu.Noter_Rattrapage(rattrapage.seine.Nom_Classe(), Position::De_Code(rattrapage.code));
    }

    void Ajouter(Lecture::Table table, const Condition& condition)
    {
        const std::vector<SeanceLue> seances = lecture.Seances(table, condition);
        std::vector<std::pair<Position, const SeanceLue*>> ordre;
        for (const SeanceLue& seance : seances) {
            const Position position = Position::De_Code(seance.code);
            if (table != Lecture::Emplois || !tenu.Est_Remplacee(seance.seine.Nom_Classe(), position))
                ordre.emplace_back(position, &seance);
        }
        std::ranges::stable_sort(ordre, [this](const auto& a, const auto& b) {
            const QString &debut_a = a.second->seine[Seine::Debut], &debut_b = b.second->seine[Seine::Debut];
            return par_place ? std::tie(a.first, debut_a) < std::tie(b.first, debut_b)
                             : std::tie(debut_a, a.first) < std::tie(debut_b, b.first);
        });
        for (const auto& [position, seance] : ordre)
            Ajouter(*seance, position);
    }

private:
    void Ajouter(const SeanceLue& seance, const Position& position)
    {
        const Seine& seine = seance.seine;
        if (seine.Nom_Classe().isEmpty())
            return;
        const QString classe = choix.Masquer_Classes ? QString("") : seine.Nom_Classe();
        const QString horaire = seance.Horaire(), jour = Traduire_Jour(position.Jour(), lecture.contexte.textes.langue);
        const QVariant ordre = position.Valide() ? QVariant(position.Numero()) : QVariant();   // one odd row must not end the plan
        const auto traduire = [this](const QString& nom) { return lecture.Traduire_Nom(nom, Noms::Enseignant); };
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!seance.date.isValid() && !tenu.Tient(seine, bloc))
                continue;
            if (!seance.A_Matiere(bloc) || (salles && !salles->contains(Base::Plier(seine.Salle(bloc)))))
                continue;
            const int type = Type_Du_Bloc(seine, bloc);
            if (seul_type != 0 && type != seul_type)
                continue;
            const QString enseignants = Afficher_Enseignant ? seine.Texte_Enseignants(bloc, traduire) : QString("");
            if (choix.Masquer_Sans_Enseignant && enseignants.isEmpty())
                continue;
            const QString categorie = lecture.Categorie_Groupe(seine.Nom_Classe(), type);
            if (!choix.Masquer_Classes && !categorie.isEmpty() && categorie != classe) {
                const QStringList cle{
                    categorie, horaire, enseignants, seine.Matiere(bloc), seine.Salle(bloc), seance.code, QString::number(seance.tranche)};
                auto& [ligne, classes] = cours.try_emplace(Base::Plier(cle.join('|')), plan.lignes.size(), QStringList()).first->second;
                classes << classe;
                if (ligne < plan.lignes.size())
                    continue;
            }
            plan.Ajouter({horaire, enseignants, seine.Matiere(bloc), lecture.Traduire_Nom(seine.Salle(bloc), Noms::Salle), classe,
                types[type].libelle, jour, ordre});
        }
    }

    Lecture lecture;
    const ChoixJour choix;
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
    return Condition().De_Classes("Categorie", choix.nom).Choisie("Matière", choix.matiere);
}
}

Rangees Plan_Du_Jour(const Contexte& contexte, const Generales& generales, const ChoixJour& choix)
{
    Planjour plan(contexte, generales, choix);
    if (!choix.jour.isValid())
        return plan.Resultat({});
    plan.tenu = JourTenu(Calendrier::Tranches(contexte.base), choix.jour, contexte.etablissement.Premier_Jour);
    const QString jour = Position{choix.jour.dayOfWeek(), 1}.Jour();
    const Condition seances = Condition().Et("`Seance` LIKE ?", {QString(jour + '%')}).De_Classes("Département", generales.departement);
    const Condition rattrapages = Condition(seances).Egale("DateX", QVariant(choix.jour));
    plan.Ceder_La_Place(rattrapages);
    plan.Ajouter(Lecture::Emplois, Condition(seances).Choisie("Tranche", generales.Tranche_Choisie));
    plan.Ajouter(Lecture::Ratrap, rattrapages);
    return plan.Resultat(choix.Par_Salle ? QStringList{"Horaire", "Salle"} : QStringList());
}

Rangees Plan_Total(const Contexte& contexte, const Generales& generales, const ChoixSemaine& choix)
{
    Planjour plan(contexte, generales);
    plan.Afficher_Enseignant = choix.Afficher_Enseignant;
    plan.par_place = true;   // not by `Ordre`, which puts the tenth row of a day before its first
    if (choix.lesquelles == ChoixSemaine::De_Categorie)
        plan.seul_type = choix.type;
    const Condition seances = Seances_De(choix, generales);
    plan.Ajouter(Lecture::Emplois, Condition(seances).Choisie("Tranche", generales.Tranche_Choisie));
    if (choix.rattrapages.isValid())
        plan.Ajouter(Lecture::Ratrap, Condition(seances).Egale("DateX", QVariant(choix.rattrapages)));
    if (choix.lesquelles == ChoixSemaine::De_Classe)
        return plan.Resultat({});
    return plan.Resultat({choix.lesquelles == ChoixSemaine::Par_Enseignant ? "Enseignant" : "Classe"});
}
}
