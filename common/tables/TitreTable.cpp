#include "common/tables/TitreTable.h"

#include "platform/Base.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace
{
struct Titre
{
    const char *table, *francais;
};

const Titre titres[] = {
    {"Enseignant", "Enseignants"},
    {"Classe", "Classes"},
    {"Matière", "Matières"},
    {"Salle", "Salles"},
    {"CatClasse", "Catégories"},
    {"Etudiant", "Etudiants"},
    {"Pl_Etude", "Plan d'Etudes"},
    {"Pl_Et_Prim", "Plan Primaire"},
    {"Emplois", "Séances"},
    {"Ratrap", "Rattrapages"},
    {"EXAMEN", "Examens"},
    {"Notes", "Notes"},
    {"Refus", "Refus"},
    {"Souhaits", "Souhaits"},
    {"Conges", "Congés"},
    {"Tranche", "Semestres"},
    {"Département", "Départements"},
    {"Grade", "Grades"},
    {"TypeSeance", "Types de séances"},
    {"Specialités", "Spécialités"},
    {"Affectations", "Affectations"},
    {"Etablissement", "Etablissement"},
    {"Privileges", "Utilisateurs"},
};
}

QString Titre_Table(const QString& table)
{
    const auto* titre = std::ranges::find_if(titres, [&](const Titre& sien) { return Base::Egaux(table, sien.table); });
    return titre == std::end(titres) ? table : Traduit(titre->francais);
}
