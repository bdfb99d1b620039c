#pragma once

#include "common/run/Contexte.h"
#include "timetable/main/Commande.h"

// What the program does before its first window: finds out where it runs and where its databases are.
namespace Demarrage
{
inline constexpr int largeur_minimale = 1000;   // pixels of the screen

// On a network share, or when the command line says so, others work with the same file: users log in, and the bar is restricted.
bool Installation_Locale(const Commande& commande, const QString& dossier_programme);

// Defines the source of the timetable file on the first run or when asked for, and that of the interface texts.
// Gives false when there is no file of interface texts.
bool Definir_Sources(const Commande& commande, Reglages& reglages);
}
