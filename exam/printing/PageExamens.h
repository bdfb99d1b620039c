#pragma once

#include "common/output/PageSemaine.h"
#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// What the user has set or typed around the shown exams.
struct TourExamens
{
    QString titre = {};                        // "" for that of the exams
    QString message = {};                      // the free line under it
    std::optional<QString> departement = {};   // code of the one that the lists are narrowed to
    QDateTime maintenant = QDateTime::currentDateTime();
};

// The shown week on one landscape sheet, as it stands in the cells.
Page Imprimer_Examens(const Contexte& contexte, const ExamensMontres& emploi, const Affichage& affichage, const TourExamens& tour);
}
