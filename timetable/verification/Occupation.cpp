#include "timetable/verification/Occupation.h"

#include "common/sessions/Engagement.h"

#include <algorithm>

namespace
{
constexpr int groupes = 3, semaine_a = 0, semaine_b = groupes;   // first blocks

// The rows of a teacher or a room at one place, in one week when that is told.
struct Decompte
{
    QStringList classes;
    bool conflit = false;   // one of them clashes with another session, here or beside

    QString Nombre() const { return QString::number(classes.size()); }
    QString Classes() const { return classes.join(", "); }
};

class Compteur
{
public:
    Compteur(const Semestre& semestre, const Noms& noms, const Vue& vue)
        : noms(noms), qui(vue.genre == Vue::Salle ? Semestre::Salle : Semestre::Enseignant), nom(vue.nom)
    {
        for (const int ligne : semestre.De(qui, nom.trimmed()))
            seances.push_back({semestre[ligne].classe, semestre[ligne].position, semestre[ligne].horaire, semestre.Lire(ligne)});
    }

    // `semaine`: 1 for week A, 2 for week B, else both.
    Decompte Compter(const Position& place, int semaine) const
    {
        Decompte decompte;
        for (const Engagement& seance : seances) {
            Engagement ici = seance;
            ici.semaine = semaine;
            if (seance.position != place || !ici.Prend(qui, nom))
                continue;
            decompte.classes << noms.Traduire_Nom(seance.classe, Noms::Classe);
            decompte.conflit
                |= std::ranges::any_of(seances, [&](const Engagement& autre) { return &autre != &seance && ici.Gene(autre, qui, nom); });
        }
        return decompte;
    }
    bool Alterne(const Position& place) const
    {
        return std::ranges::any_of(seances,
            [&](const Engagement& seance) { return seance.position == place && seance.seine.Forme().Parties().back().semaine == 2; });
    }

private:
    const Noms& noms;
    Semestre::Qui qui;
    QString nom;
    std::vector<Engagement> seances;
};

void Verifier_Cellule_Enseignant(const Decompte& decompte, const QString& conflit, Cellule& cellule)
{
    cellule.Matiere = decompte.Nombre();
    cellule.Enseignant = decompte.Classes();
    cellule.Salle = decompte.conflit ? conflit : QString();
    cellule.seine.Poser_Bloc(0, {.matiere = cellule.Matiere, .salle = cellule.Salle});
    cellule.seine.Poser_Classe(cellule.Enseignant);
}

// The cell of a room shows a part only where the part names the room. The line of the classes takes the word for a conflict.
void Verifier_Cellule_Salle(const Compteur& compteur, const Position& place, const QString& salle, const QString& conflit, Cellule& cellule)
{
    const bool alterne = compteur.Alterne(place);
    const Decompte a = compteur.Compter(place, alterne ? 1 : 0), b = alterne ? compteur.Compter(place, 2) : Decompte();
    cellule.Matiere = a.Nombre();
    cellule.Enseignant = a.Classes();
    cellule.Salle = a.conflit ? conflit : QString();
    cellule.Groupe = true;
    cellule.seine.Poser_Bloc(semaine_a, {cellule.Matiere, salle, {cellule.Enseignant}});
    cellule.seine.Poser_Bloc(semaine_b, {b.Nombre(), salle, {b.Classes()}});
    cellule.Classes_Jointes.resize(Seine::blocs);
    cellule.Classes_Jointes[semaine_a] = cellule.Salle;
    cellule.Classes_Jointes[semaine_b] = b.conflit ? conflit : QString();
    if (alterne)
        cellule.seine.Poser_Forme(CodeSemaine::Semaines_AB);
}
}

void Montrer_Occupation(const Semestre& semestre, const Noms& noms, const Vue& vue, const QString& conflit, Semaine& semaine)
{
    const Compteur compteur(semestre, noms, vue);
    semaine.a_ecrire.clear();   // proposals go with their cells
    for (const Position& position : semaine.Places()) {
        Cellule& cellule = semaine[position];
        cellule = Cellule::Libre(cellule.Horaire());   // it stays where it was drawn
        const Decompte decompte = compteur.Compter(position, 0);
        if (decompte.classes.isEmpty())
            continue;
        if (vue.genre == Vue::Salle)
            Verifier_Cellule_Salle(compteur, position, vue.nom, conflit, cellule);
        else
            Verifier_Cellule_Enseignant(decompte, conflit, cellule);
    }
}
