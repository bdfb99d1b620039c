#include "common/school/CalculCharges.h"

#include "common/run/Cles.h"

namespace
{
constexpr Cle<int> Difference_Ens_Cl{u"Difference_Ens_Cl", 0};
}

CalculCharges CalculCharges::Lire(const Base& base, const Reglages& reglages)
{
    const Lignes lignes = base.Lire("SELECT * FROM `Etablissement` ORDER BY rowid LIMIT 1");
    const auto lire = [&](const QString& colonne, int sinon) {
        return !lignes.Vide() && !lignes[0].Nulle(colonne) ? lignes[0].Entier(colonne) : sinon;
    };
    const int methode = lire("Methode", reglages.Lire(Cles::Methode));
    return {
        .Methode = methode >= 1 && methode <= 6 ? methode : 1,
        .En_Heures = lire("MethodeH", reglages.Lire(Cles::MethodeH)) != 0,
        .Difference = lire("Difference_Ens", reglages.Lire(Difference_Ens_Cl)) != 0,
    };
}
