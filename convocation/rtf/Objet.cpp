#include "convocation/rtf/Objet.h"

#include "convocation/rtf/Lettre.h"
#include "platform/Twips.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QtEndian>

namespace Convocation
{
namespace
{
constexpr qint64 plus_de_pixels = 40'000'000;
constexpr QSize plus_fine(2400, 3400);   // 300 dots an inch on a whole page

QImage Decoder(QByteArray octets, const QByteArray& format = {})
{
    QBuffer tampon(&octets);
    QImageReader lecteur(&tampon, format);
    lecteur.setAutoTransform(true);
    const QSize taille = lecteur.size();
    if (taille.isEmpty() || qint64(taille.width()) * taille.height() > plus_de_pixels)
        return {};
    const QImage image = lecteur.read();
    return taille.boundedTo(plus_fine) == taille || image.isNull() ? image
                                                                   : image.scaled(plus_fine, Qt::KeepAspectRatio, Qt::SmoothTransformation);
}

QByteArray Entier(qsizetype valeur)
{
    QByteArray octets(4, 0);
    qToLittleEndian(quint32(valeur), octets.data());
    return octets;
}

// A bitmap without the head that a file of it has.
QImage Decoder_Bitmap(const QByteArray& bitmap)
{
    return Decoder("BM" + Entier(14 + bitmap.size()) + Entier(0) + Entier(0) + bitmap, "bmp");
}

// Simple word processors wrap every picture in a metafile whose one drawing order holds a bitmap.
QImage Decoder_Metafichier(const QByteArray& octets)
{
    constexpr qsizetype tete = 18;
    constexpr std::pair<quint16, qsizetype> ordres[] = {{0x0F43, 28}, {0x0B41, 26}, {0x0940, 22}};   // and where their bitmap begins
    for (qsizetype place = tete; place + 6 <= octets.size();) {
        const qsizetype longueur = 2 * qsizetype(qFromLittleEndian<quint32>(octets.constData() + place));
        if (longueur < 6)
            break;
        for (const auto& [ordre, debut] : ordres)
            if (qFromLittleEndian<quint16>(octets.constData() + place + 4) == ordre && longueur > debut)
                return Decoder_Bitmap(octets.mid(place + debut, longueur - debut));
        place += longueur;
    }
    return {};
}

// The form in which word processors carry a file of any kind.
QByteArray Empaqueter(const QString& nom, const QByteArray& fichier)
{
    const QByteArray titre = nom.toLatin1() + '\0', classe = QByteArray("Package") + '\0';
    const QByteArray paquet = QByteArray("\2\0", 2) + titre + titre + Entier(0x30000) + Entier(titre.size()) + titre
        + Entier(fichier.size()) + fichier + QByteArray(2, 0);
    return Entier(0x501) + Entier(2) + Entier(classe.size()) + classe + Entier(0) + Entier(0) + Entier(paquet.size()) + paquet
        + Entier(0x501) + Entier(0);
}

constexpr int finesse_plaque = 3;   // dots a pixel

QImage Plaque(const QString& nom)
{
    QFont police(QStringList{"Inter", "Noto Sans Arabic UI"});
    police.setPixelSize(12 * finesse_plaque);
    const QFontMetrics mesures(police);
    const QString texte = mesures.elidedText(nom, Qt::ElideMiddle, 300 * finesse_plaque);
    QImage image(mesures.horizontalAdvance(texte) + 20 * finesse_plaque, 26 * finesse_plaque, QImage::Format_RGB32);
    image.fill(QColor(0xE8ECF2));
    QPainter peintre(&image);
    peintre.setFont(police);
    peintre.setPen(QPen(QColor(0x003C73), 2 * finesse_plaque));
    peintre.drawRect(image.rect());
    peintre.drawText(image.rect(), Qt::AlignCenter, texte);
    return image;
}
}

double Objet::Twips_Par_Point() const
{
    return genre.startsWith("wmetafile") || genre == "emfblip" ? Twips::par_pouce / 2540.0 : Twips::par_pixel;
}

QImage Objet::Image() const
{
    if (genre == "pngblip" || genre == "jpegblip")
        return Decoder(octets, genre == "pngblip" ? "png" : "jpeg");
    if (genre.startsWith("dibitmap"))
        return Decoder_Bitmap(octets);
    return genre.startsWith("wmetafile") ? Decoder_Metafichier(octets) : QImage();
}

std::shared_ptr<const Objet> Objet::De_Image(const QImage& image, QSize taille)
{
    constexpr QSize page = plus_grande_image - QSize(60, 0);
    if (taille.isEmpty())
        taille = image.size() * Twips::par_pixel;
    Objet objet{.genre = "pngblip", .octets = {}, .taille = taille.scaled(taille.boundedTo(page), Qt::KeepAspectRatio)};
    QBuffer tampon(&objet.octets);
    image.save(&tampon, "png");
    return std::make_shared<const Objet>(std::move(objet));
}

std::shared_ptr<const Objet> Objet::De_Fichier(const QString& nom, const QByteArray& octets)
{
    if (const QImage image = Decoder(octets); !image.isNull())
        return De_Image(image);
    const QImage plaque = Plaque(nom);
    Objet objet = *De_Image(plaque, plaque.size() * (Twips::par_pixel / finesse_plaque));
    objet.classe = "Package";
    objet.contenu = Empaqueter(nom, octets);
    return std::make_shared<const Objet>(std::move(objet));
}
}
