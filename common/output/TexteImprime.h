#pragma once

#include "platform/Page.h"

#include <functional>

// Texts that must fit into their place on paper: they get smaller, are broken in two, and only at last end in dots.

void Prendre_Lettres(Page& page, double taille, bool gras, const QColor& couleur);   // in points

// A line with an Arabic word, or of such a text, reads from the right, whichever name comes first: its groups keep their order, and an
// abbreviated Latin name its stop.
QString Orienter(QString ligne, const QString& texte = {});

// One line in the page's ink, in the middle of the place's height. Gives the width that it takes.
int Imprimer_Ligne(Page& page, const QRect& place, const QString& texte, Qt::Alignment alignement = Qt::AlignHCenter);

// Where a text is broken into two lines as even as can be: behind a blank, a "/" or the "@" of an address. 0 for a single word.
int Position_Coupure(const QString& texte);

// The subject, the teachers or the room of a printed session. An empty one leaves its line blank.
struct LigneCellule
{
    QString texte;
    QColor couleur;
    double taille = 10;   // points, where there is room
    bool gras = false, italique = false;
};

// Called before a text is written, where the ground is not the same all over: gives the ink for its colour at its place.
using Encrier = std::function<QColor(const QColor& couleur, const QRect& place)>;

// The three lines one under the other, centred in a place and clear of the marks that stand in it (`pris`). In a place too low
// for three lines that can be read, they share two lines or one; then their words are cut. Gives how many letters that
// takes, 0 when all stand in full.
int Imprimer_Texte_Cellule(Page& page, const QRect& place, const std::array<LigneCellule, 3>& textes, const std::vector<QRect>& pris,
    bool droite_a_gauche, const Encrier& encrier = {});
