#pragma once

#include "common/run/Contexte.h"

#include <QWidget>

// Makes a window or a dialog ready, once its controls are built: its name, the captions that data/langue/legendes/<nom>.txt gives
// its controls and its title, the key to its chapter of the manual, and its skin. Captions that are computed are set afterwards.
// `couleurs` and `controles` are those of Habillage::Habiller.
// A dialog that wears no skin, or a window that changes its language or takes its skin from a style, calls Strings::Traduire_Feuille.
void Preparer(QWidget* fenetre, const Contexte& contexte, const QString& nom, const CouleursSkin& couleurs = {}, bool controles = true);
// The same with the skin of Habillage::Habiller_Dialogue.
void Preparer_Dialogue(QWidget* dialogue, const Contexte& contexte, const QString& nom);
