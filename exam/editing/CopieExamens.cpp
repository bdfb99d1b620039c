#include "exam/editing/CopieExamens.h"

#include "common/sessions/CopieSemaine.h"

namespace Vodura::CopieExamens
{
QString Ecrire(const std::vector<Examen>& cellules, SemaineExamen semaine)
{
    std::vector<Seine> seines;
    for (const Examen& cellule : cellules)
        seines.push_back(Examens::Comme_Lu(cellule, semaine));
    return CopieSemaine::Ecrire(seines);
}

std::optional<std::vector<Examen>> Lire(const QString& copie, const std::vector<Position>& places)
{
    const std::optional<std::vector<Seine>> seines = CopieSemaine::Lire(copie, places.size());
    if (!seines)
        return {};
    std::vector<Examen> cellules;
    for (size_t rang = 0; rang < places.size(); ++rang) {
        const Examen cellule{places[rang], (*seines)[rang]};
        // A copy of the timetable program often has as many lines: a place for exams tells its number, a lesson doesn't.
        if (!cellule.Dit_Sa_Place())
            return {};
        cellules.push_back(cellule);
    }
    return cellules;
}
}
