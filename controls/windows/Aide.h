#pragma once

#include "common/run/Contexte.h"

class QWidget;

// The manual in the language of the interface, in a window of our own: chapters, and a field that keeps those in which a word stands.
// Throws Erreur when the program folder has none.

// At the chapter that tells of `montree`; at the first one when there is none.
void Ouvrir_Aide(const Contexte& contexte, QWidget* fenetre, const QWidget* montree);
// At the chapter on one subject ("courrier"), or at the first one.
void Ouvrir_Chapitre(const Contexte& contexte, QWidget* fenetre, const QString& sujet = {});
// A small "?" in the corner of a named window opens the manual at its chapter, and so do Shift+F1, and F1 where it does nothing else.
// Strings::Traduire_Feuille does it for every window that gets its captions there.
void Lier_Aide(const Contexte& contexte, QWidget* fenetre);
