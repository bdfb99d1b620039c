#include "exam/editing/CopieExamens.h"

#include "common/sessions/CopieSemaine.h"

namespace Vodura::CopieExamens
{
QString Ecrire(const std::vector<Examen>& cellules, SemaineExamen semaine, int dernier)
{
    Seine vide;
    vide.Poser_Forme(CodeSemaine::Entiere);
    std::vector<Seine> seines;
    for (const Examen& cellule : cellules)
        seines.push_back(cellule.seine.Vide() ? vide : Examens::Comme_Lu(cellule, semaine));
    return CopieSemaine::Ecrire(seines, dernier);
}

std::optional<std::vector<Examen>> Lire(const QString& copie, const std::vector<Position>& places, int dernier)
{
    const std::optional<std::vector<Seine>> seines = CopieSemaine::Lire(copie, places.size(), dernier);
    if (!seines)
        return {};
    std::vector<Examen> cellules;
    for (size_t rang = 0; rang < places.size(); ++rang) {
        const Examen cellule{places[rang], (*seines)[rang]};
        // A copy of the timetable program often has as many lines: an exam tells its place, a lesson doesn't.
        if (!cellule.seine.Vide() && !cellule.Dit_Sa_Place())
            return {};
        cellules.push_back(cellule);
    }
    return cellules;
}
}
