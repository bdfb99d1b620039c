#include "timetable/parameters/Liberation.h"

#include "common/sessions/Seine.h"

void Liberation::Liberer_Enseignants(Base& base, int tranche)
{
    base.Transaction([&] {
        for (const QString& colonne : ColonnesSeance::Enseignants())
            base.Ecrire(QStringLiteral("UPDATE `Emplois` SET %1='' WHERE `Tranche`=?"
                                       " AND %1 COLLATE BINARY IN (SELECT `Nom` FROM `Enseignant` WHERE `Nature`='VACataire')")
                            .arg(Base::Nom(colonne)),
                {tranche});
    });
}

void Liberation::Liberer_Salles(Base& base)
{
    QStringList vides;
    for (const QString& colonne : ColonnesSeance::Salles())
        vides << Base::Nom(colonne) + "=''";
    base.Ecrire("UPDATE `Emplois` SET " + vides.join(", "));
}
