#pragma once

#include <Qt>

class Emploi2;

// The keys of the timetable window.
namespace Clavier
{
void Agir(Emploi2& fenetre, int touche, Qt::KeyboardModifiers avec);
}
