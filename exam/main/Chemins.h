#pragma once

#include <QString>

namespace Vodura
{
// Where the exam program writes for the user: the folders of Data/<database>/P<semester>/Examens.
struct Chemins
{
    QString Chemin_Tmp, Chemin_Dido, Chemin_Classes, Chemin_Enseignants, Chemin_Salles, Chemin_Convocations;

    // Makes them. A folder that cannot be made is skipped: who writes there hears of it.
    // `nom_base` is the data source ("MonBrox"), semester 0 counts as 1.
    static Chemins Creer_Chemin(const QString& nom_base, int tranche);
};
}
