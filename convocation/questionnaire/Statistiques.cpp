#include "convocation/questionnaire/Statistiques.h"

#include "platform/Traduction.h"

namespace Convocation
{
namespace
{
QString Nom_Range(const QString& matiere)
{
    return Base::Plier(matiere.left(lettres_matiere));
}

// Where a sheet holds the answers for each subject, -1 for nowhere. That is the subject's own rank, unless the class has gained
// or lost a subject since the sheet was entered: then the names that the sheet keeps tell.
std::vector<int> Rangs_Dans(const Ligne& fiche, const QStringList& matieres)
{
    QStringList rangees, actuelles;
    for (int i = 1; i <= plus_de_matieres; ++i)
        rangees << Nom_Range(fiche.Texte("Mat" + QString::number(i)));
    for (const QString& matiere : matieres)
        actuelles << Nom_Range(matiere);
    std::vector<int> rangs;
    for (int rang = 0; rang < actuelles.size(); ++rang) {
        const bool a_sa_place = rang < plus_de_matieres
            && (rangees[rang] == actuelles[rang] || (!rangees.contains(actuelles[rang]) && !actuelles.contains(rangees[rang])));
        rangs.push_back(a_sa_place ? rang : int(rangees.indexOf(actuelles[rang])));
    }
    return rangs;
}

// From counts to what is shown. `sans_fiche` stands for the percentage of no sheet at all.
void Chiffrer(Statistiques& statistiques, int fiches, const QString& sans_fiche)
{
    for (auto& rangee : statistiques.Tableau_Stat) {
        for (int& nombre : rangee) {
            if (statistiques.pourcentage && fiches > 0)
                nombre = int(double(nombre) / fiches * 100);
            statistiques.textes << (!statistiques.pourcentage ? QString::number(nombre)
                    : fiches > 0                              ? QStringLiteral(" %1%").arg(nombre)
                                                              : sans_fiche);
        }
    }
}
}

Statistiques Statistiques::Des_Matieres(const Lignes& fiches, const QStringList& matieres, int question, bool pourcentage)
{
    Statistiques statistiques{.libelles = matieres, .pourcentage = pourcentage};
    statistiques.Tableau_Stat.resize(size_t(matieres.size()));
    for (const Ligne& fiche : fiches) {
        const std::vector<int> rangs = Rangs_Dans(fiche, matieres);
        for (size_t j = 0; j < rangs.size(); ++j) {
            const int reponses = rangs[j] < 0 ? 0 : fiche.Entier("Rep" + QString::number(rangs[j] + 1));
            for (int niveau = 1; niveau <= niveaux; ++niveau)
                statistiques.Tableau_Stat[j][size_t(niveau - 1)] += Reponse_Cochee(reponses, question, niveau);
        }
    }
    Chiffrer(statistiques, fiches.Nombre(), {});
    return statistiques;
}

Statistiques Statistiques::Generales(const Lignes& fiches, bool pourcentage)
{
    Statistiques statistiques{
        .libelles = {Traduit("Appréciation des Equipements"), Traduit("Services Administratifs"), Traduit("Qualité Globale")},
        .pourcentage = pourcentage,
    };
    statistiques.Tableau_Stat.resize(size_t(statistiques.libelles.size()));
    QStringList remarques;
    for (const Ligne& fiche : fiches) {
        for (int bit = 0; bit < niveaux * statistiques.libelles.size(); ++bit)
            statistiques.Tableau_Stat[size_t(bit / niveaux)][size_t(bit % niveaux)] += Bit_Actif(fiche.Entier("xCheck"), bit);
        if (const QString remarque = fiche.Texte("Observ").simplified(); !remarque.isEmpty())
            remarques << remarque;
    }
    statistiques.observations = remarques.join('\n');
    Chiffrer(statistiques, fiches.Nombre(), " 0%");
    return statistiques;
}
}
