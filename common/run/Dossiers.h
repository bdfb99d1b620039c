#pragma once

#include "platform/Reglages.h"

// Where the suite writes for the user: one branch of Data/ for each database, semester and mode.
struct Dossiers
{
    QString Chemin_Donnees, Chemin_Periode, Chemin_Classes, Chemin_Enseignants, Chemin_Salles, Chemin_Backup, Chemin_Presences,
        Chemin_Notes_Classes, Chemin_Notes_Enseignants, Chemin_Charges, Chemin_Excel, Chemin_Photos_Enseignants, Chemin_Photos_Etudiants;

    // What is written for one semester, whichever one the main program shows. `nom_base` is the data source ("MonBrox"), semester 0
    // counts as 1.
    static QString Situer_Periode(const QString& nom_base, int tranche);

    // Makes the branch, parents first, and tells the other programs where it is. A folder that cannot be made is skipped:
    // who writes there hears of it.
    static Dossiers Creer_Chemin(const QString& nom_base, int tranche, bool rattrapages, Reglages& reglages);
};
