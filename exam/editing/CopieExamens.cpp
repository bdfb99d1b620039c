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

std::optional<std::vector<Examen>> Lire(const QString& copie)
{
    const std::optional<std::vector<Seine>> seines = CopieSemaine::Lire(copie, size_t(copie.count("\r\n") / Seine::nombre));
    if (!seines || seines->empty())
        return {};
    std::vector<Position> places;
    for (int jour = 1; jour <= 7; ++jour)
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee)
            places.push_back({jour, rangee});
    std::vector<Examen> cellules;
    for (const Seine& seine : *seines) {
        const auto dite = std::ranges::find_if(places, [&](const Position& place) { return Examen{place, seine}.Dit_Sa_Place(); });
        // A copy of the timetable program often has as many lines: a place for exams tells its number, a lesson doesn't.
        if (dite == places.end())
            return {};
        cellules.push_back({*dite, seine});
    }
    return cellules;
}
}
