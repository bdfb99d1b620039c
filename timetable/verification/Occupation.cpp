#include "timetable/verification/Occupation.h"

#include "common/school/Anomalies.h"

namespace
{
constexpr int groupes = 3, semaine_a = 0, semaine_b = groupes;   // first blocks

QString Classes(const Decompte& decompte)
{
    return decompte.classes.join(", ");
}

void Verifier_Cellule_Enseignant(const Semestre& semestre, const std::vector<int>& lignes, const QString& conflit, Cellule& cellule)
{
    const Decompte decompte = Decompte::De(semestre, lignes);
    cellule.Matiere = QString::number(decompte.classes.size());
    cellule.Enseignant = Classes(decompte);
    cellule.Salle = decompte.Conflit() ? conflit : QString();
    cellule.seine.Poser_Bloc(0, {.matiere = cellule.Matiere, .salle = cellule.Salle});
    cellule.seine.Poser_Classe(cellule.Enseignant);
}

Decompte Compter_Semaine(const Semestre& semestre, std::vector<int> lignes, const QString& salle, int premier_bloc)
{
    std::erase_if(lignes, [&](int ligne) {
        const Seine seine = semestre.Lire(ligne);
        for (int bloc = premier_bloc; bloc < premier_bloc + groupes; ++bloc)
            if (Base::Egaux(seine.Salle(bloc), salle))
                return false;
        return true;
    });
    return Decompte::De(semestre, lignes);
}

// The cell of a room shows a part only where the part names the room. The line of the classes takes the word for a conflict.
void Verifier_Cellule_Salle(
    const Semestre& semestre, const std::vector<int>& lignes, const QString& salle, const QString& conflit, Cellule& cellule)
{
    const Decompte a = Compter_Semaine(semestre, lignes, salle, semaine_a), b = Compter_Semaine(semestre, lignes, salle, semaine_b);
    cellule.Matiere = QString::number(a.classes.size());
    cellule.Enseignant = Classes(a);
    cellule.Salle = a.Conflit() ? conflit : QString();
    cellule.Groupe = true;
    cellule.seine.Poser_Bloc(semaine_a, {cellule.Matiere, salle, {cellule.Enseignant}});
    cellule.seine.Poser_Bloc(semaine_b, {QString::number(b.classes.size()), salle, {Classes(b)}});
    cellule.Classes_Jointes.resize(Seine::blocs);
    cellule.Classes_Jointes[semaine_a] = cellule.Salle;
    cellule.Classes_Jointes[semaine_b] = b.Conflit() ? conflit : QString();
    if (a.alternance || !b.classes.isEmpty())
        cellule.seine.Poser_Forme(CodeSemaine::Semaines_AB);
}
}

void Montrer_Occupation(const Semestre& semestre, const Vue& vue, const QString& conflit, Semaine& semaine)
{
    const bool salle = vue.genre == Vue::Salle;
    std::map<Position, std::vector<int>> places;
    for (const int ligne : semestre.De(salle ? Semestre::Salle : Semestre::Enseignant, vue.nom.trimmed()))
        places[semestre[ligne].position].push_back(ligne);

    semaine.a_ecrire.clear();   // proposals go with their cells
    for (const Position& position : semaine.Places()) {
        Cellule& cellule = semaine[position];
        cellule = Cellule::Libre(cellule.Horaire());   // it stays where it was drawn
        const auto lignes = places.find(position);
        if (lignes == places.end())
            continue;
        if (salle)
            Verifier_Cellule_Salle(semestre, lignes->second, vue.nom, conflit, cellule);
        else
            Verifier_Cellule_Enseignant(semestre, lignes->second, conflit, cellule);
    }
}
