#include "tools/designer/GIF.h"

#include <QDataStream>
#include <QIODevice>

namespace
{
constexpr int fixes = 125, entree_transparente = fixes, entrees = 256;
constexpr int code_effacer = 256, code_fin = 257, premier_code = 258;
constexpr int bits_code = 9, codes_au_plus = 253;   // more codes would need a tenth bit

QList<QRgb> Choisir_Palette(const QImage& image, std::optional<QRgb> transparente)
{
    constexpr int niveaux[] = {0, 64, 128, 192, 255};
    QList<QRgb> palette;
    for (int i = 0; i < fixes; ++i)
        palette << qRgb(niveaux[i % 5], niveaux[i / 5 % 5], niveaux[i / 25]);
    palette << transparente.value_or(qRgb(0, 0, 0));

    std::map<QRgb, int> frequences;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            ++frequences[image.pixel(x, y)];
    std::multimap<int, QRgb, std::greater<>> propres;
    for (const auto& [couleur, frequence] : frequences)
        if (!palette.contains(couleur))
            propres.emplace(frequence, couleur);
    for (const auto& [frequence, couleur] : propres)
        palette << couleur;
    palette.resize(entrees, qRgb(0, 0, 0));
    return palette;
}

// Never the transparent entry.
int Plus_Proche(const QList<QRgb>& palette, QRgb couleur)
{
    int proche = 0, moindre = std::numeric_limits<int>::max();
    for (int i = 0; i < entrees; ++i) {
        const int r = qRed(palette[i]) - qRed(couleur), v = qGreen(palette[i]) - qGreen(couleur), b = qBlue(palette[i]) - qBlue(couleur);
        if (const int ecart = r * r + v * v + b * b; i != entree_transparente && ecart < moindre) {
            proche = i;
            moindre = ecart;
        }
    }
    return proche;
}

// LZW with codes of one width: the table starts anew with each row, and whenever it is full.
class Codeur
{
public:
    void Ajouter_Rangee(const std::vector<int>& pixels)
    {
        Effacer();
        int prefixe = pixels.front();
        for (size_t x = 1; x < pixels.size(); ++x) {
            const std::pair suite(prefixe, pixels[x]);
            if (const auto connue = table.find(suite); connue != table.end()) {
                prefixe = connue->second;
                continue;
            }
            Ecrire(prefixe);
            if (table.size() == codes_au_plus)
                Effacer();
            else
                table.emplace(suite, premier_code + int(table.size()));
            prefixe = pixels[x];
        }
        Ecrire(prefixe);
    }

    QByteArray Finir()
    {
        Ecrire(code_fin);
        if (bits > 0)
            octets += char(reste);
        return octets;
    }

private:
    void Effacer()
    {
        table.clear();
        Ecrire(code_effacer);
    }

    void Ecrire(int code)
    {
        reste |= code << bits;
        for (bits += bits_code; bits >= 8; bits -= 8, reste >>= 8)
            octets += char(reste);
    }

    std::map<std::pair<int, int>, int> table;
    QByteArray octets;
    int reste = 0, bits = 0;
};

QByteArray Coder(const QImage& image, const QList<QRgb>& palette, std::optional<QRgb> transparente)
{
    std::map<QRgb, int> index;
    if (transparente)
        index[*transparente] = entree_transparente;
    Codeur codeur;
    for (int y = 0; y < image.height(); ++y) {
        std::vector<int> pixels;
        for (int x = 0; x < image.width(); ++x) {
            const auto [entree, nouvelle] = index.try_emplace(image.pixel(x, y));
            if (nouvelle)
                entree->second = Plus_Proche(palette, entree->first);
            pixels.push_back(entree->second);
        }
        codeur.Ajouter_Rangee(pixels);
    }
    return codeur.Finir();
}
}

QByteArray Createur::GIF::SaveGIF(const QImage& source, std::optional<QRgb> transparente)
{
    const QImage image = source.convertToFormat(QImage::Format_RGB32);
    const QList<QRgb> palette = Choisir_Palette(image, transparente);
    const auto largeur = quint16(image.width()), hauteur = quint16(image.height());
    QByteArray fichier = transparente ? "GIF89a" : "GIF87a";
    QDataStream flux(&fichier, QIODevice::Append);
    flux.setByteOrder(QDataStream::LittleEndian);
    const auto octets = [&](std::initializer_list<int> valeurs) {
        for (const int valeur : valeurs)
            flux << quint8(valeur);
    };
    flux << largeur << hauteur;
    octets({0xF7, 0, 0});   // a table of 256 colours follows
    for (const QRgb couleur : palette)
        octets({qRed(couleur), qGreen(couleur), qBlue(couleur)});
    if (transparente)
        octets({0x21, 0xF9, 4, 0x09, 0, 0, entree_transparente, 0});
    octets({0x2C, 0, 0, 0, 0});
    flux << largeur << hauteur;
    octets({0x07, bits_code - 1});
    const QByteArray codes = Coder(image, palette, transparente);
    for (qsizetype debut = 0; debut < codes.size(); debut += 255) {
        const QByteArray bloc = codes.mid(debut, 255);
        flux << quint8(bloc.size());
        flux.writeRawData(bloc.constData(), int(bloc.size()));
    }
    octets({0, 0x3B});
    return fichier;
}
