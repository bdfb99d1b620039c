#include "platform/Page.h"

#include "platform/DocumentPdf.h"
#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Outil.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"

#include <QBuffer>
#include <QDataStream>
#include <QDir>
#include <QFileInfo>
#include <QPainter>
#include <QtEndian>

namespace
{
constexpr int points_image = 150;

// 24 bits in three planes. A byte that repeats, or looks like a count, stands behind its count.
QByteArray En_Pcx(const QImage& image)
{
    const int largeur = image.width(), pas = largeur + largeur % 2;
    QByteArray octets(128, 0);
    octets.replace(0, 4, QByteArray("\x0a\x05\x01\x08", 4));
    const auto Noter = [&](int place, int valeur) { qToLittleEndian(quint16(valeur), octets.data() + place); };
    Noter(8, largeur - 1);
    Noter(10, image.height() - 1);
    Noter(12, points_image);
    Noter(14, points_image);
    octets[65] = 3;
    Noter(66, pas);
    Noter(68, 1);
    for (int y = 0; y < image.height(); ++y) {
        const auto* ligne = reinterpret_cast<const QRgb*>(image.constScanLine(y));
        for (const int decalage : {16, 8, 0}) {
            const auto Octet = [&](int x) { return uchar(x < largeur ? ligne[x] >> decalage : 0); };
            for (int x = 0; x < pas;) {
                const uchar valeur = Octet(x);
                int nombre = 1;
                while (nombre < 63 && x + nombre < pas && Octet(x + nombre) == valeur)
                    ++nombre;
                if (nombre > 1 || valeur >= 0xc0)
                    octets += char(0xc0 | nombre);
                octets += char(valeur);
                x += nombre;
            }
        }
    }
    return octets;
}

// 24 bits, one strip, nothing compressed. The pixels stand before the directory.
QByteArray En_Tif(const QImage& image)
{
    enum Type : quint16 { Court = 3, Long = 4, Fraction = 5 };
    struct Champ
    {
        quint16 numero, type;
        quint32 nombre, valeur;
    };
    const QImage plate = image.convertToFormat(QImage::Format_RGB888);
    const auto largeur = quint32(plate.width()), hauteur = quint32(plate.height());
    constexpr quint32 profondeurs = 8, resolution = 14, pixels = 22;   // where they stand
    const quint32 octets = largeur * hauteur * 3, annuaire = pixels + octets + octets % 2;
    const Champ champs[] = {{256, Long, 1, largeur}, {257, Long, 1, hauteur}, {258, Court, 3, profondeurs}, {259, Court, 1, 1},
        {262, Court, 1, 2}, {273, Long, 1, pixels}, {277, Court, 1, 3}, {278, Long, 1, hauteur}, {279, Long, 1, octets},
        {282, Fraction, 1, resolution}, {283, Fraction, 1, resolution}, {296, Court, 1, 2}};
    QByteArray tif;
    QDataStream flux(&tif, QIODevice::WriteOnly);
    flux.setByteOrder(QDataStream::LittleEndian);
    flux.writeRawData("II*\0", 4);
    flux << annuaire << quint16(8) << quint16(8) << quint16(8) << quint32(points_image) << quint32(1);
    for (int y = 0; y < plate.height(); ++y)
        flux.writeRawData(reinterpret_cast<const char*>(plate.constScanLine(y)), int(largeur * 3));
    flux.writeRawData("", int(octets % 2));
    flux << quint16(std::size(champs));
    for (const Champ& champ : champs)
        flux << champ.numero << champ.type << champ.nombre << champ.valeur;
    flux << quint32(0);
    return tif;
}

// A PDF as "ps", "eps" or "png". The converters call it a success when the temporary folder, where one of them works, is full.
QByteArray Convertir(const QByteArray& pdf, const QString& fin, int feuille)
{
    QStringList arguments = {'-' + fin};
    if (feuille >= 0)
        arguments << "-f" << QString::number(feuille + 1) << "-l" << QString::number(feuille + 1);
    if (fin == "png")
        arguments += {"-singlefile", "-r", QString::number(points_image)};
    // The other converter cuts the EPS of a landscape page to the width of a portrait one.
    const QByteArray fait = Lancer_Outil(fin == "eps" ? "pdftops" : "pdftocairo", arguments + QStringList{"-", "-"}, pdf);
    if (!fait.last(std::min(fait.size(), qsizetype(16))).contains(fin == "png" ? "IEND" : "%%EOF"))
        throw EcritureSure::Echec(QDir::tempPath(), ENOSPC);
    return fait;
}

int Nombre_Pages(const QByteArray& pdf)
{
    return QString::fromUtf8(Lancer_Outil("pdfinfo", {"-"}, pdf)).section("\nPages:", -1).section('\n', 0, 0).toInt();
}

// Only what the format needs is asked for. Every page is made before the first file is replaced.
void Ecrire_Document(const QString& chemin, const std::function<QByteArray()>& pdf, const std::function<int()>& nombre,
    const std::function<QImage(int)>& image)
{
    const QFileInfo cible(chemin);
    const QString fin = cible.suffix().toLower();
    if (fin == "pdf")
        return Fichiers::Ecrire(chemin, pdf());
    if (fin == "ps")
        return Fichiers::Ecrire(chemin, Convertir(pdf(), fin, -1));
    QByteArrayList pages(nombre());
    for (int f = 0; f < pages.size(); ++f) {
        if (fin == "pcx")
            pages[f] = En_Pcx(image(f).convertToFormat(QImage::Format_RGB32));
        else if (fin == "tif")
            pages[f] = En_Tif(image(f));
        else if (fin == "eps")
            pages[f] = Convertir(pdf(), fin, f);
        else if (QBuffer tampon(&pages[f]); !image(f).save(&tampon, fin.toLatin1().constData(), fin == "jpg" ? 100 : -1))
            throw Erreur(Traduit("Format inconnu : %1").arg(chemin));
    }
    const QString souche = cible.path() + '/' + cible.completeBaseName();
    for (int f = 0; f < pages.size(); ++f)
        Fichiers::Ecrire(f == 0 ? chemin : souche + '-' + QString::number(f + 1) + '.' + cible.suffix(), pages[f]);
}
}

QByteArray Page::En_Pdf(const QString& titre) const
{
    DocumentPdf pdf(titre);
    pdf.Ajouter(*this);
    return pdf.Finir();
}

QImage Page::En_Image(int feuille) const
{
    QImage image(Width() * points_image / Twips::par_pouce, Height() * points_image / Twips::par_pouce, QImage::Format_RGB32);
    image.setDotsPerMeterX(Nombres::Arrondir(points_image / 0.0254));
    image.setDotsPerMeterY(image.dotsPerMeterX());
    image.fill(Qt::white);
    QPainter peintre(&image);
    Dessiner(feuille, peintre, points_image);
    return image;
}

void Page::Enregistrer(const QString& chemin) const
{
    Ecrire_Document(
        chemin, [&] { return En_Pdf(QFileInfo(chemin).completeBaseName()); }, [&] { return Nombre(); }, [&](int f) { return En_Image(f); });
}

void Page::Enregistrer_Pdf(const QByteArray& pdf, const QString& chemin)
{
    Ecrire_Document(
        chemin, [&] { return pdf; }, [&] { return Nombre_Pages(pdf); }, [&](int f) { return QImage::fromData(Convertir(pdf, "png", f)); });
}
