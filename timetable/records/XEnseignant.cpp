#include "timetable/records/XEnseignant.h"

XEnseignant::XEnseignant(Contexte&, const QString&)
{
    setObjectName("XEnseignant");
}
