#pragma once

#include "platform/Erreur.h"

// What a timetable file needs so that several stations can work in it across a network.
namespace DossierPartage
{
// Teaches SQLite to live with servers that refuse an exclusive lock beside one's own shared lock, and that tell the size of a
// file as it was a moment ago, to ask them for many pages at once, and to leave a journal that other accounts can write. Once a program,
// before the first file is opened.
void Preparer();

// How the folder of a file is mounted.
struct Montage
{
    bool reseau = false;
    QString sans_verrous;   // why stations don't see each other's locks there, "" when they do
};
Montage Situer(const QString& chemin);

Erreur Refus(const QString& chemin, const QString& sans_verrous);

// The same from the text of /proc/self/mountinfo and a device, "0:45".
Montage Lire_Montage(const QString& montages, const QString& appareil);
}
