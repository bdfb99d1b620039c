#pragma once

#include "common/run/Contexte.h"
#include "platform/Courrier.h"

// What goes with a printed week that was written to a file.

// The picture of the screen, as `dossier`/`nom`.jpg and on request as a bitmap too. Throws Erreur.
void Garder_Capture(const QImage& image, const QString& dossier, const QString& nom, bool bmp);

// A message to a teacher that carries the file, still without words. Throws Erreur when his record holds no address.
Courriel Courriel_Pour(const Contexte& contexte, const QString& enseignant, const QString& fichier);

// A path for a notice: it runs from left to right in an Arabic one too.
QString Montrer_Chemin(const QString& chemin);
