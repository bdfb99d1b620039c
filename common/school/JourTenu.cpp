#include "common/school/JourTenu.h"

#include "common/sessions/Partage.h"

#include <algorithm>

JourTenu::JourTenu(const std::vector<Calendrier::Tranche>& tranches, const QDate& date, int premier_jour)
    : date(date), periode(Calendrier::Periode_De(tranches, date, premier_jour)),
      semaine(Calendrier::Alternance(tranches, date, premier_jour))
{
}

bool JourTenu::Est_Remplacee(const QString& classe, const Position& place) const
{
    return std::ranges::any_of(
        rattrapages, [&](const auto& rattrapage) { return rattrapage.second == place && Base::Egaux(rattrapage.first, classe); });
}

Seine JourTenu::Sans_Les_Salles_Libres(const QString& classe, const Position& place, Seine lecon) const
{
    std::vector<const Seine*> siennes;
    for (const Absence& absence : absences)
        if (absence.place == place && Base::Egaux(absence.classe, classe))
            siennes.push_back(&absence.seance);
    const auto absent = [&](const QString& nom) {
        return nom.isEmpty() || std::ranges::any_of(siennes, [&](const Seine* absence) { return absence->Nomme_Enseignant(nom); });
    };
    for (int bloc = 0; bloc < Seine::blocs && !siennes.empty(); ++bloc) {
        const Seine::Bloc partie = lecon.Lire_Bloc(bloc);
        const auto sa_salle = [&](const Seine* absence) { return absence->Nomme_Salle(partie.salle); };
        if (Partage::Sans_Enseignant(partie) ? std::ranges::any_of(siennes, sa_salle) : std::ranges::all_of(partie.enseignants, absent))
            lecon.Poser_Salle(bloc, {});
    }
    return lecon;
}
