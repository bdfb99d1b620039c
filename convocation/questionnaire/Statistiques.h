#pragma once

#include "convocation/questionnaire/Fiches.h"

namespace Convocation
{
// How the sheets of a class spread over the four answers: a row for each subject, or for each general question.
struct Statistiques
{
    QStringList libelles = {};
    std::vector<std::array<int, niveaux>> Tableau_Stat = {};   // counts, or whole percentages of the sheets
    QStringList textes = {};                                   // of each answer box: "2", " 66%"
    bool pourcentage = false;
    QString observations = {};   // with the general questions: a line for each remark

    // `question` is counted from 1.
    static Statistiques Des_Matieres(const Lignes& fiches, const QStringList& matieres, int question, bool pourcentage);
    static Statistiques Generales(const Lignes& fiches, bool pourcentage);
};
}
