#include "timetable/parameters/Emploi.h"

Emploi::Emploi(Contexte&)
{
    setObjectName("Emploi");
}
