#include "tools/studies/Reconstruction.h"

#include "common/school/Tranches.h"
#include "common/sessions/Seine.h"
#include "platform/Nombres.h"

#include <set>

namespace Etudes
{
namespace
{
// The weekly sessions that so many hours stand for: hours of a semester, or in the last three lines of a week.
struct Rythme
{
    std::vector<double> heures;
    int NombreSS;
    bool TSemaine;
    int minutes;
};

// clang-format off
const Rythme rythmes[] = {
    // hours           sessions  every week  minutes
    {{20, 21, 22.5},   1,        true,        90},
    {{10, 10.5, 11.5}, 1,        false,       90},
    {{30, 31.5, 34},   2,        true,        60},
    {{40, 42, 45},     2,        true,        90},
    {{14},             1,        true,        60},
    {{28},             1,        true,       120},
    {{56},             2,        true,       120},
    {{7},              1,        false,       60},
    {{1.5},            1,        true,        90},
    {{0.75},           1,        false,       90},
    {{3},              2,        true,        90},
};
// clang-format on

// A column of the primary plan, and the type of its sessions.
const std::pair<const char*, const char*> genres[] = {{"Cours", "C"}, {"TD", "TD"}, {"TP", "TP"}, {"CI", "CI"}};

constexpr double heures_depuis_emploi = 15;

const Rythme* Rythme_De(double heures)
{
    const auto rythme = std::ranges::find_if(rythmes, [&](const Rythme& r) { return std::ranges::count(r.heures, heures) > 0; });
    return rythme == std::end(rythmes) ? nullptr : rythme;
}

Cellules Nouvelle(const LigneEtude& ligne, const QString& type)
{
    Cellules cellules = En_Cellules(ligne, {});
    cellules[Col::Type] = type;
    return cellules;
}
}

Reconstruction Depuis_Dido_Primaire(const Base& base, const Filtre& filtre)
{
    Reconstruction plan;
    for (const Ligne& module : base.Lire("SELECT * FROM `Pl_Et_Prim` ORDER BY rowid")) {
        if (!filtre.Retient(module.Texte("Catégorie"), module.Entier("Tranche")))
            continue;
        for (const auto& [colonne, type] : genres) {
            const double heures = module.Reel(colonne);
            if (const Rythme* rythme = Rythme_De(heures)) {
                const LigneEtude ligne{
                    .Tranche = module.Entier("Tranche"),
                    .Categorie = module.Texte("Catégorie"),
                    .Module = module.Texte("Module"),
                    .NombreSS = rythme->NombreSS,
                    .TSemaine = rythme->TSemaine,
                    .Duree = QString::number(rythme->minutes),
                    .Enseignants = {module.Texte("Enseignant0"), module.Texte("Enseignant1")},
                };
                plan.lignes.push_back(Nouvelle(ligne, type));
            } else if (heures != 0) {
                plan.ecartes << QStringList{module.Texte("Module"), type, Nombres::Montrer(heures)}.join(' ');
            }
        }
    }
    return plan;
}

// Block by block. Sessions are not counted: what comes again, in whichever semester, makes no second line. Nor does its shorter copy in
// Ramadan.
Reconstruction Depuis_Emploi(const Base& base, const QString& classe, const Filtre& filtre, const TypesSeance& types)
{
    const Lignes stockees = base.Lire("SELECT " + ColonnesSeance::Liste()
            + " FROM `Emplois` WHERE `Classe`=? AND NOT EXISTS (SELECT * FROM `Tranche` t WHERE t.`Ident`=`Emplois`.`Tranche` AND t.`Tranche`=?)"
              " ORDER BY rowid",
        {classe, Tranches::ramadan});
    Reconstruction plan;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        std::set<QStringList> vues;
        for (const Ligne& stockee : stockees) {
            const Seine seine = ColonnesSeance::Lire(stockee);
            const QString &matiere = seine.Matiere(bloc), &duree = seine[Seine::Duree];
            const QStringList genre{Base::Plier(matiere), seine[Seine::Type], seine[Seine::Code], duree};
            if (matiere.trimmed().isEmpty() || !vues.insert(genre).second)
                continue;
            const Partie& premiere = seine.Forme().parties[0];
            const LigneEtude ligne{
                .Tranche = filtre.periode,
                .Categorie = filtre.categorie,
                .Module = matiere,
                .TSemaine = premiere.semaine == 0,
                .Groupes = premiere.semaine == 0 && premiere.groupe > 0,
                .Heures = heures_depuis_emploi,
                .Duree = duree,
            };
            plan.lignes.push_back(Nouvelle(ligne, types[seine.Numero_Type()].nom));
        }
    }
    return plan;
}
}
