#include "exam/editing/CopieExamens.h"

#include "common/sessions/TypesSeance.h"

namespace Vodura::CopieExamens
{
QString Ecrire(const std::vector<Examen>& cellules, SemaineExamen semaine, int dernier)
{
    Seine vide;
    vide.Poser_Forme(CodeSemaine::Entiere);
    QString copie;
    for (const Examen& cellule : cellules) {
        const Seine seine = cellule.seine.Vide() ? vide : Examens::Comme_Lu(cellule, semaine);
        for (int index = 0; index <= dernier; ++index)
            copie += seine[index] + fin_de_ligne;
    }
    return copie;
}

std::optional<std::vector<Examen>> Lire(const QString& copie, const std::vector<Position>& places, int dernier)
{
    const QStringList lignes = copie.split(fin_de_ligne);
    if (lignes.size() != qsizetype(places.size()) * (dernier + 1) + 2)
        return {};
    std::vector<Examen> cellules;
    auto ligne = lignes.begin();
    for (const Position& place : places) {
        Examen cellule{place, {}};
        for (int index = 0; index <= dernier; ++index)
            cellule.seine.Set_Seine(index, *ligne++);
        // The timetable program writes its copies into the same file, often with as many lines: an exam tells its place, a lesson doesn't.
        const int type = cellule.seine.Numero_Type();
        if (type < 0 || type > TypesSeance::nombre || (!cellule.seine.Vide() && !cellule.Dit_Sa_Place()))
            return {};
        cellules.push_back(cellule);
    }
    return cellules;
}
}
