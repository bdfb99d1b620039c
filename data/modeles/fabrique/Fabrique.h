#pragma once

#include "data/modeles/fabrique/Source.h"

// A template as one OpenDocument XML file, from which the office suite makes the other formats.
QByteArray Ecrire_Classeur(const std::vector<Ordre>& ordres, bool arabe);
QByteArray Ecrire_Document(const std::vector<Ordre>& ordres, bool arabe);
