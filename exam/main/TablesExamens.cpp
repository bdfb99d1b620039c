#include "exam/main/TablesExamens.h"

#include "common/run/Droits.h"
#include "common/sessions/Position.h"
#include "exam/assignment/Quotas.h"
#include "exam/main/Cles.h"

namespace Vodura
{
namespace
{
// Day, session number and code, for each code whose exams have a wrong day or no session number.
std::vector<QVariantList> Calculer_Jours(const Base& base)
{
    std::vector<QVariantList> corrections;
    for (const Ligne ligne : base.Lire("SELECT DISTINCT `Seance` COLLATE BINARY, `Jour`, `TypeS3B` IS NULL FROM `EXAMEN`")) {
        const QString code = ligne.Texte(0);
        const Position place = Position::De_Code(code);
        const int jour = place.rangee >= 1 && place.rangee <= 9 ? place.jour : 0;   // a code is a day and one digit
        if (ligne.Nulle(1) || ligne.Entier(1) != jour || ligne.Vrai(2))
            corrections.push_back({jour, 10 * jour + code.right(1).toInt(), ligne.Valeur(0)});
    }
    return corrections;
}

// What the grades owe to begin with, in the order of their titles.
constexpr int premiers_quotas[] = {10, 10, 6, 4, 4, 10, 4, 4, 4, 6, 4, 4, 4, 4, 12, 6, 12, 6};

// Quota and row, for each grade that lacks one. Those behind the end of the list owe what follows from their due hours.
std::vector<QVariantList> Ajouter_Surveillance(const Base& base)
{
    const double coefficient = QStringView(ClesExamens::Coefficient_Ex.defaut).toDouble();
    std::vector<QVariantList> manquants;
    for (const Ligne grade : base.Lire("SELECT rowid, `ChargeH`, `Surveillance` FROM `Grade` ORDER BY `Titre`"))
        if (const auto rang = size_t(grade.Rang()); grade.Nulle(2))
            manquants.push_back(
                {rang < std::size(premiers_quotas) ? premiers_quotas[rang] : Calculer_Nbr_Surveillances(grade.Reel(1), coefficient),
                    grade.Valeur(0)});
    return manquants;
}
}

void Mettre_A_Jour_Examen(Base& base)
{
    if (Calculer_Jours(base).empty() && Ajouter_Surveillance(base).empty())
        return;
    try {
        Droits::D_Office(base, [&] {
            base.Transaction([&] {
                base.Ecrire_Tout("UPDATE `EXAMEN` SET `Jour`=?, `TypeS3B`=coalesce(`TypeS3B`, ?) WHERE `Seance` COLLATE BINARY IS ?",
                    Calculer_Jours(base));
                base.Ecrire_Tout("UPDATE `Grade` SET `Surveillance`=? WHERE rowid=?", Ajouter_Surveillance(base));
            });
        });
    } catch (const ErreurBase&) {   // who may only read the file still sees its exams; the next start that can write makes up for it
    }
}
}
