#pragma once

#include "platform/Base.h"

// Makes a filled school hard to print: names as long as their columns allow, some without an Arabic form, eight rows a day, a lecture
// that nearly all classes share, a class without sessions, marks with remarks, holidays. Who and what the pictures show ("GL1 A",
// "Haddad", "Labo 2") keep their names.
void Rendre_Difficile(Base& base);

// The week begins on Saturday or on Sunday, and nobody comes on Friday.
void Chomer_Le_Vendredi(Base& base, bool samedi);

// The year of a lycée: three terms.
void Faire_Des_Trimestres(Base& base);
