#include "exam/main/TablesExamens.h"

#include "common/run/Droits.h"
#include "common/sessions/Position.h"
#include "common/tables/Schema.h"
#include "exam/assignment/Quotas.h"
#include "exam/main/Cles.h"

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr const char* tables[] = {"EXAMEN", "Refus_Ex", "Dat_Exam", "Heure_Exam", "Seances_Exam", "Heure_Dev", "Seances_Dev", "Grade"};

bool Est_Complete(const Base& base, const QString& table)
{
    const std::vector<Colonne> presentes = base.Colonnes(table);
    return std::ranges::all_of(Schema::Trouver(table).colonnes, [&](const Schema::Colonne_Modele& voulue) {
        return std::ranges::any_of(presentes, [&](const Colonne& presente) { return Base::Egaux(presente.nom, voulue.nom); });
    });
}

// 1 for "Lundi3" to 7; 0 when the code is not a day and one digit.
int Numero_Jour(const QString& code)
{
    const QString nom = code.left(code.size() - 1);
    const auto jour = std::ranges::find_if(jours_francais, [&](QStringView connu) { return connu == nom; });
    return jour == jours_francais.end() ? 0 : int(jour - jours_francais.begin());
}

// Day, session number and code, for each code whose exams have a wrong day or no session number.
std::vector<QVariantList> Calculer_Jours(const Base& base)
{
    std::vector<QVariantList> corrections;
    for (const Ligne ligne : base.Lire("SELECT DISTINCT `Seance` COLLATE BINARY, `Jour`, `TypeS3B` IS NULL FROM `EXAMEN`")) {
        const QString code = ligne.Texte(0);
        const int jour = Numero_Jour(code);
        if (ligne.Nulle(1) || ligne.Entier(1) != jour || ligne.Vrai(2))
            corrections.push_back({jour, 10 * jour + code.right(1).toInt(), ligne.Valeur(0)});
    }
    return corrections;
}

// Quota and row, for each grade that lacks one.
std::vector<QVariantList> Ajouter_Surveillance(const Base& base)
{
    const double coefficient = QStringView(ClesExamens::Coefficient_Ex.defaut).toDouble();
    std::vector<QVariantList> manquants;
    for (const Ligne ligne : base.Lire("SELECT rowid, `ChargeH` FROM `Grade` WHERE `Surveillance` IS NULL"))
        manquants.push_back({Calculer_Nbr_Surveillances(ligne.Reel(1), coefficient), ligne.Valeur(0)});
    return manquants;
}

void Mettre_A_Jour_Examen(Base& base)
{
    Droits::D_Office(base, [&] {
        base.Transaction([&] {
            for (const char* table : tables)
                Schema::Assurer(base, table);
            base.Ecrire_Tout(
                "UPDATE `EXAMEN` SET `Jour`=?, `TypeS3B`=coalesce(`TypeS3B`, ?) WHERE `Seance` COLLATE BINARY IS ?", Calculer_Jours(base));
            base.Ecrire_Tout("UPDATE `Grade` SET `Surveillance`=? WHERE rowid=?", Ajouter_Surveillance(base));
        });
    });
}
}

void Creer_Tables_Examen(Base& base)
{
    const auto complete = [&](const char* table) { return Est_Complete(base, table); };
    const bool completes = std::ranges::all_of(tables, complete);
    try {
        if (!completes || !Calculer_Jours(base).empty() || !Ajouter_Surveillance(base).empty())
            Mettre_A_Jour_Examen(base);
    } catch (const ErreurBase& erreur) {
        // Who may only read the file still sees its exams. The next start that can write makes up for it.
        if (!completes && erreur.cause != ErreurBase::Protegee)
            throw;
        for (const char* table : tables)
            Schema::Assurer(base, table);
    }
}
}
