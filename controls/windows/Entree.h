#pragma once

class QAbstractButton;
class QWidget;

// In a window that is no dialog, Enter presses the button that has the focus, or else `confirmation` while it can be used.
void Confirmer_Par_Entree(QWidget* fenetre, QAbstractButton* confirmation);
