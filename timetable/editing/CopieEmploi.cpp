#include "timetable/editing/CopieEmploi.h"

#include "common/sessions/TypesSeance.h"

namespace
{
const QString fin_de_ligne = QStringLiteral("\r\n");

Seine Sans_Salles_Ni_Enseignants(Seine seine)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        seine.Poser_Bloc(bloc, {.matiere = seine.Matiere(bloc)});
    return seine;
}
}

QString CopieEmploi::Ecrire(const Semaine& semaine, int dernier)
{
    QString copie;
    for (const Position& place : semaine.Places()) {
        const Seine& seine = semaine[place].seine;
        const bool sans_noms = !seine[Seine::Type].isEmpty() && !seine.Est_Commune();
        const Seine copiee = sans_noms ? Sans_Salles_Ni_Enseignants(seine) : seine;
        for (int index = 0; index <= dernier; ++index)
            copie += copiee[index] + fin_de_ligne;
    }
    return copie;
}

std::optional<CopieEmploi::Seances> CopieEmploi::Lire(const QString& copie, const Semaine& semaine, int dernier)
{
    const std::vector<Position> places = semaine.Places();
    const QStringList lignes = copie.split(fin_de_ligne);
    if (lignes.size() != qsizetype(places.size()) * (dernier + 1) + 2)   // an empty line ends the file
        return {};
    Seances seances;
    auto ligne = lignes.begin();
    for (const Position& place : places) {
        Seine seine;
        for (int index = 0; index <= dernier; ++index)
            seine.Set_Seine(index, *ligne++);
        if (seine.Numero_Type() < 0 || seine.Numero_Type() > TypesSeance::nombre)
            return {};
        seances.emplace_back(place, seine);
    }
    return seances;
}
