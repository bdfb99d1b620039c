#include "common/school/CalculCharges.h"

#include "common/run/Cles.h"
#include "platform/Traduction.h"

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

std::vector<Calendrier::Tranche> Semestres_Vides(const Base& base)
{
    std::vector<Calendrier::Tranche> vides = Calendrier::Tranches(base);
    const std::map<int, double> semestres = Calendrier::Semestres(vides);
    std::erase_if(vides, [&](const Calendrier::Tranche& t) {
        return !semestres.contains(t.Ident) || !base.Lire("SELECT 1 FROM `Emplois` WHERE `Tranche`=? LIMIT 1", {t.Ident}).Vide();
    });
    return vides;
}

QString Dire_Annee_Incomplete(const std::vector<Calendrier::Tranche>& vides, Langue langue)
{
    constexpr size_t nommes = 2;   // where each week is a period of its own, most may be empty
    if (vides.empty())
        return {};
    QStringList noms;
    for (size_t rang = 0; rang < std::min(nommes, vides.size()); ++rang)
        noms << vides[rang].Nom_Montre(langue);
    return Traduit("Charge de l'année incomplète, faute de séances : %1").arg(noms.join(", ") + (vides.size() > nommes ? ", …" : ""));
}
