#pragma once

#include "common/run/Contexte.h"

class QWidget;

// Opens the manual in the language of the interface: in the desktop's PDF viewer, or without one in a window of our own.
// Throws Erreur when the program folder has no manual.
void Ouvrir_Aide(const Contexte& contexte, QWidget* fenetre);
// The manual at the chapter on one subject ("courrier"), in our own window: a PDF viewer cannot be told where to open.
void Ouvrir_Chapitre(const Contexte& contexte, QWidget* fenetre, const QString& sujet);
// The manual in our own window, with a field that keeps the chapters in which a word stands.
void Chercher_Aide(const Contexte& contexte, QWidget* fenetre);
