#pragma once

#include "common/sessions/Semaine.h"
#include "platform/Page.h"

// The small signs of a printed session. Each leaves the page's ink as it was.

// An area in one colour with an edge in another; an invalid colour leaves that one out.
void Imprimer_Plaque(Page& page, const QRect& cadre, int rayon, const QColor& fond, const QColor& bord = {}, int epaisseur = 1);

// A short name in white on a rounded plate, as wide and as dark as the name needs. `coin` is its lower right corner. Gives its place.
QRect Imprimer_Pastille(Page& page, const QPoint& coin, int hauteur, const QString& nom, QRgb couleur);

QPolygon Etoile(const QPoint& centre, int rayon);   // with five points

// The letter of a week, white on a dark tag.
void Imprimer_Lettre_Semaine(Page& page, const QRect& cadre, const QString& lettre);

// A refusal, a wish, a pedagogical day, an absence or a session not held, in the shape that it has on the screen.
void Imprimer_Icone(Page& page, const QRect& cadre, Icone icone, bool noir_blanc);
