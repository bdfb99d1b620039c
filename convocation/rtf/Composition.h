#pragma once

#include "convocation/rtf/Lettre.h"
#include "platform/Page.h"

#include <QTextDocument>
#include <QTextFormat>

// Between a letter and the QTextDocument that shows, edits and prints it. The document measures in pixels of the screen.
namespace Convocation
{
inline constexpr qint64 plus_d_octets_images = 400 << 20;   // in memory, for one letter

inline constexpr double interligne_pour_cent = 2.4;   // a letter spaces its lines in 240ths, a document in per cent

double Twips_Par_Pixel();   // of this screen; files count with Twips::par_pixel

enum class Usage { Saisie, Papier };   // text for paper is never typed into, and can be copied out of a PDF

// Throws Erreur when the letter holds more pictures than memory should.
std::unique_ptr<QTextDocument> Composer(const Lettre& lettre, Usage usage = Usage::Saisie);
// The letter as the user has left it.
Lettre Relever(const QTextDocument& document);

// In the place of what is selected.
void Inserer(QTextCursor& curseur, const std::shared_ptr<const Objet>& objet);

// Draws a part of a laid-out document, given in its own pixels, with its corner at a place of the page.
void Imprimer_Plage(
    Page& page, const std::shared_ptr<QTextDocument>& document, const QRectF& partie, const QPoint& coin, double echelle = 1);

// What a letter knows and a QTextDocument does not: its formats carry it along, for Relever.
namespace Propriete
{
enum : int {
    Police = QTextFormat::UserProperty,   // of characters: the face that the file names, which this machine may lack
    Marginal,                             // of a paragraph: its Zone, unless that is the body
    Bords,                                // of a table: the edges of its columns, in the order of its rows' cells
    De_Droite,                            // of a table: its columns are reversed
    Hauteur,                              // of a cell: the least height of its row
    Marge,                                // of a cell
};
inline constexpr int Ressource_Objet = QTextDocument::UserResource;
QUrl Adresse_Objet(const QString& nom_image);
}
}

Q_DECLARE_METATYPE(std::shared_ptr<const Convocation::Objet>)
