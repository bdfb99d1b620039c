#pragma once

#include <QString>

// Where a MariaDB server is and how to get in. The password is for the server alone: it is never shown or logged.
struct AccesServeur
{
    QString hote, base, login, mot_de_passe;
    int port = 3306;
    QString autorite = {};   // file with the certificate of whoever vouches for the server; "" for the system's authorities

    // From app_data/<nom>.php of the program folder, whose lines read $host='…'; $login, $mot_de_passe, $Base, $port and $autorite
    // likewise. Other lines are skipped; a later line replaces an earlier one. Throws Erreur.
    static AccesServeur Lire(const QString& nom);
};
