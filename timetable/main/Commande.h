#pragma once

#include <QString>

#include <optional>

// The words of the program's own command line. Each is matched whole and without regard to case: "Client planete" is no "Net".
struct Commande
{
    std::optional<bool> Skin;   // "Skin", "NoSkin"
    bool RAZ = false;           // forget every setting
    bool Net = false;           // a network installation, wherever the program lies
    bool Setup = false;         // take the timetable file of the program folder again
    bool P = false;             // "/P": ask for the login on a local installation too
    bool Server = false;        // wait for another station to join
    QString Client;             // join the station of this name

    static Commande Lire(const QString& ligne);
};
