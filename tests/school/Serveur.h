#pragma once

#include "platform/AccesServeur.h"
#include "platform/Base.h"

// A MariaDB server of the test program's own, started when it is first needed and ended with the program.
// To run a case on both databases:
//
//     void Le_Cas_data() { Serveur::Les_Deux_Bases(); }
//     void Le_Cas()
//     {
//         … open the file of a Banc and fill it …
//         Serveur::Selon_Le_Cas(contexte.base);
namespace Serveur
{
void Les_Deux_Bases();           // the rows "file" and "server"
bool Selon_Le_Cas(Base& base);   // in a row named "… server": Recevoir, and `base` is the copy from now on. Tells whether it did.

// Copies a timetable file to a new database, and sets the program folder and its settings so that programs find it there.
AccesServeur Recevoir(const Base& fichier);

AccesServeur Base_Vide();                   // a new database without tables
void Designer(const AccesServeur& acces);   // writes app_data/SaBrox.php and turns the setting on
}
