#pragma once

#include "common/run/LigneCommande.h"
#include "platform/Base.h"

namespace Import
{
// What the command line asks for: "Table=Enseignants ^Nom|^Prénom|", or nothing.
struct Commande
{
    bool libre = false;       // the user chooses the table
    QString Table_Commande;   // the word after "Table="
    QStringList titres;       // of the destination grid, while it has no table

    static Commande Lire(const LigneCommande& ligne);
};

// The tables that can be filled, spelled as the database has them. The users and their rights are not among them.
QStringList Tables_Offertes(const Base& base);

// The table that a caller's word or a name in any letter case stands for; "" when it is none of those offered.
QString Table_Du_Mot(const Base& base, const QString& mot);
}
