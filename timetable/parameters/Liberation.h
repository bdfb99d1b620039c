#pragma once

#include "platform/Base.h"

// Takes part-time teachers or rooms out of the stored sessions; the sessions themselves stay.
namespace Liberation
{
void Liberer_Enseignants(Base& base, int tranche);   // those of nature "VACataire", in one semester
void Liberer_Salles(Base& base);                     // every room, in all semesters
}
