#pragma once

#include <QImage>

#include <memory>

namespace Convocation
{
// A picture in a letter, which may stand for an embedded file. Its bytes stay as they were read, so that saving loses nothing.
struct Objet
{
    QByteArray genre;   // the RTF word of its format: "pngblip", "jpegblip", "dibitmap0", "wmetafile8", "emfblip"
    QByteArray octets;
    QSize taille = {};         // twips
    QByteArray classe = {};    // of the embedded file: "Package"
    QByteArray contenu = {};   // that file, as an OLE stream

    // Files measure a drawing in hundredths of a millimetre, any other picture in pixels.
    double Twips_Par_Point() const;

    // Null when it is damaged, huge, or a drawing of lines.
    QImage Image() const;

    // Without a size, that of its pixels on a screen, or as much of it as the page holds.
    static std::shared_ptr<const Objet> De_Image(const QImage& image, QSize taille = {});
    // A picture shows as itself; any other file as a plate with its name.
    static std::shared_ptr<const Objet> De_Fichier(const QString& nom, const QByteArray& octets);
};
}
