#pragma once

class Contexte;

// Until the timetable tells them, the school's settings are each station's own. Where some were changed here, the user decides for all:
// in the parameters, and where fees are made, which a network offers too.
void Partager_Reglages(Contexte& contexte);
