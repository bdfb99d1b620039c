#include "timetable/main/MainFrm.h"

MainFrm::MainFrm(Contexte& contexte) : contexte(contexte)
{
    setObjectName("MainFrm");
    setWindowTitle(contexte.etablissement.Nom);
}
