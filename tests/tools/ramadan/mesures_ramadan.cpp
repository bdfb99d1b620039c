#include "tests/school/Mesure.h"
#include "tools/ramadan/TrancheRamadan.h"

namespace
{
const Mesure ligne("ramadan", [](Chantier& chantier) {
    Base& base = chantier.contexte.base;
    const Ramadan::Demande demande{.periode = {{2027, 2, 8}, {2027, 3, 9}},
        .durees = {{90, 60}, {60, 45}},
        .debuts = {{"09:45", "09:05"}, {"11:30", "10:10"}},
        .horaires = Ramadan::Charger_Horaires_Defaut(base, 1)};
    return chantier.Rapport([&] { Ramadan::Construire(base, demande); }, [&] { Ramadan::Detruire(base); }, 5);
});
}
