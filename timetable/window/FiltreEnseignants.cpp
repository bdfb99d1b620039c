#include "timetable/window/FiltreEnseignants.h"

QStringList FiltreEnseignants::Chercher(const Base& base) const
{
    QStringList conditions{"1"};
    QVariantList valeurs;
    const auto exiger = [&](const QString& condition, const QString& valeur) {
        conditions << condition;
        valeurs << valeur;
    };
    if (!grade.isEmpty())
        exiger("`Grade`=?", grade);
    if (!statut.isEmpty())
        exiger("`Nature`=?", statut);
    if (!types.empty()) {
        valeurs << tranche;
        for (int type : types)
            valeurs << type;
        const QString places = QStringList(qsizetype(types.size()), "?").join(',');
        conditions << "`Nom` IN (SELECT `Enseignant1` FROM `Emplois` WHERE `Tranche`=? AND `TypeS1` IN (" + places + "))";
    }
    if (departement) {
        conditions << "(`Département`=? OR (? AND COALESCE(`Département`, '')=''))";
        valeurs << departement->trimmed() << neutres;
    }

    QStringList noms;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `Enseignant` WHERE " + conditions.join(" AND ") + " ORDER BY `Nom`", valeurs))
        noms << ligne.Texte(0);
    return noms;
}
