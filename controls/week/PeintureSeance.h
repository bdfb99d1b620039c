#pragma once

#include "common/look/DispositionSeance.h"

class QPainter;

// What a cell shows besides its session.
struct EtatSeance
{
    bool selectionnee = false;
    bool focus = false;
    bool glissee = false;   // half strength, while its outline follows the pointer
    Icone icone = Icone::Aucune;

    bool operator==(const EtatSeance&) const = default;
};

// Paints a cell without a widget: on the screen, into a picture or on paper. `place` is in pixels and need not be whole.
void Peindre(QPainter& peintre, const QRectF& place, const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat = {});
// The same with a layout that was made before.
void Peindre(QPainter& peintre, const QRectF& place, const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat,
    const DispositionSeance& disposition);

void Peindre_Marque(QPainter& peintre, const QRect& place, Icone icone);

// The whole pixels that a place covers.
QRect Pixels(const QRectF& place);
