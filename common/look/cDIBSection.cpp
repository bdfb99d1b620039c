#include "common/look/cDIBSection.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"

#include <QPainter>
#include <QtEndian>

#include <cmath>

namespace
{
uchar Octet(float valeur)
{
    return uchar(std::clamp(std::nearbyint(valeur), 0.f, 255.f));
}

template <typename T>
void Ajouter(QByteArray& octets, T valeur)
{
    valeur = qToLittleEndian(valeur);
    octets.append(reinterpret_cast<const char*>(&valeur), sizeof valeur);
}

constexpr int entete = 58;   // 14 bytes of file header, 40 of bitmap header, one colour
}

bool cDIBSection::Create(int largeur, int hauteur)
{
    image = QImage(largeur, hauteur, QImage::Format_BGR888);
    image.fill(Qt::black);
    return !image.isNull();
}

void cDIBSection::CreateFromPicture(const QImage& source)
{
    if (Create(source.width(), source.height()))
        LoadPictureBlt(source);
}

void cDIBSection::LoadPictureBlt(const QImage& source, const QPoint& coin)
{
    const QImage partie = source.copy(QRect(coin, image.size()) & source.rect()).convertToFormat(QImage::Format_BGR888);
    for (int y = 0; y < partie.height(); ++y)
        std::copy_n(partie.constScanLine(y), 3 * partie.width(), image.scanLine(y));
}

void cDIBSection::PaintPicture(QPainter& peintre, const QPoint& coin) const
{
    peintre.drawImage(coin, image);
}

void cDIBSection::SavePicture(const QString& fichier) const
{
    const int taille = BytesPerScanLine() * Height();
    QByteArray octets("BM");
    octets.reserve(entete + taille);
    for (quint32 champ : {quint32(taille + entete), 0u, quint32(entete), 40u, quint32(Width()), quint32(Height())})
        Ajouter(octets, champ);
    Ajouter(octets, quint16(1));    // planes
    Ajouter(octets, quint16(24));   // bits a pixel
    Ajouter(octets, quint32(0));    // not compressed
    Ajouter(octets, quint32(taille));
    octets.append(entete - octets.size(), '\0');
    for (int y = 0; y < Height(); ++y) {
        octets.append(reinterpret_cast<const char*>(Rangee(y)), 3 * Width());
        octets.append(BytesPerScanLine() - 3 * Width(), '\0');
    }
    Fichiers::Ecrire(fichier, octets);
}

cDIBSection cDIBSection::Resample(int hauteur, int largeur) const
{
    if (hauteur == Height() && largeur == Width())
        return *this;
    if (Width() < 2 || Height() < 2)
        throw Erreur(QStringLiteral("L'image est trop petite pour changer de taille."));
    cDIBSection copie(largeur, hauteur);
    const auto pas_x = float(double(Width() - 1) / largeur), pas_y = float(double(Height() - 1) / hauteur);
    for (int y = 0; y < copie.Height(); ++y) {
        const float fy = pas_y * float(y), ty = fy - std::floor(fy);
        const uchar *bas = Rangee(int(fy)), *haut = Rangee(int(fy) + 1);
        uchar* pixel = copie.Rangee(y);
        for (int x = 0; x < largeur; ++x) {
            const float fx = pas_x * float(x), tx = fx - std::floor(fx);
            for (int i = 3 * int(fx), fin = i + 3; i < fin; ++i) {
                const float gauche = std::nearbyint((1 - ty) * bas[i] + ty * haut[i]);
                const float droite = std::nearbyint((1 - ty) * bas[i + 3] + ty * haut[i + 3]);
                *pixel++ = Octet((1 - tx) * gauche + tx * droite);
            }
        }
    }
    return copie;
}
