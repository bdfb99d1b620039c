#include "timetable/window/Emploi2.h"

Emploi2::Emploi2(Contexte&, bool)
{
    setObjectName("Emploi2");
}
