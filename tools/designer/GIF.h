#pragma once

#include <QImage>

#include <optional>

// Qt reads GIF but cannot write it.
namespace Createur::GIF
{
// The picture as a GIF file; its pixels of the colour `transparente` let the ground show through. Besides 125 fixed colours the
// file holds the 130 most frequent ones of the picture, so a plain picture comes back exactly.
QByteArray SaveGIF(const QImage& image, std::optional<QRgb> transparente = {});
}
