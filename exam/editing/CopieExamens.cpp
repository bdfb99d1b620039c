#include "exam/editing/CopieExamens.h"

#include "common/sessions/CopieSemaine.h"

#include <algorithm>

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
    const std::optional<std::vector<Seine>> seines
        = CopieSemaine::Lire(copie, std::max(places.size(), size_t(copie.count("\r\n") / Seine::nombre)));
    if (!seines)
        return {};
    std::vector<Examen> cellules;
    for (size_t rang = 0; rang < seines->size(); ++rang) {
        const Seine& seine = (*seines)[rang];
        const auto dite = std::ranges::find_if(places, [&](const Position& place) { return Examen{place, seine}.Dit_Sa_Place(); });
        // A copy of the timetable program often has as many lines: a place for exams tells its number, a lesson doesn't.
        if (dite == places.end() || (rang < places.size() && *dite != places[rang]))
            return {};
        cellules.push_back({*dite, seine});
    }
    return cellules;
}
}
