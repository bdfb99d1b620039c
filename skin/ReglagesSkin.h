#pragma once

#include "common/look/FichierStyle.h"

// What a user chose for the skin of one window, and the small text file that keeps it between two sessions.
struct ReglagesSkin : FichierStyle::ReglagesPeau
{
    // Where the settings of a window are saved; Nom is "" while there are none.
    static QString GetNom(const QString& fenetre, bool partage = Sur_Partage());
    static QString Nom(const QString& fenetre, bool partage = Sur_Partage());
    static bool Sur_Partage();   // the program folder is everybody's: each user keeps his skins with his own settings

    // Takes over the ten lines at the top of a file, which may be a style's. Throws Erreur at the first line that tells no
    // usable value: what stands before it is taken, the rest stays.
    void Lire(const QString& chemin);
    void Ecrire(const QString& chemin) const;
};
