#pragma once

#include "common/run/Billet.h"
#include "common/run/LigneCommande.h"

// What a program needs before its first window. Each one names only what differs from these values.
struct Demarrage
{
    enum Donnees {
        Sans_Base,            // it works on files of its own choice, or on none
        Fichier,              // always the timetable file
        Fichier_Ou_Serveur,   // the database server when the setting Mysql is on
    };
    enum Acces {
        En_Reseau,   // a ticket or a login on a network share, and with "Net" or "/P" on the line
        Toujours,    // a ticket or a login
    };
    static inline const std::vector<Utilisateur::Domaine> tous = {Utilisateur::Normal, Utilisateur::Etendu, Utilisateur::Etudiant};

    static constexpr char langue_demandee[]
        = "MIRVATE_LANGUE";   // in the environment: that of a command line, for the programs started there

    bool seule = false;   // a second start ends at once
    Donnees base = Fichier;
    // Closed unless it says otherwise: what all share is changed by the staff.
    Acces connexion = En_Reseau;
    std::vector<Utilisateur::Domaine> domaines = {Utilisateur::Etendu};   // who may log in
    bool grand_ecran = false;                                             // refuses a screen of less than 1000 pixels across
    const char* icone = "emplois";                                        // of its windows, from controls/icones

    // Whether the command line tells that nobody may be there to answer: what does not stop the start goes to the terminal only, and the
    // program itself opens the timetable and asks the ticket who has logged in.
    bool (*sans_temoin)(const LigneCommande& ligne) = nullptr;

    // The main program can change the timetable and outlives an unreadable one: its window opens the file and asks for the login.
    // It alone takes "RAZ", and "Setup" among other words.
    bool principal = false;
};

// Brings a fresh context to where the first window can be made: language and look, sources, skin, local or network, timetable,
// ticket or login. False when the program shall end, as its user knows; Erreur when it cannot run.
bool Demarrer(Contexte& contexte, const Demarrage& demarrage, const LigneCommande& ligne, const std::optional<Billet>& billet = {});

// Why a timetable was not opened, after `conseil` on what to do about it; one that is only busy needs none.
QString Expliquer_Refus(const Erreur& erreur, const QString& conseil);

// Opens the timetable file of the settings, for a program that does so later than its start. Erreur tells the user what to do.
void Ouvrir_Emplois(Contexte& contexte);
