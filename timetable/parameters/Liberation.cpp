#include "timetable/parameters/Liberation.h"

#include "common/sessions/Seine.h"
#include "common/tables/FichiersBase.h"

namespace
{
const QString vacataire = QStringLiteral("%1 COLLATE BINARY IN (SELECT `Nom` FROM `Enseignant` WHERE `Nature`='VACataire')");

// How many sessions hold such a value in one of the columns.
int Compter(const Base& base, const QStringList& colonnes, const QString& condition, const QString& ou, const QVariantList& valeurs)
{
    QStringList conditions;
    for (const QString& colonne : colonnes)
        conditions << condition.arg(Base::Nom(colonne));
    return base.Lire(QStringLiteral("SELECT count(*) FROM `Emplois` WHERE %1 AND (%2)").arg(ou, conditions.join(" OR ")), valeurs)[0]
        .Entier(0);
}
}

int Liberation::Compter_Vacataires(const Base& base, int tranche)
{
    return Compter(base, ColonnesSeance::Enseignants(), vacataire, "`Tranche`=?", {tranche});
}

int Liberation::Compter_Salles(const Base& base)
{
    return Compter(base, ColonnesSeance::Salles(), "%1<>''", "1", {});
}

void Liberation::Liberer_Enseignants(Base& base, int tranche)
{
    FichiersBase::Copier_Securite(base);
    base.Transaction([&] {
        for (const QString& colonne : ColonnesSeance::Enseignants())
            base.Ecrire(QStringLiteral("UPDATE `Emplois` SET %1='' WHERE `Tranche`=? AND ").arg(Base::Nom(colonne))
                    + vacataire.arg(Base::Nom(colonne)),
                {tranche});
    });
}

void Liberation::Liberer_Salles(Base& base)
{
    FichiersBase::Copier_Securite(base);
    QStringList vides;
    for (const QString& colonne : ColonnesSeance::Salles())
        vides << Base::Nom(colonne) + "=''";
    base.Ecrire("UPDATE `Emplois` SET " + vides.join(", "));
}
