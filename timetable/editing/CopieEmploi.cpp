#include "timetable/editing/CopieEmploi.h"

#include "common/sessions/CopieSemaine.h"

namespace
{
Seine Sans_Salles_Ni_Enseignants(Seine seine)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        seine.Poser_Bloc(bloc, {.matiere = seine.Matiere(bloc)});
    return seine;
}

// An exam's copy has a number, that of its place, where a lesson has a teacher.
bool Est_Un_Examen(const Seine& seine)
{
    return seine.Enseignant(2, 1).toInt() != 0;
}
}

QString CopieEmploi::Ecrire(const Semaine& semaine)
{
    std::vector<Seine> cellules;
    for (const Position& place : semaine.Places()) {
        const Seine& seine = semaine[place].seine;
        const bool sans_noms = !seine[Seine::Type].isEmpty() && !seine.Est_Commune();
        cellules.push_back(sans_noms ? Sans_Salles_Ni_Enseignants(seine) : seine);
    }
    return CopieSemaine::Ecrire(cellules);
}

std::optional<CopieEmploi::Seances> CopieEmploi::Lire(const QString& copie, const Semaine& semaine)
{
    const std::vector<Position> places = semaine.Places();
    const std::optional<std::vector<Seine>> cellules = CopieSemaine::Lire(copie, places.size());
    if (!cellules)
        return {};
    Seances seances;
    for (size_t rang = 0; rang < places.size(); ++rang) {
        if (Est_Un_Examen((*cellules)[rang]))
            return {};
        seances.emplace_back(places[rang], (*cellules)[rang]);
    }
    return seances;
}
