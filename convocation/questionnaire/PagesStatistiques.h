#pragma once

#include "convocation/questionnaire/Graphe.h"
#include "convocation/questionnaire/Questionnaire.h"

#include <QDateTime>

// The statistics on paper.
namespace Convocation
{
// A page of the questionnaire with its figures, their chart and a footer. The window shows this very page.
// `classe` is its name as it is shown.
Feuillet Page_Statistiques(
    const Questionnaire& questionnaire, const QString& classe, int page, const Graphe& graphe, const QDateTime& maintenant);
// The chart alone, under a title.
Page Page_Graphe(const QString& classe, const Graphe& graphe);
}
