#include "common/tables/TitreTable.h"

#include "common/tables/Schema.h"
#include "platform/Traduction.h"

QString Titre_Table(const QString& table)
{
    for (const Schema::Table& modele : Schema::Tables())
        if (Base::Egaux(modele.nom, table))
            return Traduit(qUtf8Printable(modele.titre));
    return table;
}
