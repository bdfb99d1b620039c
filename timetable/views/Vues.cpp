#include "timetable/views/Vues.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/Refus.h"
#include "common/school/VueExamens.h"
#include "timetable/views/RenduVue.h"

#include <algorithm>

namespace
{
// In the order of Vue::Genre.
constexpr Semestre::Qui index_vues[] = {Semestre::Classe, Semestre::Enseignant, Semestre::Salle, Semestre::Matiere};

// What is shown of each place, in the order of the view: by class for a teacher, else as stored.
std::map<Position, std::vector<Seine>> Seances_Par_Place(
    const Semestre& semestre, const Vue& vue, const Semaine& semaine, const Constats& constats)
{
    std::vector<int> rangs = semestre.De(index_vues[vue.genre], vue.nom);
    if (vue.genre == Vue::Enseignant)
        std::stable_sort(
            rangs.begin(), rangs.end(), [&](int a, int b) { return Base::Plier(semestre[a].classe) < Base::Plier(semestre[b].classe); });
    std::map<Position, std::vector<Seine>> places;
    for (const int rang : rangs)
        if (semaine.Contient(semestre[rang].position) && (vue.genre == Vue::Classe || !constats.Est_Remplacee(semestre, rang)))
            places[semestre[rang].position].push_back(semestre.Lire(rang));
    return places;
}

// The same of a teacher's stored proposals.
std::map<Position, std::vector<Seine>> Propositions_Par_Place(const Base& base, const Vue& vue, const Semaine& semaine)
{
    std::map<Position, std::vector<Seine>> places;
    if (vue.nom.isEmpty())
        return places;
    QStringList colonnes;
    QVariantList valeurs{vue.tranche};
    for (const QString& colonne : ColonnesSeance::Enseignants()) {
        colonnes << Base::Nom(colonne) + "=?";
        valeurs << vue.nom;
    }
    const QString sql = QStringLiteral("SELECT %1 FROM `Propositions` WHERE `Tranche`=? AND (%2) ORDER BY `Classe`, rowid");
    for (const Ligne& ligne : base.Lire(sql.arg(ColonnesSeance::Liste(), colonnes.join(" OR ")), valeurs))
        if (const Position position = Position::De_Code(ligne.Texte("Seance")); semaine.Contient(position))
            places[position].push_back(ColonnesSeance::Lire(ligne));
    return places;
}
}

const TypesSeance& Vues::Types()
{
    return types.Lire(contexte.base, {"TypeSeance"}, [&] { return TypesSeance::Lire(contexte.base); });
}

void Vues::Afficher_Emploi(const Vue& vue, const OptionsVue& options, const Grille& grille, Semaine& semaine)
{
    Semaine nouvelle = semaine;
    RenduVue(contexte, libelles, vue, options, grille, nouvelle).Vider_Semaine();
    if (vue.Mode_Examen())   // in rows of their own: what is marked and made up for in those of the lessons has no place among them
        VueExamens{contexte, vue, grille}.Afficher_Examens(Examens::Lire(contexte.base, vue.tranche, SemaineExamen(vue.Semn)), nouvelle);
    else
        Afficher_Seances(vue, options, grille, nouvelle);
    nouvelle.icones_lues = nouvelle.icones;
    Colorer_Matieres(vue, options, grille, nouvelle);
    nouvelle.Montrer_Cellules(options.Vide);
    semaine = std::move(nouvelle);
}

void Vues::Afficher_Seances(const Vue& vue, const OptionsVue& options, const Grille& grille, Semaine& nouvelle)
{
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    RenduVue rendu(contexte, libelles, vue, options, grille, nouvelle);
    const Constats constats = vue.Mode_Rattrapage ? Constats::Lire(contexte.base, nouvelle) : Constats();
    auto places = vue.Montre_Propositions() ? Propositions_Par_Place(contexte.base, vue, nouvelle)
                                            : Seances_Par_Place(*semestre, vue, nouvelle, constats);
    // Those of a day that was longer once stand in its spare cells, before what only starts apart takes one.
    std::vector<std::pair<Position, std::vector<Seine>>> rangees(std::move_iterator(places.begin()), std::move_iterator(places.end()));
    std::ranges::stable_partition(rangees,
        [&](const auto& rangee) { return rangee.first.rangee > nouvelle.Nb_Seances[size_t(nouvelle.Colonne(rangee.first.jour))]; });
    for (const auto& [position, seances] : rangees) {
        for (const Seine& seine : seances)
            nouvelle.lues.try_emplace(Ecriture::Cle::De(vue, seine.Nom_Classe(), position), seine);
        if (vue.genre == Vue::Enseignant)
            rendu.Afficher_Seance_Enseignant(position, seances);
        else if (vue.genre == Vue::Salle)
            rendu.Afficher_Seance_Salle(position, seances);
        else if (vue.genre == Vue::Matiere)
            rendu.Afficher_Seance_Matiere(position, seances);
        else
            rendu.Afficher_Seance_Classe(position, seances);
    }
    if (vue.genre == Vue::Enseignant)
        rendu.Marquer_Enseignant(*disponibilites.Lire(contexte.base, vue.tranche, nouvelle.Jour(Semaine::jours)));
    if (vue.Montre_Propositions())
        rendu.Marquer_Reservees(*semestre);
    if (vue.genre == Vue::Matiere)
        Refus::Marquer(nouvelle, disponibilites.Lire(contexte.base, vue.tranche, nouvelle.Jour(Semaine::jours))->Jours_Ped_Matiere(vue.nom),
            Icone::Journee_Ped);
    if (vue.Mode_Rattrapage) {
        rendu.Montrer_Rattrapages(constats);
        constats.Marquer(*semestre, vue, nouvelle,
            Calendrier::Alternances(Calendrier::Tranches(contexte.base), nouvelle, contexte.etablissement.Premier_Jour));
        for (const SeanceDeDate& r : constats.rattrapages)
            nouvelle.lues.try_emplace(
                {Ecriture::Ratrap, r.classe, vue.Tranche_Du(r.position.jour), r.position, nouvelle.Date(r.position)}, r.seine);
    }
}

void Vues::Colorer_Matieres(const Vue& vue, const OptionsVue& options, const Grille& grille, Semaine& semaine)
{
    if (options.Concordance_Couleurs && vue.genre != Vue::Matiere)   // one subject has one colour
        RenduVue(contexte, libelles, vue, options, grille, semaine).Colorer_Matieres();
}
