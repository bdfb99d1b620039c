#pragma once

#include "common/run/Textes.h"

// The names of the texts in data/langue/numerotes.txt: textes.Texte(Numerote::Salle).
// Include this in source files only, so that a new name rebuilds little.
enum class Numerote : int {
    // The statistics panel
    Erreur_Impression = 8,
    Le_Fichier = 12,
    Est_Enregistre = 13,
    Statistiques = 17,
    Rangee = 28,
    Occupation_Du = 29,

    // The timetable window
    Titre_Enregistrer = 1,
    Enregistrer_Modifications = 2,
    Enlever_Marque = 3,
    Poser_Marque = 4,
    Emploi_Du_Temps = 5,
    Absences_Rattrapages = 6,
    Message_Au_Dessus = 14,
    Titre_Message = 15,
    Copie_Inutilisable = 18,

    // Lists of loads and presences
    Titre_Charges = 10,
    Periode = 32,
    Dont = 33,
    Apres_C = 34,
    Apres_TD = 35,
    Apres_TP = 36,
    Equivalent = 37,
    Charge_Supplementaire = 39,
    Montant = 40,
    Apres_Montant = 41,
    Seance = 49,
    Charge = 50,   // every line of sums begins with it
    Semestre_Abrege = 51,
    Heures_De = 52,
    Ponderees = 65,

    // Attendance
    Gestes_Absences = 60,
    Gestes_Rattraper = 61,
    Gestes_Rattrapage = 62,
    Gestes_Dans_La_Classe = 63,
    Geste_Case_Libre = 58,
    Geste_Presence = 59,
    Geste_Non_Tenue = 66,
    Geste_Retirer_Absence = 67,
    Banniere_Appel = 68,
    Banniere_Retard = 69,
    Deja_Present = 70,
    Deja_Absent = 71,
    Sans_Enseignant = 72,
    Sans_Salle = 73,
    Part_Sans_Seance = 74,
    Retrait_Interdit = 75,
    Retard_Change = 76,
    Personne_Coche = 77,

    // The session entry dialog
    Toute_La_Classe = 100,
    Deux_Groupes = 101,
    Trois_Groupes = 102,
    Semaines_Impaires = 103,
    Toutes_Les_Semaines = 104,
    Groupe_1 = 105,
    Classe = 106,
    Enseignant = 107,
    Salle = 108,
    Semaines_Paires = 110,
    Changer_Criteres = 111,
    Groupe_2 = 112,
    Groupe_3 = 113,
};
