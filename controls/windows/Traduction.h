#pragma once

#include "common/run/Contexte.h"

// Captions of windows from the language file.
namespace Strings
{
// Gives every control, menu and action of a window its caption in the language of the interface. They are found by
// objectName ("Label1(3)" in an array), the rows by the window's own objectName. A row that names the window itself
// is its title; one that names a page of tabs is the tab's caption. Throws Erreur when the file cannot be read.
void Traduire_Feuille(const Contexte& contexte, QWidget* feuille);

// Only the tooltips, for a window that keeps its own captions in French. Their rows begin with a question mark: "?Command1".
void Poser_Bulles(const Contexte& contexte, QWidget* feuille);
}
