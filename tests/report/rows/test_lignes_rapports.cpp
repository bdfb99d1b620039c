#include "common/output/ListeRapport.h"
#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/Tranches.h"
#include "report/chooser/Panneau.h"
#include "report/chooser/Repartiteur.h"
#include "tests/Essai.h"
#include "tests/report/PetiteEcole.h"
#include "tests/school/Serveur.h"
#include "timetable/loads/ListeCharges.h"

#include <set>

using namespace Rapports;
using enum Code;

namespace
{
// A request and the rows that it must give, worked out by hand: some columns, with "|" between them and "-" for a null.
struct Cas
{
    const char* nom;
    Demande demande;
    QString colonnes;
    QStringList lignes;
    Langue langue = Langue::Francais;
};
using Table = std::vector<Cas>;

const Periode octobre{{2026, 10, 1}, {2026, 10, 31}}, annee{{2026, 9, 1}, {2027, 7, 15}}, le_19{{2026, 10, 19}, {2026, 10, 19}};
const Generales S1{.Tranche_Choisie = 1}, S2{.Tranche_Choisie = 2},
    S1_Par_Classe{.Tranche_Choisie = 1, .Grouper = false, .Par_Categorie = false};
const Generales INF{.departement = "INF"}, CIV{.departement = "CIV"}, Sans_Grouper{.Grouper = false};

Table Des_Enseignants()
{
    using enum ChoixEnseignants::Lesquels;
    return {
        {"all, by name, without passwords", {.code = Tous_Enseignants}, "Nom|Nature|motpasse",
            {"Ben|PERmanent|-", "Ben Amor|VACataire|-", "D'Arc|CONtractuel|-", "Élise|PERmanent|-", "Fares|VACataire|-",
                "Zied|PERmanent|-"}},
        {"permanent", {.code = Permanents}, "Nom", {"Ben", "Élise", "Zied"}},
        {"part-time", {.code = Vacataires}, "Nom", {"Ben Amor", "Fares"}},
        {"by contract", {.code = Contractuels}, "Nom", {"D'Arc"}},
        {"grade and department", {.code = Tous_Enseignants, .generales = INF, .grade = "A"}, "Nom", {"Ben", "Zied"}},
        {"men", {.code = Permanents, .enseignants = {.masculin = true}}, "Nom", {"Ben"}},
        {"women: no title is neither", {.code = Permanents, .enseignants = {.masculin = false}}, "Nom", {"Élise"}},
        {"active in the year, each once", {.code = Tous_Enseignants, .generales = S1_Par_Classe, .enseignants = {.lesquels = Actifs}},
            "Nom", {"Ben", "Ben Amor", "D'Arc", "Élise", "Fares"}},
        {"part-time, active in the semester", {.code = Vacataires, .generales = S2, .enseignants = {.lesquels = Actifs}}, "Nom", {"Fares"}},
        {"first teachers of a category", {.code = Tous_Enseignants, .enseignants = {.lesquels = De_Categorie, .nom = "GC"}}, "Nom",
            {"D'Arc", "Fares"}},
        {"of a class with an apostrophe", {.code = Tous_Enseignants, .enseignants = {.lesquels = De_Classe, .nom = "L'Atelier"}}, "Nom",
            {"D'Arc"}},
        {"of a category, with classes", {.code = Permanents, .generales = S1, .enseignants = {.lesquels = De_Categorie, .nom = "GI"}},
            "Nom|Classe|Type|Matière|Salle|Seance",
            {"Ben|GI|1|Analyse|A1|Lundi1", "Ben|GI1|2|Analyse|S1|Mardi1", "Ben|GI1|2|Analyse|S1|Jeudi1", "Élise|GI1|3|Algo|Labo|Lundi2",
                "Élise|GI2|2|Algo|S1|Lundi3"}},
        {"of all classes", {.code = Contractuels, .enseignants = {.lesquels = De_Classe}}, "Nom|Classe|Type|Matière",
            {"D'Arc|GC1|1|Béton", "D'Arc|GC1|2|Anglais", "D'Arc|GI2|2|Anglais", "D'Arc|L'Atelier|1|Béton"}},
        {"of a subject, in the classes that they have", {.code = Tous_Enseignants, .enseignants = {.lesquels = De_Matiere, .nom = "Béton"}},
            "Nom|Classe|Type", {"Ben Amor|GC1|1", "D'Arc|GC1|1", "D'Arc|L'Atelier|1", "Fares|GC1|1"}},
        {"of a subject: a common lecture goes by category",
            {.code = Permanents, .generales = S1, .enseignants = {.lesquels = De_Matiere, .nom = "Analyse"}}, "Classe|Type",
            {"GI|1", "GI1|2"}},
        {"of a subject, sessions grouped",
            {.code = Permanents, .generales = S1_Par_Classe, .enseignants = {.lesquels = De_Matiere, .nom = "Analyse"}}, "Classe|Type",
            {"GI1|1", "GI1|2", "GI2|1"}},
        {"of a subject, every session",
            {.code = Permanents,
                .generales = S1_Par_Classe,
                .enseignants = {.lesquels = De_Matiere, .nom = "Analyse", .Seances_Groupees = false}},
            "Classe|Type", {"GI1|1", "GI1|2", "GI1|2", "GI2|1"}},
        {"classes, by name", {.code = Classes}, "Nom|Année|Categorie", {"GC1|2|GC", "GI1|1|GI", "GI2|1|GI", "L'Atelier|3|-"}},
        {"classes of a department", {.code = Classes, .generales = CIV}, "Nom", {"GC1", "L'Atelier"}},
        {"rooms know no department", {.code = Salles, .generales = CIV}, "Nom|Zone", {"A1|1", "Labo|2", "S1|1", "S2|2"}},
    };
}

Table Des_Matieres()
{
    using enum ChoixMatieres::Lesquelles;
    using enum ChoixMatieres::Source;
    const auto de = [](const Generales& generales, const ChoixMatieres& choix) {
        return Demande{.code = Matieres, .generales = generales, .matieres = choix};
    };
    const QString mamat = "Nom|Classe|Type|Nature|Enseignant|Salle", mamat2 = "Nom|Classe|Type|Enseignant";
    return {
        {"of a department", de(CIV, {}), "Nom|Coefficient", {"Anglais|1", "Béton|3", "Sport|1"}},
        {"taught, by category, with those of second groups in their place",
            de({.Tranche_Choisie = 1, .departement = "INF"}, {.lesquelles = Enseignees}), mamat,
            {"Algo|GI|2|10/20|Élise|S1", "Algo|GI|3|01/02|Élise|Labo", "Analyse|GI|1|00|Ben|A1", "Analyse|GI|2|00|Ben|S1",
                "Réseaux|GI|3|01/02|Ben Amor|S2"}},
        {"lectures of the year, once a semester",
            de({.departement = "INF", .Grouper = false, .Par_Categorie = false}, {.lesquelles = Enseignees, .type = 1}), "Nom|Classe",
            {"Analyse|GI1", "Analyse|GI1", "Analyse|GI2", "Analyse|GI2"}},
        {"names only", de(S2, {.lesquelles = Enseignees, .Noms_Seuls = true}), "Nom", {"Analyse", "Béton"}},
        {"… of all, each once", de(INF, {.Noms_Seuls = true}), "Nom", {"Algo", "Analyse", "Droit", "Réseaux"}},
        {"… of a class, once a type", de({}, {.lesquelles = De_Classe, .nom = "GC1", .Noms_Seuls = true}), "Nom|Classe|Type",
            {"Anglais|GC1|2", "Béton|GC1|1", "Sport|GC1|2"}},
        {"not taught", de({}, {.lesquelles = Non_Enseignees}), "Nom", {"Droit"}},
        {"not taught in a semester", de({.Tranche_Choisie = 2, .departement = "CIV"}, {.lesquelles = Non_Enseignees, .Noms_Seuls = true}),
            "Nom|Département", {"Anglais|CIV", "Sport|CIV"}},
        {"with a teacher", de(CIV, {.lesquelles = Affectees, .type = 2}), "Nom|Classe|Enseignant",
            {"Anglais|GC|D'Arc", "Anglais|GI|D'Arc"}},
        {"without a teacher", de({}, {.lesquelles = Non_Affectees}), mamat, {"Sport|GC|2|00||"}},
        {"of a category", de(S2, {.lesquelles = De_Categorie, .nom = "GI"}), mamat, {"Analyse|GI|1|00|Ben|A1"}},
        {"of a class, which keeps its name", de(S1, {.lesquelles = De_Classe, .nom = "GI2"}), "Nom|Classe",
            {"Algo|GI2", "Analyse|GI2", "Anglais|GI2"}},
        {"of the classes of a department", de({.Tranche_Choisie = 2, .departement = "CIV"}, {.lesquelles = De_Classe}), "Nom|Classe",
            {"Béton|GC1"}},
        {"of a teacher, also as a second one", de({}, {.lesquelles = D_Enseignant, .nom = "Ben Amor"}), mamat,
            {"Béton|GC1|1|-|-|-", "Réseaux|GI1|3|-|-|-"}},
        {"lectures distributed, from the timetable", de(S1, {.lesquelles = Distribuees, .nom = "GI"}), mamat2,
            {"Analyse|-|-|-", "|GI|1|Ben"}},
        {"… from the study plan", de(S1, {.lesquelles = Distribuees, .nom = "GI", .source = Plan_Etudes}), mamat2,
            {"Analyse|-|-|-", "|GI|1|Ben", "Droit|-|-|-"}},
        {"… to a department", de(S1, {.lesquelles = Distribuees, .nom = "GI", .selon_departement = "INF", .source = Plan_Etudes}), mamat2,
            {"Analyse|-|-|-", "|GI|1|Ben", "Droit|-|-|-"}},
        {"… from the subjects", de(S1, {.lesquelles = Distribuees, .nom = "GI", .source = Table_Matieres}), mamat2,
            {"Analyse|-|-|-", "|GI|1|Ben", "|GI__|1|-", "Droit|-|-|-", "|GI__|1|-"}},
        {"tutorials: the class that lacks them",
            de(S1, {.lesquelles = Distribuees, .nom = "GI", .type_distribue = 2, .source = Table_Matieres}), mamat2,
            {"Analyse|-|-|-", "|GI1|2|Ben", "|GI2|2|-"}},
        {"lectures of a department", de(S1, {.lesquelles = Distribuees, .selon_departement = "INF", .source = Table_Matieres}), mamat2,
            {"Analyse|-|-|-", "|GI|1|Ben", "|GI|1|-", "|GC|1|-", "Droit|-|-|-", "|GI|1|-"}},
        {"the subjects of other departments stay empty", de(S2, {.lesquelles = Distribuees, .selon_departement = "CIV"}), mamat2,
            {"Analyse|-|-|-", "Béton|-|-|-", "|GC|1|Fares"}},
        {"the week of one", de(S1, {.lesquelles = Une_Matiere, .nom = "Analyse"}), "Jour|Seance1|Seance2",
            {"Lundi|-|-", "2|GI1|-", "2|GI2|-", "Mardi|-|-", "1|GI1|-", "Mercredi|-|-", "Jeudi|-|-", "1|GI1|-", "Vendredi|-|-",
                "Samedi|-|-"}},
        {"… in the tenth row", de({}, {.lesquelles = Une_Matiere, .nom = "Sport"}), "Jour|Seance1|Seance10",
            {"Lundi|-|-", "1|-|GC1", "Mardi|-|-", "Mercredi|-|-", "Jeudi|-|-", "Vendredi|-|-", "Samedi|-|-"}},
    };
}

Table Des_Charges()
{
    const QString lignes = "Periode|Seance|Classe|Nature|Matiere";
    const QString taux = "Enseignant|Classe|Matière|S1P|S1R|S2P|S2R|TotalP|TotalR|Taux_Realisation|Habs|Hrat|Total_Taux";
    return {
        {"all", {.code = Code::Charges}, "Nom|ChargeC1|ChargeTD1|ChargeTP1|ChargeC2",
            {"Ben|1.5|3|0|1.5", "Ben Amor|1.5|0|1.5|0", "D'Arc|3|2.25|0|0", "Élise|0|0.75|1.5|0", "Fares|0|0|0|1.5", "Zied|0|0|0|0"}},
        {"who is owed something", {.code = Code::Charges, .generales = INF, .Supplementaires = true}, "Nom", {"Ben Amor"}},
        {"part-time, each once", {.code = Charges_Vacataires}, "Nom", {"Ben Amor", "Fares"}},
        {"part-time, of a semester", {.code = Charges_Vacataires, .generales = S1}, "Nom", {"Ben Amor"}},
        {"permanent, of a grade", {.code = Charges_Permanents, .grade = "PES"}, "Nom", {"Élise"}},
        {"by contract", {.code = Charges_Contractuels}, "Nom|Statut", {"D'Arc|CONtractuel"}},
        {"one whose name begins another", {.code = Charge_Enseignant, .nom = "Ben"}, lignes,
            {"Période: 1|Lundi S1|GI|1,5 C|Analyse", "Période: 1|Mardi S1|GI1|1,5 TD|Analyse", "Période: 1|Jeudi S1|GI1|1,5 TD|Analyse",
                "Période: 2|Lundi S1|GI|1,5 C|Analyse"}},
        {"one part-time", {.code = Charge_Vacataire, .nom = "Fares"}, lignes, {"Période: 2|Mercredi S1|GC1|1,5 C|Béton"}},
        {"one permanent", {.code = Charge_Permanent, .nom = "Élise"}, lignes,
            {"Période: 1|Lundi S2|GI1|1,5 TP|Algo", "Période: 1|Lundi S3|GI2|0,75 TD|Algo"}},
        {"one by contract", {.code = Charge_Contractuel, .nom = "D'Arc"}, "Classe|Nature",
            {"GC1|1,5 C", "GI2|0,75 TD", "L'Atelier|1,5 C", "GC1|1,5 TD"}},
        {"rates of all", {.code = Bilan_Enseignant, .periode = annee}, taux,
            {"Ben|GC1/ L'Atelier|Analyse|0|0|0|0|0|0|100|0|1.5|100",   // a make-up with classes that are not his
                "Ben|GI1|Analyse|60|57|0|0|60|57|95|3|1.5|98", "Ben|GI1/ 2|Analyse|30|28.5|33|31.5|63|60|95|3|1.5|98",
                "Ben Amor|GC1|Béton|30|30|0|0|30|30|100|0|0|100", "Ben Amor|GI1|Réseaux|30|28.5|0|0|30|28.5|95|1.5|0|95",
                "D'Arc|GC1|Anglais|30|30|0|0|30|30|100|0|0|100", "D'Arc|GC1|Béton|30|30|0|0|30|30|100|0|0|100",
                "D'Arc|GI2|Anglais|15|15|0|0|15|15|100|0|0|100", "D'Arc|L'Atelier|Béton|30|30|0|0|30|30|100|0|0|100",
                "Élise|GI1|Algo|30|30|0|0|30|30|100|0|0|100", "Élise|GI2|Algo|15|13.5|0|0|15|13.5|90|1.5|0|90",
                "Fares|GC1|Béton|0|0|33|33|33|33|100|0|0|100"}},
        {"rates of the one semester that lies in the period, not grouped",
            {.code = Bilan_Enseignant, .generales = Sans_Grouper, .nom = "Ben", .periode = {{2026, 9, 15}, annee.fin}},
            "Classe|S2P|S2R|TotalP|Taux_Realisation|Habs|Hrat|Total_Taux",
            {"GC1/ L'Atelier|0|0|0|100|0|1.5|100", "GI1|0|0|0|100|3|1.5|100", "GI1/ GI2|33|31.5|33|95|3|1.5|100"}},
        {"rates in Arabic", {.code = Bilan_Enseignant, .nom = "Ben", .periode = annee}, taux,
            {"بن|GC1/ L'Atelier|تحليل|0|0|0|0|0|0|100|0|1.5|100", "بن|GI1|تحليل|60|57|0|0|60|57|95|3|1.5|98",
                "بن|GI1/ 2|تحليل|30|28.5|33|31.5|63|60|95|3|1.5|98"},
            Langue::Arabe},
        {"rates in English", {.code = Bilan_Enseignant, .nom = "Élise", .periode = annee}, "Classe|S1P|S1R", {"GI1|30|30", "GI2|15|13.5"},
            Langue::Anglais},
    };
}

Table Des_Absences()
{
    const QString lignes = "Periode|Seance|Classe|Nature|Matiere|Salle",
                  paires = "Date1|Heure1|Matiere1|Salle1|Ens_Cla|Date2|Heure2|Salle2|Classe2";
    return {
        {"of a class", {.code = Absences_Classe, .nom = "GI2", .periode = octobre}, lignes,
            {"GI2|-|-|-|-|-", "Absence |05/10/2026|08:00 - 09:30|Analyse|A1|Mr Ben", "Absence |12/10/2026|11:30 - 13:00|Algo|S1|Mme Élise",
                "Remplacement |10/10/2026|08:00 - 09:30|Analyse|A1|Mr Ben",
                "Devoir Surveillé |19/10/2026|13:30 - 14:30|Analyse|S1|Mr Ben"}},
        {"both days of the period count",
            {.code = Absences_Classe, .nom = "GI1", .periode = {{2026, 10, 6}, {2026, 10, 12}}, .Rattrapages = false, .Condense = false},
            "Seance|Nature|Nom|Durée", {"06/10/2026|Analyse|GI1|-", "12/10/2026|Réseaux|GI1|-"}},
        {"make-ups of all classes, without tests",
            {.code = Absences_Classe, .periode = octobre, .Absences = false, .DS = false, .Condense = false},
            "Seance|Nom|Durée|Spécialité|Niveau|NGroupe",
            {"17/10/2026|GC1|90|Civil|2|3", "10/10/2026|GI1|90|Info|1|2", "19/10/2026|GI1|90|Info|1|2", "10/10/2026|GI2|90|Info|1|1",
                "17/10/2026|L'Atelier|90|-|3|1"}},
        {"tests alone", {.code = Absences_Classe, .periode = annee, .Absences = false, .Rattrapages = false}, "Periode",
            {"GI2", "Devoir Surveillé "}},
        {"in Arabic, subjects as they are stored",
            {.code = Absences_Classe, .nom = "GI2", .periode = octobre, .Rattrapages = false, .DS = false, .Condense = false},
            "Periode|Nature|Salle", {"غياب |Analyse|السيد بن", "غياب |Algo|السيدة Élise"}, Langue::Arabe},
        {"of a teacher, counted", {.code = Absences_Enseignant, .nom = "Ben", .periode = octobre}, lignes + "|Durée",
            {"Ben : 3 Abs - 4 Remp|-|-|-|-|-|-", "Absence |05/10/2026|08:00 - 09:30|Analyse|A1|GI1/ 2|90",
                "Absence |06/10/2026|08:00 - 09:30|Analyse|S1|GI1|90", "Absence |13/10/2026|08:00 - 09:30|Analyse|S1|GI1|90",
                "Remplacement |10/10/2026|08:00 - 09:30|Analyse|A1|GI1/ 2|90",
                "Remplacement |17/10/2026|08:00 - 09:30|Analyse|A1|GC1/ L'Atelier|90",
                "Devoir Surveillé |19/10/2026|13:30 - 14:30|Analyse|S1|GI2|60",
                "Remplacement |19/10/2026|15:15 - 16:45|Analyse|S1|GI1|90"}},
        {"without DS his tests are make-ups", {.code = Absences_Enseignant, .nom = "Ben", .periode = le_19, .DS = false, .Condense = false},
            "Periode|Salle|Nom", {"Remplacement |GI2|Ben", "Remplacement |GI1|Ben"}},
        {"not grouped: a row a class",
            {.code = Absences_Enseignant, .generales = Sans_Grouper, .nom = "Ben", .periode = {{2027, 2, 1}, annee.fin}},
            "Periode|Seance|Classe|Salle",
            {"Ben : 2 Abs|-|-|-", "Absence |08/02/2027|08:00 - 09:30|GI1", "Absence |08/02/2027|08:00 - 09:30|GI2"}},
        {"of all teachers", {.code = Absences_Enseignant, .periode = {{2026, 10, 12}, {2026, 10, 12}}}, "Periode|Nature",
            {"Ben Amor : 1 Abs|-", "Absence |Réseaux", "Élise : 1 Abs|-", "Absence |Algo"}},
        {"pairs of a class", {.code = Paires_Classe, .nom = "GI2", .periode = octobre}, paires,
            {"05/10/2026|08:00 - 09:30|Analyse|A1|Mr Ben|10/10/2026|08:00 - 09:30|A1|GI2",
                "12/10/2026|11:30 - 13:00|Algo|S1|Mme Élise|-|-|-|GI2"}},
        {"no class makes up for another", {.code = Paires_Classe, .periode = {{2026, 10, 13}, {2026, 10, 17}}, .Condense = false},
            "Date1|Matiere1|Date2|Classe2",
            {"GC1|-|-|-", "-|Analyse|17/10/2026|GC1", "GI1|-|-|-", "13/10/2026|Analyse|-|GI1", "L'Atelier|-|-|-",
                "-|Analyse|17/10/2026|L'Atelier"}},
        {"condensed, the category follows the subject", {.code = Paires_Classe, .periode = {{2026, 10, 6}, {2026, 10, 6}}},
            "Date1|Matiere1", {"GI1|-", "06/10/2026|Analyse / GI"}},
        {"pairs of a teacher", {.code = Paires_Enseignant, .nom = "Ben", .periode = octobre}, paires,
            {"05/10/2026|08:00 - 09:30|Analyse|A1|GI1/ 2|10/10/2026|08:00 - 09:30|A1|Ben",
                "06/10/2026|08:00 - 09:30|Analyse|S1|GI1|19/10/2026|15:15 - 16:45|S1|Ben",
                "13/10/2026|08:00 - 09:30|Analyse|S1|GI1|-|-|-|Ben", "-||Analyse||GC1/ L'Atelier|17/10/2026|08:00 - 09:30|A1|Ben"}},
    };
}

Table Des_Plans()
{
    using enum ChoixSemaine::Lesquelles;
    const auto du_19 = [](const Generales& generales, const ChoixJour& choix) {
        return Demande{.code = Plan_Jour, .generales = generales, .periode = le_19, .jour = choix};
    };
    const auto total = [](const Generales& generales, const ChoixSemaine& choix) {
        return Demande{.code = Code::Plan_Total, .generales = generales, .semaine = choix};
    };
    return {
        {"a day of a week B, then its make-ups", du_19(S1, {}), "Horaire|Enseignant|Matiere|Salle|Classe|Nature|Jour|Ordre",
            {"08:00 - 09:30|Ben|Analyse|A1|GI|Cours|Lundi|11", "08:00 - 09:30|D'Arc/Ben Amor|Béton|S2|GC|Cours|Lundi|11",
                "09:45 - 11:15|Élise|Algo|Labo|GI1|Travaux Pratiques|Lundi|12",
                "09:45 - 11:15|Ben Amor|Réseaux|S2|GI1|Travaux Pratiques|Lundi|12",
                "11:30 - 13:00|Élise|Algo|S1|GI2|Travaux Dirigés|Lundi|13", "13:30 - 15:00|D'Arc|Béton|A1|L'Atelier|Cours|Lundi|14",
                "19:00 - 20:00||Sport||GC1|Travaux Dirigés|Lundi|10", "13:30 - 14:30|Ben|Analyse|S1|GI2|Travaux Dirigés|Lundi|14",
                "15:15 - 16:45|Ben|Analyse|S1|GI1|Travaux Dirigés|Lundi|15"}},
        {"a zone, by hours and room", du_19(S1_Par_Classe, {.zone = 1, .Par_Salle = true}), "Horaire|Salle|Classe",
            {"08:00 - 09:30|A1|GI2", "08:00 - 09:30|A1|GI1", "11:30 - 13:00|S1|GI2", "13:30 - 14:30|S1|GI2", "13:30 - 15:00|A1|L'Atelier",
                "15:15 - 16:45|S1|GI1"}},
        {"a zone in Arabic", du_19(S1, {.zone = 2}), "Salle|Nature|Jour",
            {"قاعة 2|درس|الإثنين", "Labo|أشغال تطبيقية|الإثنين", "قاعة 2|أشغال تطبيقية|الإثنين"}, Langue::Arabe},
        {"a department, with teachers, without classes", du_19(CIV, {.Masquer_Sans_Enseignant = true, .Masquer_Classes = true}),
            "Matiere|Salle|Classe", {"Béton|S2|", "Béton|A1|"}},
        {"the week by class", total({.Tranche_Choisie = 1, .departement = "CIV", .Grouper = false}, {}), "Classe|Jour|Matiere",
            {"GC1|Lundi|Béton", "GC1|Lundi|Sport", "GC1|Mardi|Anglais", "L'Atelier|Lundi|Béton"}},
        {"the week by teacher", total({.Tranche_Choisie = 1, .departement = "INF"}, {.lesquelles = Par_Enseignant}),
            "Enseignant|Ordre|Classe",
            {"Ben|11|GI", "Ben|21|GI1", "Ben|41|GI1", "Ben Amor|12|GI1", "D'Arc|13|GI2", "Élise|12|GI1", "Élise|13|GI2"}},
        {"a category, a type and a subject",
            total(S1, {.lesquelles = De_Categorie, .nom = "GI", .type = 2, .matiere = "Analyse", .Afficher_Enseignant = false}),
            "Jour|Enseignant|Classe", {"Mardi||GI1", "Jeudi||GI1"}},
        {"one class, by days, without those that share its lectures", total(S1, {.lesquelles = De_Classe, .nom = "GI1"}),
            "Ordre|Matiere|Classe", {"11|Analyse|GI1", "12|Algo|GI1", "12|Réseaux|GI1", "21|Analyse|GI1", "41|Analyse|GI1"}},
    };
}

// With four weeks, GI1 has 12 sessions of Analyse, and one group 4 of Algo, the other 4 of Réseaux; a session is an hour and a half.
Table Des_Etudiants()
{
    const auto bilan = [](SortePeriode sorte, const ChoixBilan& choix) {
        return Demande{.code = Code::Bilan_Etudiants, .generales = S1, .nom = "GI1", .periode = le_19, .sorte = sorte, .bilan = choix};
    };
    return {
        {"of a class", {.code = Etudiants, .nom = "GI1"}, "Nom|Prénom|CIN_Passeport|MotPasse",
            {"Ali|Rim|002|-", "Ali|Sami|001|-", "Zouari|-|003|-"}},
        {"absences of all", {.code = Code::Absences_Etudiants, .periode = octobre}, "Classe|Jour|HeureD|Prénom",
            {"GI1|19/10/2026|08:00|Sami", "GI1|19/10/2026|09:45|Rim", "GI1|20/10/2026|08:00|Rim", "GI2|19/10/2026|08:00|Sami"}},
        {"absences in a department", {.code = Code::Absences_Etudiants, .generales = CIV, .periode = octobre}, "Classe", {}},
        {"absences of a class on a day", {.code = Code::Absences_Etudiants, .nom = "GI1", .periode = le_19}, "Prénom", {"Sami", "Rim"}},
        {"of one, who has a namesake",
            {.code = Code::Absences_Etudiant, .nom = "GI1", .periode = annee, .etudiant = {.Nom = "Ali", .Prenom = "Sami"}},
            "Classe|Jour|Matière", {"GI1|19/10/2026|Analyse"}},
        {"of one without a first name", {.code = Code::Absences_Etudiant, .nom = "GI1", .periode = annee, .etudiant = {.Nom = "Zouari"}},
            "Jour", {"15/02/2027"}},
        {"summary of the semester", bilan(SortePeriode::Semestre, {.Nbr_Semaines2 = 4}), "Nom|M0|M1|M2|Total|Autorisations",
            {"Ali Rim|1|1|0|2|Professionnel  Refus M0 : 1/4 Non Autorisé : 3/24 Heures", "Ali Sami|0|1|0|1|-", "Zouari |0|0|0|0|-"}},
        {"of one day, subjects named", bilan(SortePeriode::Ce_Jour, {.Nbr_Semaines2 = 4, .Noms_Matieres = true}), "Total|Autorisations",
            {"1|Professionnel   Refus Algo : 1/4", "1|-", "0|-"}},
        {"a rate that meets its limit passes", bilan(SortePeriode::Semestre, {.Nbr_Semaines2 = 5}), "Autorisations",
            {"Professionnel  ", "-", "-"}},
        {"barred by a number of sessions", bilan(SortePeriode::Semestre, {.Taux_PM2 = 1}), "Autorisations",
            {"Professionnel   Refus M0 Refus M1", " Refus M1", "-"}},
    };
}

const std::pair<const char*, Table (*)()> familles[] = {{"teachers", Des_Enseignants}, {"subjects", Des_Matieres}, {"loads", Des_Charges},
    {"absences", Des_Absences}, {"plans", Des_Plans}, {"students", Des_Etudiants}};

QStringList En_Textes(const Rangees& rangees, const QString& colonnes)
{
    QStringList lignes;
    for (size_t i = 0; i < rangees.lignes.size(); ++i) {
        QStringList cases;
        for (const QString& colonne : colonnes.split('|')) {
            const QVariant& valeur = rangees.Valeur(i, colonne);
            cases << (!valeur.isValid()                   ? "-"
                    : valeur.typeId() == QMetaType::QDate ? valeur.toDate().toString("dd/MM/yyyy")
                                                          : valeur.toString());
        }
        lignes << cases.join('|');
    }
    return lignes;
}

// As the main program does when it lists the loads of the year: it stores them, and exports its list.
void Calculer_Charges(
    Contexte& contexte, ListeCharges::Stockage stockage, QStringList noms = {"Ben", "Ben Amor", "D'Arc", "Élise", "Fares", "Zied"})
{
    class Charges charges(contexte);
    Contenu::Ecrire(ListeCharges::Lister_Charges(contexte, charges, noms, Charge::Annee, stockage).lignes);
}

QStringList Taux(const PetiteEcole& ecole, const QString& enseignant, const QString& colonnes, const Periode& periode = annee)
{
    return En_Textes(
        Construire_Rapport(ecole.contexte, {.code = Bilan_Enseignant, .nom = enseignant, .periode = periode})->rangees, colonnes);
}

// An absence or a make-up session of GI1, on a Friday of November.
void Noter(PetiteEcole& ecole, const char* table, const char* marque, int valeur, const Seine& seance)
{
    ecole.contexte.base.Ecrire(ColonnesSeance::Insertion(table, {"DateX", marque}),
        ColonnesSeance::Valeurs(seance, "GI1", Position::De_Code("Vendredi1"), 1) << QDate(2026, 11, 6) << valeur);
}
}

class TestLignesRapports : public QObject
{
    Q_OBJECT

private slots:
    void Each_Report_Has_Its_Rows_data() { Serveur::Les_Deux_Bases(); }
    void Each_Report_Has_Its_Rows()
    {
        PetiteEcole ecole;
        Contexte& contexte = ecole.contexte;
        Calculer_Charges(contexte, ListeCharges::Remplacer, {"Fares", "Zied"});
        Calculer_Charges(contexte, ListeCharges::Annee);   // stored behind them, listed by name
        Contexte autre_poste;
        ecole.banc.Ouvrir(autre_poste);
        if (Serveur::Selon_Le_Cas(contexte.base))
            contexte.base.Ecrire("SET SESSION TRANSACTION READ ONLY");
        const QByteArray avant = Fichiers::Lire(ecole.banc.Chemin("Brox.mdb"));

        std::set<Code> essayes;
        QStringList fautes;
        const auto essayer = [&](const char* famille, const Cas& cas) {
            if (std::exchange(autre_poste.textes.langue, cas.langue) != cas.langue)
                Calculer_Charges(autre_poste, ListeCharges::Aucun);
            contexte.textes.langue = cas.langue;
            const QStringList lignes = En_Textes(Construire_Rapport(contexte, cas.demande)->rangees, cas.colonnes);
            if (lignes != cas.lignes)
                fautes << QStringLiteral("%1, %2, %3:\n  ").arg(famille, cas.nom, cas.colonnes) + lignes.join("\n  ") + "\nexpected:\n  "
                        + cas.lignes.join("\n  ");
            essayes.insert(cas.demande.code);
        };
        // Another station is writing all the while: a report that asked for the file's lock would fail.
        autre_poste.base.Transaction([&] {
            for (const auto& [famille, table] : familles)
                for (const Cas& cas : table())
                    essayer(famille, cas);
        });
        for (const QString& faute : fautes)
            qWarning().noquote() << faute;
        QVERIFY(fautes.isEmpty());
        for (const Code code : Catalogue(contexte))   // the workbooks have their own test
            QVERIFY2(Fiche_De(code).Est_Classeur() || essayes.contains(code), qPrintable("No case has the report " + Fiche_De(code).Nom()));
        QVERIFY(Fichiers::Lire(ecole.banc.Chemin("Brox.mdb")) == avant);
    }

    void Each_Week_Has_Its_Type()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Emplois SET TypeS1B=3 WHERE Classe='GI2' AND Seance='Lundi3'");   // tutorial in English, then practicals
        const Demande plan{.code = Code::Plan_Total, .generales = S1, .semaine = {.lesquelles = ChoixSemaine::De_Categorie, .nom = "GI"}};
        Demande pratiques = plan;
        pratiques.semaine.type = 3;
        const Table cas{
            {"the week", plan, "Classe|Matiere|Nature",
                {"GI|Analyse|Cours", "GI1|Algo|Travaux Pratiques", "GI1|Réseaux|Travaux Pratiques", "GI1|Analyse|Travaux Dirigés",
                    "GI1|Analyse|Travaux Dirigés", "GI2|Anglais|Travaux Dirigés", "GI2|Algo|Travaux Pratiques"}},
            {"its practicals", pratiques, "Classe|Matiere", {"GI1|Algo", "GI1|Réseaux", "GI2|Algo"}},
            {"subjects", {.code = Matieres, .generales = S1, .matieres = {.lesquelles = ChoixMatieres::De_Classe, .nom = "GI2", .type = 3}},
                "Nom|Type", {"Algo|3"}},
            {"teachers", {.code = Permanents, .generales = S1, .enseignants = {.lesquels = ChoixEnseignants::De_Classe, .nom = "GI2"}},
                "Nom|Type", {"Ben|1", "Élise|3"}},
            {"teachers of a subject",
                {.code = Permanents, .generales = S1, .enseignants = {.lesquels = ChoixEnseignants::De_Matiere, .nom = "Algo"}},
                "Classe|Type", {"GI1|3", "GI2|3"}},
        };
        for (const Cas& un : cas)
            QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, un.demande)->rangees, un.colonnes), un.lignes);
    }

    void One_Load_Tells_Its_Sums_Or_What_Is_Missing()
    {
        PetiteEcole ecole;
        Contexte& contexte = ecole.contexte;
        const auto de_ben = [&] { return *Construire_Rapport(contexte, {.code = Charge_Enseignant, .nom = "Ben"}); };
        const auto manque = [&](const QString& raison) {
            const Rapports::Rapport rapport = de_ben();
            return rapport.rangees.lignes.empty()
                && rapport.Note_Rapport.contains("Dressez la liste des charges des enseignants, puis exportez-la sous")
                && rapport.Note_Rapport.contains(raison);
        };
        QVERIFY(manque(ecole.banc.Chemin(Contenu::Nom)));
        Calculer_Charges(contexte, ListeCharges::Aucun, {"Ben Amor"});   // whose block must not pass for Ben's
        QVERIFY(manque("n'a pas cet enseignant"));

        Calculer_Charges(contexte, ListeCharges::Aucun, {"Ben Amor", "Ben"});
        const Rapports::Rapport rapport = de_ben();
        QCOMPARE(rapport.Sous_Titre, QString("Mr Ben - Assistant permanent"));
        QVERIFY2(
            rapport.Note_Rapport.startsWith("\nCharge par type (somme des semestres) : 6") && !rapport.Note_Rapport.contains("Montant"),
            qPrintable(rapport.Note_Rapport));
        QVERIFY(rapport.Note_Rapport.endsWith("Charges calculées le : " + QDate::currentDate().toString("dd/MM/yyyy") + " (Brox)"));

        const QString nom = std::exchange(contexte.Nom_Base, "Autre");
        QVERIFY(manque("un autre emploi : Brox"));
        contexte.Nom_Base = nom;
        Contenu::Ecrire({"\t\t\tExamens", "Mr Ben  - Assistant permanent"});
        QCOMPARE(de_ben().Sous_Titre, rapport.Sous_Titre);   // the export of another list leaves the loads
        QVERIFY(QFile::remove(ecole.banc.Chemin(Contenu::Charges)));
        QVERIFY(manque("n'est pas une liste de charges"));
    }

    void A_Page_With_A_Part_Of_The_School_Says_So()
    {
        PetiteEcole ecole;
        const auto dit = [&](Demande demande) {
            demande.generales = {.Tranche_Choisie = 1, .departement = "INF"};
            demande.periode = octobre;
            return Construire_Rapport(ecole.contexte, demande)->Titre.endsWith("du Département INF", Qt::CaseInsensitive);
        };
        for (const Code code : {Plan_Jour, Code::Plan_Total, Absences_Classe, Paires_Classe, Absences_Enseignant, Bilan_Enseignant})
            QVERIFY2(dit({.code = code}), qPrintable(Fiche_De(code).Nom()));
        QVERIFY(dit({.code = Matieres, .matieres = {.lesquelles = ChoixMatieres::De_Classe}}));
        QVERIFY(dit({.code = Matieres, .matieres = {.lesquelles = ChoixMatieres::Distribuees, .nom = "GI"}}));
        QVERIFY(!dit({.code = Absences_Classe, .nom = "GC1"}));
        QVERIFY(!dit({.code = Code::Plan_Total, .semaine = {.lesquelles = ChoixSemaine::De_Classe, .nom = "GC1"}}));

        // Lists of one type, or from another source, have a heading and so a file of their own.
        const auto matieres = [&](const ChoixMatieres& choix) {
            const Rapport rapport = *Construire_Rapport(ecole.contexte, {.code = Matieres, .matieres = choix});
            return rapport.Titre + '\n' + rapport.Sous_Titre;
        };
        for (const auto& [lesquelles, nom] :
            {std::pair(ChoixMatieres::De_Classe, "GC1"), {ChoixMatieres::De_Categorie, "GI"}, {ChoixMatieres::D_Enseignant, "Ben"}})
            QCOMPARE(matieres({.lesquelles = lesquelles, .nom = nom, .type = 2}).section('\n', 0, 0),
                matieres({.lesquelles = lesquelles, .nom = nom}).section('\n', 0, 0) + " (TD)");
        QVERIFY(matieres(
            {.lesquelles = ChoixMatieres::Distribuees, .nom = "GI", .selon_departement = "INF", .source = ChoixMatieres::Plan_Etudes})
                    .endsWith("\nPlan d'Etudes GI"));
    }

    void The_List_Of_Loads_Says_When_They_Were_Computed()
    {
        PetiteEcole ecole;
        const auto rapport = [&] { return *Construire_Rapport(ecole.contexte, {.code = Code::Charges}); };
        const auto note = [&] { return rapport().Calcul; };
        QVERIFY(rapport().Note_Rapport.contains("Aucune charge n'est calculée"));
        Calculer_Charges(ecole.contexte, ListeCharges::Remplacer);
        QCOMPARE(rapport().Note_Rapport, "");
        const QString jour = "Charges calculées le : " + QDate::currentDate().toString("dd/MM/yyyy");
        const QString a_onze_heures = "UPDATE Reglages SET Valeur=substr(Valeur, 1, 10) || ' 11:24' WHERE Nom='Heure_Charges'";
        ecole.contexte.base.Ecrire(a_onze_heures);
        QCOMPARE(note(), jour + " 11:24 (Toute l'Année)");
        Calculer_Charges(ecole.contexte, ListeCharges::Remplacer);
        QVERIFY2(note().size() == (jour + " 11:24 (Toute l'Année)").size() && !note().contains("11:24"), qPrintable(note()));
        ecole.contexte.base.Ecrire(a_onze_heures);
        ecole.Ecrire("INSERT INTO Charges (Nom, Calcul) SELECT 'Autre', Calcul FROM Charges LIMIT 1");   // of another department
        Calculer_Charges(ecole.contexte, ListeCharges::Annee);
        ecole.Ecrire("DELETE FROM Charges WHERE Nom='Autre'");
        QVERIFY2(note().startsWith(jour + " 11:24 - "), qPrintable(note()));
        ecole.Ecrire("UPDATE Enseignant SET Grade=NULL WHERE Nom IN ('Ben', 'Zied')");
        Calculer_Charges(ecole.contexte, ListeCharges::Remplacer);
        QVERIFY2(rapport().Note_Rapport.contains("0 heure : Ben, Zied\n"), qPrintable(rapport().Note_Rapport));
        QVERIFY(note().endsWith(" - Sans grade : 2"));
        const auto manques = [&] { return En_Textes(rapport().rangees, "ChargeSupC").filter(QRegularExpression("^-[0-9]")).size(); };
        QVERIFY(manques() > 0);
        ecole.Ecrire("UPDATE Emplois SET Tranche=1");   // nobody owes what a semester without sessions lacks
        QVERIFY2(note().contains(" - Charge de l'année incomplète, faute de séances : Semestre 2"), qPrintable(note()));
        QCOMPARE(manques(), 0);
        ecole.Ecrire("UPDATE Emplois SET Tranche=2 WHERE rowid=1");
        ecole.Ecrire("UPDATE Charges SET GradeL='(A) Assistant'");
        ecole.Ecrire("UPDATE Charges SET Calcul='2026-10-03', Periode=2 WHERE Nom='Ben'");
        QVERIFY2(note().contains(": 03/10/2026 ") && note().endsWith("(Toute l'Année, Semestre 2)"), qPrintable(note()));
        ecole.Ecrire("UPDATE Tranche SET Tranche='' WHERE Ident=2");
        QVERIFY2(note().endsWith("(Toute l'Année, 2)"), qPrintable(note()));     // a period without a name has its number
        ecole.Ecrire("UPDATE Charges SET Somme=Somme+29.175 WHERE Nom='Ben'");   // by a station of an earlier version
        QVERIFY2(note().contains("version antérieure"), qPrintable(note()));
        ecole.Ecrire("UPDATE Charges SET Sceau=NULL");   // as the last version left them
        QVERIFY2(note().startsWith("Charges calculées le : "), qPrintable(note()));
    }

    void The_Heading_Says_What_The_Amounts_Are_For()
    {
        PetiteEcole ecole;
        const auto periode = [&](int tranche) {
            return Construire_Rapport(ecole.contexte, {.code = Code::Charges, .generales = {tranche}})->Texte_Periode;
        };
        QCOMPARE(periode(1), "Semestre 1");   // no amount
        Calculer_Charges(ecole.contexte, ListeCharges::Remplacer);
        QCOMPARE(periode(0), "");
        QCOMPARE(periode(1), "Semestre 1 · montants : Toute l'Année");
        ecole.Ecrire("UPDATE Charges SET Periode=1");
        QCOMPARE(periode(0), "Toute l'Année · montants : Semestre 1");
        QCOMPARE(periode(1), "Semestre 1");
        ecole.Ecrire("UPDATE Charges SET Periode=2 WHERE Nom='Ben'");
        QCOMPARE(periode(1), "Semestre 1 · montants : Semestre 1, Semestre 2");
        ecole.Ecrire("UPDATE Charges SET Calcul=NULL, Periode=NULL");   // an earlier version did not say
        QCOMPARE(periode(1), "Semestre 1");
        // A single load is read from the exported list, which tells its periods itself.
        const Demande une{.code = Charge_Enseignant, .generales = {1}, .nom = "Ben"};
        QCOMPARE(Construire_Rapport(ecole.contexte, une)->Texte_Periode, "");
        class Charges charges(ecole.contexte);
        Contenu::Ecrire(ListeCharges::Lister_Charges(ecole.contexte, charges, {"Ben"}, 2, ListeCharges::Aucun).lignes);
        QCOMPARE(Construire_Rapport(ecole.contexte, une)->Texte_Periode, "Semestre 2");
    }

    // Semester 1 has 20 weeks. The teacher is Zied, who has nothing else.
    void Planned_Hours_Are_Those_That_He_Has()
    {
        const auto a_lui = [](int groupes) { return std::vector<QStringList>(size_t(groupes), {"Droit", "S1", "Zied"}); };
        const QStringList autre{"Algo", "S2", "Élise"}, lui{"Droit", "S1", "Zied"};
        struct
        {
            const char* forme;
            std::vector<QStringList> groupes;
            int minutes;
            double prevues;
        } const cas[] = {
            {"00", a_lui(1), 90, 30},
            {"00", a_lui(1), 55, 55 / 3.0},
            {"00", a_lui(1), 100, 100 / 3.0},
            {"01/02", a_lui(2), 90, 30},
            {"01/02", {autre, lui}, 90, 30},
            {"10/20", {autre, lui}, 90, 15},
            {"11/12/21/22", a_lui(4), 90, 30},
            {"11/12/21/22", {autre, lui, autre, autre}, 90, 15},
            {"11/12/21/22", {lui, autre, autre, lui}, 90, 30},
            {"11/12/13/21/22/23", a_lui(6), 90, 30},
            {"11/12/21/22Z", {autre, lui, autre, autre}, 90, 15},
        };
        for (const auto& [forme, groupes, minutes, prevues] : cas) {
            PetiteEcole ecole;
            Poser(ecole.contexte.base, "GI2", "Vendredi1", PetiteEcole::Typee(2, Seance_De(forme, groupes, "08:00", minutes)));
            const Rangees taux = Construire_Rapport(ecole.contexte, {.code = Bilan_Enseignant, .nom = "Zied", .periode = annee})->rangees;
            QCOMPARE(taux.lignes.size(), 1u);
            QCOMPARE(taux.Valeur(0, "S1P").toDouble(), prevues);
        }
    }

    void Two_Classes_Take_Turns_At_One_Hour()
    {
        PetiteEcole ecole;
        const QStringList autre{"Algo", "S2", "Élise"}, lui{"Droit", "S1", "Zied"};
        Poser(ecole.contexte.base, "GI1", "Vendredi1", PetiteEcole::Typee(2, Seance_De("10/20", {lui, autre}, "08:00")));
        Poser(ecole.contexte.base, "GI2", "Vendredi1", PetiteEcole::Typee(2, Seance_De("10/20", {autre, lui}, "08:00")));
        QCOMPARE(Taux(ecole, "Zied", "Classe|Matière|S1P"), QStringList{"GI1/ 2|Droit|30"});
        Calculer_Charges(ecole.contexte, ListeCharges::Remplacer, {"Zied"});
        QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, {.code = Code::Charges})->rangees, "ChargeTD1"), QStringList{"1.5"});
    }

    void Two_Classes_Follow_Each_Other_In_One_Row()
    {
        PetiteEcole ecole;
        Poser(ecole.contexte.base, "GI1", "Vendredi1", PetiteEcole::Typee(2, Seance_De("Droit", "S1", "Zied", "08:00", 45)));
        Poser(ecole.contexte.base, "GI2", "Vendredi1", PetiteEcole::Typee(2, Seance_De("Droit", "S1", "Zied", "08:45", 45)));
        QCOMPARE(Taux(ecole, "Zied", "Classe|Matière|S1P"), QStringList({"GI1|Droit|15", "GI2|Droit|15"}));
    }

    // Monday to Thursday of four weeks, within semester 1.
    void Ramadan_Takes_Its_Days_Out_Of_The_Semester()
    {
        PetiteEcole ecole;
        ecole.Ecrire("INSERT INTO Tranche (Ident, Tranche, Debut, Fin) VALUES (3, 'Ramadan', '2026-11-30', '2026-12-24')");
        const Seine longue = PetiteEcole::Typee(1, Seance_De("Droit", "S1", "Zied", "08:00")),
                    courte = PetiteEcole::Typee(1, Seance_De("Droit", "S1", "Zied", "08:00", 60));
        for (const char* place : {"Lundi5", "Vendredi1"}) {
            Poser(ecole.contexte.base, "GI2", place, longue);
            Poser(ecole.contexte.base, "GI2", place, courte, 3);
        }
        for (const QDate& jour : {QDate(2026, 12, 7), QDate(2026, 12, 25)})   // in Ramadan, and after it
            ecole.contexte.base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX", "Choix"}),
                ColonnesSeance::Valeurs(jour.dayOfWeek() == 1 ? courte : longue, "GI2", {jour.dayOfWeek(), 5}, 1) << jour << 1);
        const Rapports::Rapport rapport = *Construire_Rapport(ecole.contexte, {.code = Bilan_Enseignant, .nom = "Zied", .periode = annee});
        QCOMPARE(rapport.Entetes_Taux.join('|'), "S1 Prévu|S1 Réalisé|S2 Prévu|S2 Réalisé|Ramadan Prévu|Ramadan Réalisé");
        QCOMPARE(En_Textes(rapport.rangees, "S1P|S1R|S3P|S3R|TotalP|TotalR|Habs"), QStringList{"49.5|48|7|6|56.5|54|2.5"});

        // The students' summary of the semester has the absences of Ramadan, and that of Ramadan its own.
        ecole.Ecrire(
            "INSERT INTO Etud_Abs (Nom, Prénom, Classe, Jour, HeureD, Matière, Tranche) VALUES "
            "('Ali', 'Sami', 'GI2', '2026-12-07', '08:00', 'Droit', 3), ('Ali', 'Sami', 'GI2', '2026-12-08', '08:00', 'Droit', 3)");
        for (const auto& [tranche, total] : {std::pair(1, "3"), std::pair(2, "0"), std::pair(3, "2")})
            QCOMPARE(En_Textes(Rapports::Bilan_Etudiants(ecole.contexte, {.Tranche_Choisie = tranche}, {.classe = "GI2"}).rangees, "Total"),
                QStringList{total});
    }

    // On its date alone, and all of it, as in the week of the class and in the fee memo.
    void A_Make_Up_Takes_The_Place_Of_A_Lesson()
    {
        PetiteEcole ecole;
        const QDate jour(2026, 10, 26);
        const auto plan = [&](const QDate& date) {
            const Generales INF_S1{.Tranche_Choisie = 1, .departement = "INF", .Grouper = false};
            return En_Textes(Construire_Rapport(ecole.contexte, {.code = Plan_Jour, .generales = INF_S1, .periode = {date, date}})->rangees,
                "Classe|Horaire|Enseignant");
        };
        const QStringList avant = plan(jour.addDays(14));
        const Seine second_groupe = Seance_De("01/02", {{" ", "", ""}, {"Droit", "S1", "Zied"}}, "10:15"),
                    entiere = Seance_De("Droit", "S1", "Zied", "08:30");
        for (const auto& [seance, place, classe] : {std::tuple(second_groupe, "Lundi2", "GI1"), {entiere, "Lundi1", "GI2"}})
            ecole.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(seance, classe, Position::De_Code(place), 1) << jour);
        QCOMPARE(plan(jour),
            (QStringList{"GI1|08:00 - 09:30|Ben", "GI2|11:30 - 13:00|D'Arc", "GI2|08:30 - 10:00|Zied", "GI1|10:15 - 11:45|Zied"}));
        QCOMPARE(plan(jour.addDays(14)), avant);
    }

    void The_Plan_Of_A_Holiday_Says_So()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Conges SET Nom='Grève' WHERE Jour='19/10'");
        QCOMPARE(Construire_Rapport(ecole.contexte, {.code = Plan_Jour, .periode = le_19})->Sous_Titre, "LUNDI 19/10/2026 - Congé - Grève");
    }

    void Who_Missed_Everything_Has_Realised_Nothing()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Tranche SET Debut='2026-10-12', Fin='2026-10-17' WHERE Ident=1");
        QCOMPARE(
            Taux(ecole, "Ben Amor", "Matière|TotalP|TotalR|Total_Taux", octobre), QStringList({"Béton|1.5|1.5|100", "Réseaux|1.5|0|0"}));
    }

    void Both_Weeks_Of_A_Session_Are_Planned()
    {
        PetiteEcole ecole;
        Seine alternee = PetiteEcole::Typee(2, Seance_De("10/20", {{"Droit", "S1", "Zied"}, {"Droit", "S2", "Zied"}}, "08:00"));
        Poser(ecole.contexte.base, "GI2", "Vendredi1", alternee);
        alternee.Poser_Commune(true);
        for (const char* classe : {"GI1", "GI2"})
            Poser(ecole.contexte.base, classe, "Samedi1", alternee);
        QCOMPARE(Taux(ecole, "Zied", "Classe|Matière|S1P"), QStringList({"GI1/ 2|Droit|30", "GI2|Droit|30"}));
    }

    void An_Absence_Counts_Once_And_In_Hours()
    {
        PetiteEcole ecole;
        const Seine droit = Seance_De("Droit", "S1", "Ben", "08:00");
        Poser(ecole.contexte.base, "GI1", "Vendredi1", PetiteEcole::Typee(1, droit), 2);
        const QString colonnes = "Classe|Matière|TotalP|TotalR|Habs|Hrat|Total_Taux";
        QStringList lignes{"GC1/ L'Atelier|Analyse|0|0|0|1.5|100", "GI1|Analyse|60|57|3|1.5|98", "GI1|Droit|33|33|0|0|100",
            "GI1/ 2|Analyse|63|60|3|1.5|98"};
        QCOMPARE(Taux(ecole, "Ben", colonnes), lignes);

        ecole.contexte.base.Ecrire("UPDATE `Etablissement` SET `MethodeH`=0");   // the loads are now sessions
        QCOMPARE(Taux(ecole, "Ben", colonnes), lignes);

        Noter(ecole, "Abscence", "Choix", 1, Seance_De("Logique", "S1", "Ben", "08:00"));   // which he has in no week
        lignes[1] = "GI1|Analyse|60|55.5|4.5|1.5|95";
        QCOMPARE(Taux(ecole, "Ben", colonnes), lignes);

        ecole.Ecrire("UPDATE `Abscence` SET `Debut`=NULL");   // as old ones may be
        QCOMPARE(Taux(ecole, "Ben", colonnes), lignes);
    }

    // The mark tells a room, its teacher and the class on whose week it was made.
    void A_Session_That_Was_Not_Held_Was_Missed()
    {
        PetiteEcole ecole;
        for (const QVariantList& marque : {QVariantList{"A1", "Ben", "Lundi1", "08:00"}, {"S2", "Ben Amor", "Lundi2", "09:45"}})
            ecole.contexte.base.Ecrire("INSERT INTO AbsenceG (Salle, Enseignant1, Seance, Debut, Durée, Jour, Tranche, Classe) "
                                       "VALUES (?, ?, ?, ?, 90, '2026-10-12', 1, 'GI1')",
                marque);
        const auto dates = [&](Code code, const char* nom) {
            const Demande demande{.code = code, .nom = nom, .periode = octobre, .Rattrapages = false, .DS = false, .Condense = false};
            return En_Textes(Construire_Rapport(ecole.contexte, demande)->rangees, "Seance|Nature|Salle").join(", ");
        };
        // Nobody was recorded absent: he may have come.
        QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, {.code = Absences_Enseignant, .nom = "Ben", .periode = octobre})->rangees,
                     "Periode|Seance")
                     .mid(0, 5),
            (QStringList{"Ben : 3 Abs - 1 non tenue(s) - 4 Remp|-", "Absence |05/10/2026", "Absence |06/10/2026", "Non tenue|12/10/2026",
                "Absence |13/10/2026"}));
        QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, {.code = Paires_Enseignant, .nom = "Ben", .periode = octobre})->rangees,
                     "Date1|Ens_Cla")[2],
            "12/10/2026|GI1/ 2 – Non tenue");
        QCOMPARE(dates(Absences_Enseignant, "Ben"),
            "05/10/2026|Analyse|GI1/ 2, 06/10/2026|Analyse|GI1, 12/10/2026|Analyse|GI1/ 2, 13/10/2026|Analyse|GI1");
        QCOMPARE(dates(Absences_Classe, "GI2"), "05/10/2026|Analyse|Mr Ben, 12/10/2026|Analyse|Mr Ben, 12/10/2026|Algo|Mme Élise");
        QCOMPARE(dates(Absences_Enseignant, "Ben Amor"), "12/10/2026|Réseaux|GI1");   // who is recorded absent there, too
        QCOMPARE(Taux(ecole, "Ben", "Classe|S1R|Habs").last(), "GI1/ 2|27|4.5");

        ecole.contexte.reglages.Ecrire(Cles::Absence_Globale_Reelle, false);   // it is paid all the same
        QCOMPARE(Taux(ecole, "Ben", "Classe|S1R|Habs").last(), "GI1/ 2|28.5|3");
    }

    void A_Shared_Session_Is_Made_Up_Class_By_Class()
    {
        PetiteEcole ecole;
        Seine cours = PetiteEcole::Typee(1, Seance_De("Droit", "S1", "Zied", "08:00"));
        cours.Poser_Commune(true);
        for (const auto& [classe, jour] : {std::pair("GI1", 7), std::pair("GI2", 14)}) {
            Poser(ecole.contexte.base, classe, "Samedi1", cours);
            ecole.contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX"}),
                ColonnesSeance::Valeurs(cours, classe, Position::De_Code("Samedi1"), 1) << QDate(2026, 11, jour));
        }
        QCOMPARE(Taux(ecole, "Zied", "Classe|Hrat"), QStringList{"GI1/ 2|3"});
    }

    void An_Absence_Keeps_Its_Classes_When_The_Session_Has_Moved()
    {
        PetiteEcole ecole;
        const QStringList paires{
            "GI1/ 2|05/10/2026|10/10/2026", "GI1|06/10/2026|19/10/2026", "GI1|13/10/2026|-", "GC1/ L'Atelier|-|17/10/2026"};
        const QStringList taux{"GI1|57|3", "GI1/ 2|28.5|3"};
        for (const char* depart : {"UPDATE Emplois SET Seance='Vendredi1' WHERE Seance='Lundi1' AND Classe LIKE 'GI%'",
                 "UPDATE Emplois SET Seance='Lundi1', Tranche=1, Enseignant1='Ben' WHERE Seance='Mercredi1'",
                 "DELETE FROM Abscence WHERE Classe='GI2' AND Seance='Lundi1'",
                 "UPDATE Emplois SET Seance=CASE Seance WHEN 'Mardi1' THEN 'Samedi2' ELSE 'Mardi1' END "
                 "WHERE Seance IN ('Mardi1', 'Vendredi1') AND Classe LIKE 'GI%'"}) {
            // The place is free, then another session of his has it; the absence is told of one class only; his tutorial gives way.
            ecole.Ecrire(depart);
            const Demande de_ben{.code = Paires_Enseignant, .nom = "Ben", .periode = octobre};
            QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, de_ben)->rangees, "Ens_Cla|Date1|Date2"), paires);
            QCOMPARE(Taux(ecole, "Ben", "Classe|S1R|Habs").last(2), taux);
        }
    }

    // He gives the subject to more classes on another day.
    void An_Absence_Keeps_Its_Classes_When_The_Hours_Have_Changed()
    {
        PetiteEcole ecole;
        Seine cours = PetiteEcole::Typee(1, Seance_De("Droit", "A1", "Zied", "08:00"));
        cours.Poser_Commune(true);
        for (const auto& [place, classes] : {std::pair("Jeudi1", QStringList{"GI1", "GI2", "GC1"}), {"Vendredi1", {"GI1", "GI2"}}})
            for (const QString& classe : classes)
                Poser(ecole.contexte.base, classe, place, cours);
        Noter(ecole, "Abscence", "Choix", 1, cours);
        ecole.Ecrire("UPDATE Emplois SET Debut='08:15' WHERE Debut='08:00'");
        const Demande de_zied{.code = Absences_Enseignant, .nom = "Zied", .periode = {{2026, 11, 6}, {2026, 11, 6}}};
        QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, de_zied)->rangees, "Salle").last(), "GI1/ 2");
    }

    void A_Semester_That_Opens_On_A_Sunday_Has_Its_Rates()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Tranche SET Debut='2026-09-13' WHERE Ident=1");
        QCOMPARE(Taux(ecole, "Élise", "Classe|S1P", *Dates_Tranche(ecole.contexte, 1)), QStringList({"GI1|30", "GI2|15"}));
    }

    void A_Teacher_Misses_And_Makes_Up_His_Own_Group()
    {
        const std::vector<QStringList> deux{{"Algo", "Labo", "Élise"}, {"Droit", "S2", "Zied"}},
            siens{{"Algo", "Labo", "Zied"}, {"Droit", "S2", "Zied"}};
        const std::tuple<Seine, int, const char*> cas[] = {
            {Seance_De("01/02", deux, "08:00"), 7, "Droit|S2|S2"}, {Seance_De("10/20", deux, "08:00"), 8, "Droit|S2|S2"},
            {Seance_De("11/12/21/22Z", deux, "08:00"), 1, "Droit|S2|S2"},
            {Seance_De("01/02", siens, "08:00"), 7, "Algo|Labo|Labo"},   // both together are one session
        };
        for (const auto& [seance, choix, attendue] : cas) {
            PetiteEcole ecole;
            Noter(ecole, "Abscence", "Choix", choix, seance);
            Noter(ecole, "Ratrap", "ControlC", 0, seance);
            ecole.Ecrire("UPDATE Ratrap SET DateX='2026-11-13'");
            const Rangees paires
                = Construire_Rapport(ecole.contexte, {.code = Paires_Enseignant, .nom = "Zied", .periode = annee})->rangees;
            QCOMPARE(En_Textes(paires, "Matiere1|Salle1|Salle2"), QStringList{attendue});
        }
    }

    void An_Absence_Is_Taken_From_Its_Semester()
    {
        PetiteEcole ecole;
        Poser(ecole.contexte.base, "GI1", "Vendredi1", PetiteEcole::Typee(1, Seance_De("Droit", "S1", "Zied", "08:00")), 2);
        Poser(ecole.contexte.base, "GI1", "Vendredi1", PetiteEcole::Typee(1, Seance_De("Latin", "S1", "Zied", "08:00")), 1);
        Noter(ecole, "Abscence", "Choix", 1, Seance_De("Droit", "S1", "Zied", "08:00"));   // his subject there before it was Latin
        QCOMPARE(Taux(ecole, "Zied", "Matière|S1R|S2R"), QStringList({"Droit|0|33", "Latin|28.5|0"}));

        // A colleague takes these lessons over, and Ben's lecture. Each session that he missed counts once, also where classes stand alone.
        ecole.Ecrire("UPDATE `Emplois` SET `Enseignant1`='Fares' WHERE `Enseignant1`='Zied' OR `Seance`='Lundi1'");
        QCOMPARE(Taux(ecole, "Zied", "Matière|TotalP|Habs"), QStringList{"Droit|0|1.5"});
        const Demande de_ben{.code = Bilan_Enseignant, .generales = Sans_Grouper, .nom = "Ben", .periode = annee};
        QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, de_ben)->rangees, "Classe|Habs").join(' '),
            "GC1/ L'Atelier|0 GI1|4.5 GI1/ GI2|1.5");
    }

    void A_Lecture_Is_Missed_In_The_Class_That_Still_Has_It()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE `Emplois` SET `Enseignant1`='Fares' WHERE `Classe`='GI1'");
        QCOMPARE(Taux(ecole, "Ben", "Classe|TotalP|TotalR|Habs"), QStringList({"GC1/ L'Atelier|0|0|0", "GI1|0|0|3", "GI2|63|60|3"}));
    }

    void Nobody_Gets_The_Load_Of_A_Colleague_In_Arabic()
    {
        PetiteEcole ecole;
        ecole.contexte.textes.langue = Langue::Arabe;
        ecole.Ecrire("UPDATE Enseignant SET Nom_Ar='' WHERE Situa='Mme'");
        QCOMPARE(Taux(ecole, "Élise", "Classe|Matière|S1R"), QStringList({"GI1|Algo|30", "GI2|Algo|13.5"}));
        ecole.Ecrire("UPDATE Classe SET Nom_Ar='قسم'");
        QCOMPARE(Taux(ecole, "Élise", "Matière|S1R"), QStringList({"Algo|30", "Algo|13.5"}));   // was one row

        ecole.Ecrire("UPDATE Enseignant SET Nom_Ar='بن' WHERE Nom='Fares'");
        Calculer_Charges(ecole.contexte, ListeCharges::Aucun);
        const Rapports::Rapport rapport = *Construire_Rapport(ecole.contexte, {.code = Charge_Enseignant, .nom = "Fares"});
        QVERIFY(rapport.rangees.lignes.empty());
        QVERIFY2(rapport.Note_Rapport.contains(": Fares\n"), qPrintable(rapport.Note_Rapport));
    }

    void Namesakes_Of_One_Class_Keep_Their_Own_Absences()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Etudiant SET Prénom='Sami' WHERE CIN_Passeport='002'");
        ecole.Ecrire("UPDATE Etud_Abs SET Ident=CASE WHEN Prénom='Rim' THEN '002' ELSE '001' END, Prénom='Sami' "
                     "WHERE Nom='Ali' AND Classe='GI1'");   // that of the other class is somebody else
        const Bilan bilan = Rapports::Bilan_Etudiants(ecole.contexte, S1, {.classe = "GI1", .Nbr_Semaines2 = 1});
        QCOMPARE(En_Textes(bilan.rangees, "Nom|Total"), QStringList({"Ali Sami (…001)|1", "Ali Sami (…002)|2", "Zouari |0"}));
        QCOMPARE(bilan.rangees.Valeur(1, "Autorisations").toString(),
            QString("Professionnel  Refus M0 : 1/1 Refus M1 : 1/3 Non Autorisé : 3/6 Heures"));
        ecole.contexte.Connecter({"Ben", Utilisateur::Normal, 4, {}});   // he calls the roll, and tells them apart there
        const Rangees toutes
            = Construire_Rapport(ecole.contexte, {.code = Code::Absences_Etudiants, .nom = "GI1", .periode = annee})->rangees;
        QCOMPARE(toutes.Textes("Prénom").join(", "), "Sami (…001), Sami (…002), Sami (…002), ");
        const Etudiant second = Remplir_Etudiants(ecole.contexte, "GI1").at(1);
        const Demande siennes{.code = Code::Absences_Etudiant, .nom = "GI1", .periode = annee, .etudiant = second};
        QCOMPARE(En_Textes(Construire_Rapport(ecole.contexte, siennes)->rangees, "Matière"), QStringList({"Algo", "Analyse"}));
    }

    void A_Subject_Has_Its_Part_Of_A_Shared_Session()
    {
        PetiteEcole ecole;
        Base& base = ecole.contexte.base;
        ecole.Ecrire("UPDATE Etablissement SET MethodeH=0");
        ecole.Ecrire("INSERT INTO Tranche (Ident, Tranche, Debut, Fin) VALUES (3, 'Ramadan', '2026-11-30', '2026-12-24')");
        ecole.Ecrire("DELETE FROM Etud_Abs");   // the class did not come, and one of its students is noted as well: he missed one session
        ecole.Ecrire("INSERT INTO Etud_Abs (Nom, Prénom, Classe, Jour, HeureD, Matière, Tranche) VALUES "
                     "('GI2', NULL, 'GI2', '2026-10-19', '08:00', 'Algo', 1), ('Ali', 'Sami', 'GI2', '2026-10-19', '08:00', 'Algo', 1), "
                     "('GI2', NULL, 'GI2', '2026-10-26', '08:00', 'Algo', 1)");
        ecole.contexte.reglages.Ecrire(Cles::Taux_PM, "1");
        const QStringList algo{"Algo", "S1", "Ben"}, droit{"Droit", "S2", "Zied"};
        const std::tuple<const char*, std::vector<QStringList>, const char*> cas[] = {
            {"00", {algo}, "12"},
            {"01/02", {algo, droit}, "12"},   // an option: those who have it have it each week
            {"01/02", {algo, algo}, "12"},
            {"01/02/03", {droit, droit, algo}, "12"},
            {"10/20", {droit, algo}, "6"},
            {"10/20", {algo, algo}, "12"},
            {"11/12/21/22", {algo, droit, droit, algo}, "6"},
            {"11/12/21/22", {droit, algo, droit, algo}, "12"},
            {"11/12/13/21/22/23", {algo, droit, droit, droit, algo, droit}, "6"},
            {"11/12/21/22Z", {algo, algo, droit, droit}, "6"},
        };
        for (const auto& [code, groupes, prevues] : cas) {
            ecole.Ecrire("DELETE FROM Emplois");
            for (const int tranche : {1, 3})   // what stands in Ramadan takes the place of the semester's
                Poser(base, "GI2", "Lundi1", Seance_De(code, groupes, "08:00"), tranche);
            for (const int tranche : {0, 1}) {
                const Bilan bilan = Rapports::Bilan_Etudiants(
                    ecole.contexte, {.Tranche_Choisie = tranche}, {.classe = "GI2", .Nbr_Semaines2 = 12, .Taux_PM2 = 1});
                const QString remarque = bilan.rangees.Valeur(0, "Autorisations").toString();
                QVERIFY2((remarque + ' ').startsWith(QString("Refus M0 : 2/") + prevues + ' '), qPrintable(code + (' ' + remarque)));
            }
        }
    }

    // Ten weeks: 20 sessions of each language, 10 of each science, and 10 of Latin for the first group, which has 50 in all.
    void A_Student_Is_Judged_By_The_Sessions_Of_His_Group()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Etablissement SET MethodeH=0");
        ecole.Ecrire("DELETE FROM Emplois");
        const std::pair<const char*, const char*> groupes[]
            = {{"Allemand", "Espagnol"}, {"Allemand", "Espagnol"}, {"Chimie", "Physique"}, {"Physique", "Chimie"}, {"Latin", ""}};
        for (int jour = 1; const auto& [premier, second] : groupes)
            Poser(ecole.contexte.base, "GI2", Position{jour++, 1}.Code(),
                Seance_De("01/02", {{premier, "S1", "Ben"}, {second, "S2", "Zied"}}, "08:00"));
        ecole.Ecrire("DELETE FROM Etud_Abs");
        const auto manquer = [&](const char* matiere, int fois) {
            while (fois-- > 0)
                ecole.contexte.base.Ecrire(
                    "INSERT INTO Etud_Abs (Nom, Prénom, Classe, Matière, Tranche) VALUES ('Ali', 'Sami', 'GI2', ?, 1)", {matiere});
            return En_Textes(
                Rapports::Bilan_Etudiants(ecole.contexte, S1, {.classe = "GI2", .Nbr_Semaines2 = 10}).rangees, "Total|Autorisations");
        };
        manquer("Allemand", 4);
        QCOMPARE(manquer("Chimie", 1), QStringList{"5|-"});   // 20 % and 10 %, just not too much
        QCOMPARE(manquer("Chimie", 2), QStringList{"7|Refus M1 : 3/10 Non Autorisé : 7/50 Séances"});
    }

    void Cutting_A_Semester_Bars_The_Same_Students()
    {
        PetiteEcole ecole;
        ecole.contexte.reglages.Ecrire(Cles::Taux_PM, "1");
        ecole.contexte.reglages.Ecrire(Cles::Taux_G, "1");
        const Periode semestre{{2026, 9, 14}, {2027, 1, 30}};
        const auto verdicts = [&] {   // of the year, and of all dates of the semester
            QStringList tous;
            for (const auto& [generales, dates] : {std::pair(Generales(), std::optional<Periode>()), {S1, semestre}})
                tous += En_Textes(Rapports::Bilan_Etudiants(
                                      ecole.contexte, generales, {.classe = "GI1", .periode = dates, .Nbr_Semaines2 = 14, .Taux_PM2 = 1})
                                      .rangees,
                    "Autorisations");
            return tous;
        };
        const QStringList avant = verdicts();
        QVERIFY(avant.join(' ').contains("Refus"));
        ecole.Ecrire("INSERT INTO Tranche (Ident, Tranche, Debut, Fin) SELECT 3, 'S1 bis', '2026-11-16', Fin FROM Tranche WHERE Ident=1");
        ecole.Ecrire("UPDATE Tranche SET Fin='2026-11-15' WHERE Ident=1");
        Tranches::Dupliquer_Sub_Semestre(ecole.contexte.base, 1, 3);
        QCOMPARE(verdicts(), avant);
    }

    void A_Session_Without_A_Subject_Is_No_Subject_Of_Its_Teacher()
    {
        PetiteEcole ecole;
        const ChoixMatieres siennes{.lesquelles = ChoixMatieres::D_Enseignant, .nom = "Ben"};
        const size_t avant = Liste_Matieres(ecole.contexte, {}, siennes).lignes.size();
        for (const auto& [place, matiere] : {std::pair("Vendredi1", ""), {"Vendredi2", " "}})
            Poser(ecole.contexte.base, "GI2", place, Seance_De(matiere, "S1", "Ben", "08:00"));
        QCOMPARE(Liste_Matieres(ecole.contexte, {}, siennes).lignes.size(), avant);
    }

    void The_Week_Of_A_Subject_Is_That_Of_The_School()
    {
        PetiteEcole ecole;
        ecole.contexte.etablissement.Premier_Jour = 1;   // Sunday
        Poser(ecole.contexte.base, "GC1", "Dimanche2", Seance_De("Sport", "S1", "Ben", "09:45"));
        const Rangees semaine = Liste_Matieres(ecole.contexte, S1, {.lesquelles = ChoixMatieres::Une_Matiere, .nom = "Sport"});
        QCOMPARE(En_Textes(semaine, "Jour|Seance2").first(2), QStringList({"Dimanche|-", "1|GC1"}));
        QCOMPARE(En_Textes(semaine, "Jour").last(), "Vendredi");
    }

    void The_Summary_Counts_Sessions_And_Keeps_Its_Verdict()
    {
        PetiteEcole ecole;
        ecole.contexte.base.Ecrire("UPDATE `Etablissement` SET `MethodeH`=0");
        for (int rangee = 1; rangee <= 5; ++rangee) {
            const QString matiere = "Electrotechnique " + QString::number(rangee);
            Poser(ecole.contexte.base, "GI2", "Vendredi" + QString::number(rangee), Seance_De(matiere, "S1", "Zied", "08:00"));
            ecole.contexte.base.Ecrire(
                "INSERT INTO Etud_Abs (Nom, Prénom, Classe, Matière, Tranche) VALUES ('Ali', 'Sami', 'GI2', ?, 1)", {matiere});
        }
        const Bilan bilan = Rapports::Bilan_Etudiants(ecole.contexte, S1, {.classe = "GI2", .Nbr_Semaines2 = 2, .Noms_Matieres = true});
        QCOMPARE(En_Textes(bilan.rangees, "M0|M1|M3|Total"), QStringList{"0|1|1|6"});
        const QString remarque = bilan.rangees.Valeur(0, "Autorisations").toString();
        QVERIFY2(remarque.startsWith(" Refus Analyse : 1/2 Refus Electro") && remarque.endsWith(" Non Autorisé : 6/14 Séances"),
            qPrintable(remarque));
        QCOMPARE(remarque.size(), 100 + QString(" Séances").size());
        QVERIFY(bilan.Note_Rapport.isEmpty());   // the names stand over their columns
        QCOMPARE(Rapports::Bilan_Etudiants(ecole.contexte, S1, {.classe = "GI2"}).Note_Rapport.section('\n', 0, 0).simplified(),
            QString("M0=Algo M1=Analyse M2=Anglais M3=Electrotechnique 1"));

        // The chooser shows a rate with two decimals: it is still a rate, no number of sessions. An emptied one is that of the start.
        const auto remarque_de = [&](const QString& taux, int semaines, double montre) {
            for (const Cles::Texte& cle : {Cles::Taux_PM, Cles::Taux_G})
                ecole.contexte.reglages.Ecrire(cle, taux);
            const ChoixBilan choix{.classe = "GI2", .Nbr_Semaines2 = semaines, .Taux_PM2 = montre};
            return Rapports::Bilan_Etudiants(ecole.contexte, S1, choix).rangees.Valeur(0, "Autorisations").toString();
        };
        QVERIFY(remarque_de("33,333", 2, 33.33).startsWith("Refus M1 : 1/2"));
        QCOMPARE(remarque_de("", 10, 20), QString());
    }

    void Absences_Follow_A_Student_Into_Another_Class()
    {
        PetiteEcole ecole;
        ecole.contexte.base.Ecrire("INSERT INTO Etud_Abs (Ident, Nom, Classe, Jour, HeureD, Matière, Tranche) "
                                   "VALUES ('003', 'Zouari', 'GI2', '2026-10-12', '08:00', 'Analyse', 1), "
                                   "('003', 'Zouari', 'GI2', '2026-10-13', '08:00', 'Chimie', 1)");   // which his new class lacks
        const Bilan bilan = Rapports::Bilan_Etudiants(ecole.contexte, S1, {.classe = "GI1", .Nbr_Semaines2 = 4});
        QCOMPARE(En_Textes(bilan.rangees, "Nom|Total").last(), "Zouari |2");
        QCOMPARE(Rapports::Absences_Etudiant(ecole.contexte, "GI1", {.Nom = "Zouari"}, annee).lignes.size(), size_t(3));
    }

    // "Chimie" was taught until November. How much of it was planned is no longer known: it stays out of the overall rate.
    void Absences_Outlive_Their_Subject_In_The_Timetable()
    {
        PetiteEcole ecole;
        for (const char* jour : {"2026-10-12", "2026-10-19"})
            ecole.contexte.base.Ecrire("INSERT INTO Etud_Abs (Ident, Nom, Prénom, Classe, Jour, HeureD, Matière, Tranche) "
                                       "VALUES ('004', 'Ali', 'Sami', 'GI2', ?, '08:00', 'Chimie', 1)",
                {jour});
        const Bilan bilan
            = Rapports::Bilan_Etudiants(ecole.contexte, S1, {.classe = "GI2", .Nbr_Semaines2 = 2, .Taux_PM2 = 2, .Noms_Matieres = true});
        QCOMPARE(bilan.Matieres_Bilan.last(), "Chimie");
        QCOMPARE(En_Textes(bilan.rangees, "M3|Total").last(), "2|3");
        QCOMPARE(bilan.rangees.Valeur(0, "Autorisations").toString(), " Refus Chimie Non Autorisé : 1,5/6 Heures");
    }

    void A_Session_Without_A_Place_Does_Not_End_The_Plan()
    {
        PetiteEcole ecole;
        ecole.Ecrire("UPDATE Emplois SET Seance='', Debut=NULL, Durée=NULL WHERE Matière='Sport'");
        const Rangees plan = Rapports::Plan_Total(ecole.contexte, S1, {.lesquelles = ChoixSemaine::De_Classe, .nom = "GC1"});
        QCOMPARE(En_Textes(plan, "Horaire|Jour|Ordre|Matiere").first(), QString("||-|Sport"));
    }

    // Or the lectures would stand behind those of all classes.
    void An_Arabic_Plan_Names_And_Sorts_All_Classes_In_Arabic()
    {
        PetiteEcole ecole;
        ecole.contexte.textes.langue = Langue::Arabe;
        ecole.Ecrire("UPDATE Classe SET Nom_Ar='قسم ' || rowid");
        ecole.Ecrire("UPDATE CatClasse SET Nom_Ar='صنف'");
        const QString classes = Rapports::Plan_Total(ecole.contexte, S1, {}).Textes("Classe").join('|');
        QVERIFY2(classes.contains("صنف") && classes.contains("قسم") && !classes.contains('G'), qPrintable(classes));
    }

    void Long_Reports_Tell_Their_Progress_And_Stop()
    {
        PetiteEcole ecole;
        Calculer_Charges(ecole.contexte, ListeCharges::Aucun);
        for (const Code code : {Absences_Enseignant, Paires_Enseignant, Bilan_Enseignant}) {
            QStringList annonces;
            const Suivi suivi = [&](int rang, int total, const QString& nom) {
                annonces << QStringLiteral("%1/%2 %3").arg(rang).arg(total).arg(nom);
                return rang < 2;
            };
            QVERIFY(!Construire_Rapport(ecole.contexte, {.code = code, .generales = INF, .periode = annee}, suivi));
            QCOMPARE(annonces, QStringList({"1/4 Ben", "2/4 Ben Amor"}));
        }
    }

    void Columns_Of_The_School_Come_Last()
    {
        PetiteEcole ecole;
        Calculer_Charges(ecole.contexte, ListeCharges::Remplacer);
        ecole.Ecrire("ALTER TABLE Charges ADD COLUMN Visa TEXT DEFAULT 'vu'");
        const Rangees charges = Construire_Rapport(ecole.contexte, {.code = Charges_Contractuels})->rangees;
        QCOMPARE(charges.colonnes, Rangees::Vides("Charges").colonnes + QStringList{"Visa"});
        QCOMPARE(En_Textes(charges, "ChargeC1|Visa"), QStringList{"3|vu"});
    }

    void Semesters_And_Periods()
    {
        PetiteEcole ecole;
        const Contexte& contexte = ecole.contexte;
        QVERIFY(!Dates_Tranche(contexte, 7));
        for (const int jour : {13, 14, 16, 19}) {   // from Sunday to Saturday
            ecole.contexte.base.Ecrire("UPDATE Tranche SET Debut=? WHERE Ident=1", {QDate(2026, 9, jour)});
            QCOMPARE(Dates_Tranche(contexte, 1)->debut, QDate(2026, 9, 14));
        }
        ecole.contexte.base.Ecrire("UPDATE Tranche SET Fin='2026-11-30' WHERE Ident=1");
        ecole.contexte.base.Ecrire("UPDATE Tranche SET Debut='2026-12-02' WHERE Ident=2");
        QCOMPARE(Dates_Tranche(contexte, 2)->debut, QDate(2026, 12, 1));   // Monday is of the period before, Tuesday of none
        const QDate mercredi(2026, 12, 30);
        for (const auto& [premier_jour, samedi_a_lundi] : {std::pair(7, 26), {1, 27}, {0, 28}}) {
            ecole.contexte.etablissement.Premier_Jour = premier_jour;
            const Periode semaine = Dates_Periode(contexte, SortePeriode::Semaine, {mercredi, {}}, 1);
            QCOMPARE(semaine.debut, QDate(2026, 12, samedi_a_lundi));
            QCOMPARE(semaine.fin, semaine.debut.addDays(6));   // in the next year
        }
        QStringList titres;
        for (int sorte = 0; sorte <= int(SortePeriode::Ce_Jour); ++sorte)
            titres << Titre_Periode(contexte, SortePeriode(sorte), {{2027, 3, 1}, {2027, 3, 7}}, "Semestre 2");
        QCOMPARE(titres.join(""),
            QString(" - Période Semaine : 01/03/2027 - 07/03/2027 - Période Mois : 01/03/2027 - 07/03/2027 - Période Semestre : Semestre 2"
                    " - Période Année : 2026/2027 - Période Tout Temps - Période Ce Jour : 01/03/2027"));
    }
};

ESSAI(TestLignesRapports)
#include "test_lignes_rapports.moc"
