#pragma once

#include <QWidget>

#include <functional>

// Runs some work each time a window comes back from another window of its program, which may have changed what it shows.
// Its own dialogs, menus and messages do not count.
void Au_Retour(QWidget* fenetre, std::function<void()> travail);

// The same from another program. Who comes back to a dialog of the window goes on there: what it works on must not change.
void Au_Retour_D_Un_Programme(QWidget* fenetre, std::function<void()> travail);

// Runs some work each time a window becomes the active one, for what other programs and stations may have changed.
void A_Chaque_Activation(QWidget* fenetre, std::function<void()> travail);
