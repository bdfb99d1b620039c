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
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    const std::map<int, double> semestres = Calendrier::Semestres(tranches);
    std::vector<Calendrier::Tranche> vides;
    double annee = 0, manque = 0;
    for (const Calendrier::Tranche& t : tranches) {
        const auto semestre = semestres.find(t.Ident);
        if (semestre == semestres.end())
            continue;
        annee += semestre->second;
        if (!base.Lire("SELECT 1 FROM `Emplois` WHERE `Tranche`=? LIMIT 1", {t.Ident}).Vide())
            continue;
        manque += semestre->second;
        vides.push_back(t);
    }
    return manque * 8 < annee ? std::vector<Calendrier::Tranche>() : vides;
}

QString Dire_Annee_Incomplete(const std::vector<Calendrier::Tranche>& vides, Langue langue)
{
    if (vides.empty())
        return {};
    QStringList noms;
    for (const Calendrier::Tranche& vide : vides)
        noms << vide.Nom_Montre(langue);
    if (noms.size() > 2)   // where each week is a period of its own, most may be empty
        noms = noms.mid(0, 2) << QStringLiteral("…");
    return Traduit("Charge de l'année incomplète, faute de séances : %1").arg(noms.join(", "));
}
