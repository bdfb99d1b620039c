#include "common/tables/Liens.h"

#include "common/sessions/Seine.h"

using namespace Liens;

namespace
{
// "Aff1" … "Aff20"
QStringList Serie(const QString& debut, int premier, int dernier)
{
    QStringList colonnes;
    for (int n = premier; n <= dernier; ++n)
        colonnes << debut + QString::number(n);
    return colonnes;
}

std::vector<Lien> Dans(const QStringList& tables, const QStringList& colonnes, Sort sort, std::vector<Lien> autres = {})
{
    for (const QString& table : tables)
        autres.push_back({table, colonnes, sort});
    return autres;
}

std::vector<Cle> Declarer()
{
    const QStringList seances{"Emplois", "Ratrap", "Abscence", "AbsenceGlobale", "Propositions"};
    const QStringList matieres{"Matière", "XMatière", "YMatière", "MatièreB", "XMatièreB", "YMatièreB"};
    const QStringList semestrielles = seances
        + QStringList{"Refus", "Souhaits", "Refus_Ped", "Pl_Etude", "Pl_Et_Prim", "Pédagogie", "Etud_Abs", "Retard", "Présence", "AbsenceG",
            "EXAMEN", "Refus_Ex", "Dat_Exam", "MoyennesG", "Quest1"};
    // clang-format off
    return {
        {.table = "Enseignant", .colonne = "Nom", .liens = Dans(seances, ColonnesSeance::Enseignants(), Garder, {
            {"EXAMEN",       Serie("Enseignant", 1, 3) + Serie("Resp", 1, 2)},
            {.table = "EXAMEN", .colonnes = {"Resp3"}, .jointe = true},
            {"Pl_Etude",     Serie("Enseignant", 1, 9) << "Enseignant"},
            {"Pl_Et_Prim",   Serie("Enseignant", 0, 1)},
            {"Présence",     {"Nom"}},
            {"Retard",       {"Nom"}},
            {"AbsenceG",     Serie("Enseignant", 1, 3)},
            {"Pédagogie",    Serie("Coordi", 1, 2)},
            {"Affectations", {"Nom"},        Supprimer},
            {"Specialités",  {"Nom"},        Supprimer},
            {"Pédagogie",    {"Enseignant"}, Propre},
            {"Charges",      {"Nom"},        Propre},
            {"Refus",        {"Nom"},        Propre},
            {"Souhaits",     {"Nom"},        Propre},
            {"Refus_Ex",     {"Nom"},        Propre},
        }), .aussi = {"Prénom", "Nom_Ar", "Prénom_Ar"}},
        {.table = "Matière", .colonne = "Nom", .liens = Dans(seances, matieres, Effacer, {
            {"EXAMEN",       {"Matière"},                           Effacer},
            {"Pl_Etude",     {"Module"},                            Effacer},
            {"Pl_Et_Prim",   {"Module"},                            Effacer},
            {"Enseignant",   Serie("Module", 1, 3) << "Spécialité", Effacer},
            {"Specialités",  Serie("Spe", 1, 10),                   Effacer},
            {"Affectations", {"Matière"},                           Supprimer},
            {"Refus_Ped",    {"Nom"},                               Propre},
            {"Etud_Abs",     {"Matière"}},
            {"Présence",     {"Matière"}},
            {"Notes",        {"Matiere"}},
            {"Moyennes",     {"Matiere"}},
            {"Quest1",       Serie("Mat", 1, 20)},
        }), .homonymes = Par_Classe, .fusion = true, .aussi = {"Nom_Ar"}},
        {.table = "Salle", .colonne = "Nom", .liens = Dans(seances, ColonnesSeance::Salles(), Effacer, {
            {"EXAMEN",       Serie("Salle", 2, 4) << "Salle", Effacer},
            {"Pl_Etude",     {"Salle"},                       Effacer},
            {"Présence",     {"Salle"}},
            {"AbsenceG",     {"Salle"}},
        }), .aussi = {"Nom_Ar"}},
        {.table = "Classe", .colonne = "Nom", .liens = Dans(seances, {"Classe"}, Supprimer, {
            {"EXAMEN",       {"Classe"}, Supprimer},
            {.table = "Etudiant", .colonnes = {"Classe"}, .ferme = true},
            {.table = "Matière",  .colonnes = {"Classe"}, .ferme = true},
            {"Affectations", Serie("Aff", 1, 20)},
            {"Pédagogie",    {"Classe"}},
            {.table = "Présence", .colonnes = {"Classe"}, .jointe = true},
            {"Retard",       {"Classe"}},
            {"AbsenceG",     {"Classe"}},
            {.table = "Etud_Abs", .colonnes = {"Nom"}, .avec = "Classe"},   // a class that did not come stands there like a student
            {"Etud_Abs",     {"Classe"}},
            {"Quest1",       {"Classe"}},
        }), .aussi = {"Nom_Ar"}},
        {.table = "CatClasse", .colonne = "Nom",
            .liens = Dans({"Matière", "Pl_Etude", "Pl_Et_Prim"}, {"Catégorie"}, Effacer, {{"Classe", {"Categorie"}, Effacer}}),
            .aussi = {"Nom_Ar"}},
        {.table = "Département", .colonne = "Ident",
            .liens = Dans({"Enseignant", "Matière", "Classe", "CatClasse", "Salle", "Chaire", "Charges"}, {"Département"}, Garder),
            .rangee = false, .aussi = {"Nom", "Nom_Ar"}},
        {"Chaire", "Nom", Dans({"Classe", "CatClasse", "Etudiant"}, {"Chaire"}, Garder), Par_Departement},
        {.table = "Grade", .colonne = "Titre", .liens = {{.table = "Enseignant", .colonnes = {"Grade"}, .ferme = true}},
            .code = true, .aussi = {"TitreL"}},
        {.table = "TypeSeance", .colonne = "Ref", .liens = Dans(seances, {"TypeS1", "TypeS2", "TypeS1B", "TypeS2B"}, Garder, {
            {"Présence",     {"TypeS"}},
            {"Pédagogie",    {"TypeS"}},
            {"Pl_Etude",     {"Type"}},
            {"Matière",      {"Type"}},
            {"Salle",        {"Nature"}},
        }), .code = true, .fusion = true, .aussi = {"NomCourt", "Libellelong"}},
        {.table = "zone", .colonne = "ref", .liens = Dans({"Enseignant", "Salle", "Charges"}, {"Zone"}, Garder), .code = true,
            .aussi = {"Zone"}},
        {.table = "Panier", .colonne = "Ident", .liens = {{"Matière", {"Panier"}}}, .code = true, .aussi = {"Nom", "Nom_Ar"}},
        {.table = "SCategorieM", .colonne = "Id_SCM", .liens = {{"Matière", {"Id_SCM"}}}, .code = true, .aussi = {"Nom", "Nom_Ar"}},
        {"ATTache", "Etablissement", Dans({"Enseignant", "Etudiant"}, {"Etabli_Attache"}, Garder, {{"Charges", {"Etabli_Attach"}}})},
        {"Formation", "Nom", {{"Classe", {"Formation"}}}},
        {"TConges", "Nom", Dans({"Conges", "XConges"}, {"Nom"}, Garder)},
        {.table = "Tranche", .colonne = "Ident",
            .liens = Dans(semestrielles, {"Tranche"}, Garder, {
                {"Tranche", {"Semestre"}},
                {.table = "Matière", .colonnes = {"Période"}, .ferme = true},
                {"Notes", {"Ident"}},
            }),
            .code = true, .aussi = {"Tranche", "Tranche_Ar"}},
        // The number first: the copies of the names are found by the new one.
        {"Etudiant", "CIN_Passeport", {{"Etud_Abs", {"Ident"}}}},
        {"Etudiant", "Nom", {
            {.table = "Etud_Abs", .colonnes = {"Nom"}, .par = "Ident", .egale = "CIN_Passeport"},
            {"Quest1", {"Etudiant"}},
            {.table = "Quest1", .colonnes = {"Etudiant"}, .par = "Ident", .egale = "Ident"},
        }, Par_Classe},
        {.table = "Etudiant", .colonne = "Prénom", .liens = {
            {.table = "Etud_Abs", .colonnes = {"Prénom"}, .par = "Ident", .egale = "CIN_Passeport"},
        }, .facultative = true},
    };
    // clang-format on
}
}

QStringList Cle::Noms(const Base& base) const
{
    QStringList noms(colonne);
    for (const Colonne& presente : base.Colonnes(table))
        if (aussi.contains(presente.nom, Qt::CaseInsensitive))
            noms << presente.nom;
    return noms;
}

const std::vector<Cle>& Liens::Toutes()
{
    static const std::vector<Cle> cles = Declarer();
    return cles;
}

std::pair<const Cle*, const Lien*> Liens::Nommee_Dans(const QString& table, const QString& colonne)
{
    for (const Cle& cle : Toutes())
        for (const Lien& lien : cle.liens)
            if (lien.Seul() && Base::Egaux(lien.table, table) && lien.colonnes.contains(colonne, Qt::CaseInsensitive))
                return {&cle, &lien};
    return {};
}

std::vector<const Cle*> Liens::De(const QString& table)
{
    std::vector<const Cle*> cles;
    for (const Cle& cle : Toutes())
        if (Base::Egaux(cle.table, table))
            cles.push_back(&cle);
    return cles;
}
