#pragma once

#include "common/run/Contexte.h"

#include <QWidget>

// How the windows of the suite come to their skin: at their opening when skins are on, else with F12.
namespace Habillage
{
// To be called at the end of a window's constructor. Its skin has the colours of the timetable window while windows follow that
// one, else `couleurs`. Without `controles` what lies in the window keeps its look.
void Habiller(QWidget* fenetre, const Contexte& contexte, const CouleursSkin& couleurs = {}, bool controles = true);

// A dialog that follows the window it belongs to, while windows follow. Its controls keep their look, and its frame offers no settings.
void Habiller_Dialogue(QWidget* dialogue, const Contexte& contexte);

// The timetable window: the colours of its style are those that the others may follow.
void Habiller_Emploi(QWidget* fenetre, Contexte& contexte, const QString& fichier_skin, bool rattrapages);
// … when another style is chosen while it is open.
void Rhabiller_Emploi(QWidget* fenetre, const QString& fichier_skin, bool rattrapages);

// Gives a window that wears a skin the colours of the timetable window, while windows follow it.
void Concorder(QWidget* fenetre, const Contexte& contexte);
// … now, and whenever the skin of `emplois` changes.
void Suivre(QWidget* fenetre, const QWidget* emplois, const Contexte& contexte);

// The colours of the skin that a window wears, if it does; and other ones for it.
std::optional<CouleursSkin> Couleurs_Portees(const QWidget* fenetre);
void Teinter(QWidget* fenetre, const CouleursSkin& couleurs);

// The editors of tables.
inline const CouleursSkin Fiches{0.09f, 0.32f, true};
}
