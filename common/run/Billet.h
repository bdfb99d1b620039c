#pragma once

#include "common/run/Contexte.h"

// What a program tells the one that it starts about its login. The rights of the started program come from here, never from
// a name or a level on its command line.
struct Billet
{
    Utilisateur utilisateur;
    QString emploi;                     // the timetable in which the login was made (Emploi_Ouvert)
    bool Installation_Locale = false;   // as the starting program sees it

    // The full path of the file, or the name of the server's database.
    static QString Emploi_Ouvert(const Contexte& contexte);
    // The text for Programmes::Demarrer; "" while nobody has logged in.
    static QString Emettre(const Contexte& contexte);
    static std::optional<Billet> Lire(const QString& texte);   // nothing for what is no ticket
};
