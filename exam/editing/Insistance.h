#pragma once

#include "common/run/Textes.h"
#include "exam/editing/Edition.h"

class QWidget;

namespace Vodura
{
// Runs an edit and tells the user what it objects to. Where he may insist he is asked, and the edit is run once more.
Effet Tenter(QWidget* fenetre, const std::function<Effet(bool insiste)>& edit);
}
