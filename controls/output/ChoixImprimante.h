#pragma once

#include "common/run/Contexte.h"

#include <QPageLayout>

class QWidget;

// Asks for one of the print queues. The choice holds for all programs, and the next time too. With an `orientation`, asks for it as well.
void Choisir_Imprimante(Contexte& contexte, QWidget* fenetre, const QString& titre, QPageLayout::Orientation* orientation = nullptr);
