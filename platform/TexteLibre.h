#pragma once

#include <QString>

// A text that the user has saved from an editor or an office suite: UTF-8 with or without its mark, UTF-16 with it, or the western or
// the Arabic code page of Windows. The bytes tell which. Throws Erreur when the file cannot be read or is no text.
QString Lire_Texte_Libre(const QString& fichier);
