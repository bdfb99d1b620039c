#include "timetable/records/Enseignant.h"

EnseignantEditor::EnseignantEditor(Contexte&, const QString&)
{
    setObjectName("Enseignant");
}
