#pragma once

#include <QStringList>

// What `Sceau` holds of a row of `Charges`, as SQL: a sum over its figures. A program that doesn't know this column changes them and leaves
// it.
inline QString Sceau_Charge()
{
    QStringList termes;
    for (const char* colonne : {"Somme", "ChargeDue", "ChargeSupC", "ChargeSupTD", "ChargeSupTP", "ChargeTC", "ChargeTTD", "ChargeTTP",
             "ChargeC1", "ChargeTD1", "ChargeTP1", "ChargeC2", "ChargeTD2", "ChargeTP2"})
        termes << QStringLiteral("%1*coalesce(`%2`, 0)").arg(termes.size() + 1).arg(colonne);
    return termes.join('+');
}
