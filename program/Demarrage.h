#pragma once

#include "common/run/Billet.h"
#include "common/run/LigneCommande.h"

// What a program needs before its first window. Each one names only what differs from these values.
struct Demarrage
{
    enum Donnees {
        Sans_Base,            // it opens no timetable
        Fichier,              // always the timetable file
        Fichier_Ou_Serveur,   // the database server when the setting Mysql is on
    };
    enum Acces {
        Jamais,        // nobody logs in; a ticket still tells who works here
        En_Reseau,     // a ticket or a login on a network share, and with "Net" or "/P" on the line
        Sauf_Billet,   // a ticket or a login
        Toujours,      // a login; no ticket replaces it
    };

    bool seule = false;   // a second start ends at once
    Donnees base = Fichier;
    Acces connexion = Jamais;
    std::vector<Utilisateur::Domaine> domaines = {Utilisateur::Normal, Utilisateur::Etendu, Utilisateur::Etudiant};   // who may log in
    bool trois_essais = false;       // the login gives up when its counter shows 0, not one failure later
    bool skin = false;               // while neither the setting nor the line tells
    bool grand_ecran = false;        // refuses a screen of less than 1000 pixels across
    const char* icone = "emplois";   // of its windows, from controls/icones

    // A word of the command line that tells that nobody may be there to answer: what does not stop the start goes to the terminal only.
    const char* sans_temoin = nullptr;

    // The main program can change the timetable and outlives an unreadable one: its window opens the file and asks for the login.
    // It alone takes "RAZ", and "Setup" among other words.
    bool principal = false;
};

// Brings a fresh context to where the first window can be made: language and look, sources, skin, local or network, timetable,
// ticket or login. False when the program shall end, as its user knows; Erreur when it cannot run.
bool Demarrer(Contexte& contexte, const Demarrage& demarrage, const LigneCommande& ligne, const std::optional<Billet>& billet = {});

// Opens the timetable file of the settings, for a program that does so later than its start. Erreur tells the user what to do.
void Ouvrir_Emplois(Contexte& contexte);
