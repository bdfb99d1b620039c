#include "exam/assignment/Placement.h"

#include "exam/editing/Occupation.h"
#include "exam/editing/Responsables.h"

#include <QSet>

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr int surveillances_par_jour = 2;
}

// Of the rows that a cell stands for, the one that it shows.
std::optional<Examen> Placement::Examen_De(const Position& place) const
{
    const std::vector<Examen> examens = emploi.Examens_De(place);
    return examens.empty() || examens.front().seine.Vide() ? std::nullopt : std::optional(examens.front());
}

QStringList Placement::Lister_Matieres(bool annuel) const
{
    QStringList matieres = Matieres_Enseignees(base, emploi.vue.nom, annuel ? 0 : emploi.vue.tranche);
    for (const Position& place : emploi.Places())
        if (const auto examen = Examen_De(place))
            matieres.removeOne(examen->seine.Matiere());
    return matieres;
}

// Those of a shared exam go on serving the other classes.
Seine Placement::Reste(const Position& place) const
{
    if (const auto efface = effaces.find(place); efface != effaces.end())
        return efface->second;
    const std::vector<Examen> examens = emploi.Examens_De(place);
    return examens.empty() || examens.front().seine.Est_Commune() ? Seine() : examens.front().seine;
}

// A class that still sits a long exam is not free for the next one.
bool Placement::Place_Libre(const Position& place) const
{
    const Creneau horaire = Reste(place).Horaire().value_or(emploi.grille.Rangee(place.rangee));
    return std::ranges::none_of(emploi.Places(), [&](const Position& autre) {
        const auto examen = autre.jour == place.jour ? Examen_De(autre) : std::nullopt;
        return examen && (autre == place || (examen->seine.Horaire() && examen->seine.Horaire()->Chevauche(horaire)));
    });
}

void Placement::Affecter_Responsables(Seine& seine, bool annuel) const
{
    Separer_Responsables(seine, Enseignants_Matiere(base, seine.Matiere(), seine.Nom_Classe(), annuel ? 0 : emploi.vue.tranche));
}

int Placement::Placer_Matieres(QStringList& matieres, bool annuel)
{
    int placees = 0;
    for (const Position& place : emploi.Places()) {
        if (matieres.isEmpty() || !Place_Libre(place))
            continue;
        Examen examen{place, Reste(place)};
        Seine& seine = examen.seine;
        seine.Poser_Forme(CodeSemaine::Entiere);
        seine.Poser_Classe(emploi.vue.nom);
        seine.Poser_Matiere(0, matieres.front());
        seine.Poser_Horaire(seine.Horaire().value_or(emploi.grille.Rangee(place.rangee)));
        seine.Poser_Commune(false);
        Affecter_Responsables(seine, annuel);
        emploi.brouillon.Poser(examen, true);
        effaces.erase(place);
        matieres.removeFirst();
        ++placees;
    }
    return placees;
}

int Placement::Effacer_Matieres()
{
    int otes = 0;
    for (const Position& place : emploi.Places())
        for (const Examen& examen : emploi.Examens_De(place)) {
            if (!examen.seine.Est_Commune())
                effaces[place] = examen.seine;
            emploi.brouillon.Oter(examen);
            ++otes;
        }
    return otes;
}

int Placement::Affecter_Surveillants(std::vector<Surveillant>& surveillants, size_t premier)
{
    std::vector<Examen> attendent;
    for (const Position& place : emploi.Places())
        if (const auto examen = Examen_De(place); examen && examen->seine.Enseignant().isEmpty())
            attendent.push_back(*examen);

    const size_t nombre = attendent.size();
    for (size_t rang = premier; rang < surveillants.size(); ++rang) {
        auto& [nom, compte] = surveillants[rang];
        std::map<int, int> par_jour;
        for (auto examen = attendent.begin(); examen != attendent.end() && compte < 0;) {
            int& du_jour = par_jour[examen->position.jour];
            if (du_jour == surveillances_par_jour || Enseignant_Occupe(emploi.brouillon, nom, examen->position)) {
                ++examen;
                continue;
            }
            Seine seine = examen->seine;
            seine.Poser_Enseignant(0, 0, nom);
            emploi.brouillon.Modifier(*examen, seine);
            examen = attendent.erase(examen);
            ++compte;
            ++du_jour;
        }
    }
    return int(nombre - attendent.size());
}

bool Placement::Salle_Occupee(const QString& salle, const Position& place) const
{
    return std::ranges::any_of(emploi.brouillon.Examens(place), [&](const Examen& examen) { return Base::Egaux(examen.Salle(0), salle); });
}

QStringList Placement::Filtrer_Salles_Libres(QStringList salles) const
{
    const std::vector<Position> places = emploi.Places();
    QSet<QString> occupees;
    for (const Examen& examen : emploi.brouillon.Examens())
        if (std::ranges::count(places, examen.position))
            occupees.insert(Base::Plier(examen.Salle(0)));
    salles.removeIf([&](const QString& salle) { return occupees.contains(Base::Plier(salle)); });
    return salles;
}

int Placement::Affecter_Salle(const QString& salle)
{
    int loges = 0;
    for (const Position& place : emploi.Places()) {
        const auto examen = Examen_De(place);
        if (salle.isEmpty() || !examen || !examen->Salle(0).isEmpty() || Salle_Occupee(salle, place))
            continue;
        Seine seine = examen->seine;
        seine.Poser_Salle(0, salle);
        emploi.brouillon.Modifier(*examen, seine);
        ++loges;
    }
    return loges;
}
}
