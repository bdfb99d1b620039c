#pragma once

#include "common/output/Envoi.h"

// Mails a document for a window, and tells how it goes in passing notices. A failure stays in a box until it is read, also when
// every window of the program was closed meanwhile.
void Envoyer_Et_Dire(const Reglages& reglages, const Courriel& courriel, Liaison liaison = Liaison::Chiffree);
