#include "exam/main/Chemins.h"

#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"

#include <QDir>

namespace Vodura
{
Chemins Chemins::Creer_Chemin(const QString& nom_base, int tranche)
{
    const QDir examens(QDir::cleanPath(
        Fichiers::Dossier_Programme() + "/Data/" + nom_base.mid(3) + "/P" + QString::number(tranche == 0 ? 1 : tranche) + "/Examens"));
    const auto faire = [&](const QString& dossier) {
        EcritureSure::Faire_Dossier(examens.filePath(dossier));
        return examens.filePath(dossier);
    };
    return {
        .Chemin_Tmp = faire("Tmp"),
        .Chemin_Dido = faire("Tmp/Dido"),
        .Chemin_Classes = faire("Classes"),
        .Chemin_Enseignants = faire("Enseignants"),
        .Chemin_Salles = faire("Salles"),
        .Chemin_Convocations = faire("Convocations"),
    };
}
}
