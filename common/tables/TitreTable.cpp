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
    {"Abscence", "Absences"},
    {"AbsenceGlobale", "Absences de tous les groupes"},
    {"Propositions", "Propositions"},
    {"Chaire", "Chaires"},
    {"Formation", "Formations"},
    {"ATTache", "Etablissements d'origine"},
    {"zone", "Zones"},
    {"Refus_Ped", "Journées pédagogiques"},
    {"Seances", "Heures des séances"},
    {"Rentree", "Rentrée"},
    {"TConges", "Types de congés"},
    {"XConges", "Congés (autre plan)"},
    {"Panier", "Paniers"},
    {"CategorieM", "Catégories de matières"},
    {"SCategorieM", "Sous-catégories de matières"},
    {"Type_Etab", "Types d'établissements"},
    {"Pédagogie", "Pédagogie"},
    {"Charges", "Charges"},
    {"Etud_Abs", "Absences des étudiants"},
    {"Retard", "Retards"},
    {"Présence", "Présences"},
    {"AbsenceG", "Séances non tenues"},
    {"Taux_Abs_Ens", "Taux de présence"},
    {"Tempo", "Noms provisoires"},
    {"TempoX", "Noms provisoires, suite"},
    {"Refus_Ex", "Refus d'examens"},
    {"Dat_Exam", "Dates des examens"},
    {"Heure_Exam", "Séances par jour d'examen"},
    {"Heure_Dev", "Séances par jour de contrôle"},
    {"Seances_Exam", "Heures des examens"},
    {"Seances_Dev", "Heures des contrôles"},
    {"Coefficient", "Coefficients"},
    {"Moyennes", "Moyennes"},
    {"MoyennesG", "Moyennes générales"},
    {"Quest1", "Questionnaires"},
    {"Reglages", "Réglages de l'école"},
    {"Traduction", "Mots traduits"},
    {"Strings", "Textes des fenêtres"},
    {"Ressource", "Textes numérotés"},
};
}

QString Titre_Table(const QString& table)
{
    const auto* titre = std::ranges::find_if(titres, [&](const Titre& sien) { return Base::Egaux(table, sien.table); });
    return titre == std::end(titres) ? table : Traduit(titre->francais);
}
