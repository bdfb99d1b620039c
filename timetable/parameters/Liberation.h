#pragma once

#include "platform/Base.h"

// Takes part-time teachers or rooms out of the stored sessions; the sessions themselves stay.
namespace Liberation
{
void Liberer_Enseignants(Base& base, int tranche);   // those of nature "VACataire", in one semester
void Liberer_Salles(Base& base);                     // every room, in all semesters

int Compter_Vacataires(const Base& base, int tranche);   // sessions that would lose somebody
int Compter_Salles(const Base& base);                    // … or a room
}
