#include "convocation/rtf/Mots.h"

#include "convocation/rtf/Lettre.h"

#include <QMap>
#include <QStringDecoder>

namespace Convocation::Rtf
{
namespace
{
constexpr int plus_grand_nombre = 100'000'000;   // sums of a few of them still fit

bool Est_Lettre(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

bool Est_Chiffre(char c)
{
    return c >= '0' && c <= '9';
}

bool Coupe_Le_Texte(char c)
{
    return c == '{' || c == '}' || c == '\\' || c == '\r' || c == '\n';
}
}

Mot Mots::Suivant()
{
    while (Regarder() == '\r' || Regarder() == '\n')
        ++place;
    if (place >= octets.size())
        return {};
    const qsizetype debut = place;
    switch (octets[place++]) {
    case '{': return {Mot::Ouvre};
    case '}': return {Mot::Ferme};
    case '\\': return Lire_Commande();
    default: break;
    }
    while (place < octets.size() && !Coupe_Le_Texte(Regarder()))
        ++place;
    return {Mot::Octets, octets.mid(debut, place - debut)};
}

Mot Mots::Lire_Commande()
{
    if (!Est_Lettre(Regarder())) {
        const QByteArray signe = Prendre(1);
        if (signe == "'")
            return {Mot::Octets, QByteArray::fromHex(Prendre(2))};
        if (signe == "\\" || signe == "{" || signe == "}")
            return {Mot::Octets, signe};
        return {Mot::Commande, signe == "\r" || signe == "\n" ? "par" : signe};
    }
    Mot mot{Mot::Commande};
    while (Est_Lettre(Regarder()))
        mot.texte += octets[place++];
    const bool negatif = Regarder() == '-' && Est_Chiffre(Regarder(1));
    place += negatif;
    while (Est_Chiffre(Regarder()))
        mot.nombre = std::min(plus_grand_nombre, mot.nombre.value_or(0) * 10 + (octets[place++] - '0'));
    if (negatif)
        mot.nombre = -*mot.nombre;
    place += Regarder() == ' ';
    return mot;
}

QByteArray Mots::Prendre(qsizetype nombre)
{
    const QByteArray pris = octets.mid(place, std::max<qsizetype>(0, nombre));
    place += pris.size();
    return pris;
}

int Page_Du_Jeu(int jeu)
{
    static const QMap<int, int> pages{{0, 1252}, {77, 10000}, {128, 932}, {129, 949}, {134, 936}, {136, 950}, {161, 1253}, {162, 1254},
        {163, 1258}, {177, 1255}, {178, 1256}, {179, 1256}, {180, 1256}, {186, 1257}, {204, 1251}, {222, 874}, {238, 1250}, {254, 437},
        {255, 850}};
    return pages.value(jeu);
}

QString Decoder(const QByteArray& octets, int page)
{
    if (std::ranges::all_of(octets, [](char c) { return uchar(c) < 128; }))
        return QString::fromLatin1(octets);
    static const QMap<int, QByteArray> noms{
        {437, "IBM437"}, {850, "IBM850"}, {932, "Shift_JIS"}, {936, "GBK"}, {950, "Big5"}, {10000, "macintosh"}, {65001, "UTF-8"}};
    QStringDecoder decodeur(noms.value(page, "windows-" + QByteArray::number(page)).constData());
    return decodeur.isValid() ? QString(decodeur.decode(octets)) : QString::fromLatin1(octets);
}

bool Est_Symbolique(const QString& police)
{
    return police.startsWith("Wingdings") || police == "Symbol";
}

QString Lire_Signes(QString texte, const QString& police)
{
    static const QMap<uchar, char16_t> dessins{{'r', case_vide.unicode()}, {'o', u'□'}, {'q', u'❑'}, {0xA8, u'◻'}, {0xA7, u'▪'},
        {'l', u'●'}, {'n', u'■'}, {0xD8, u'➢'}, {0xFC, u'✓'}, {0xFE, u'☑'}, {'(', u'☎'}, {'*', u'✉'}};
    static const QMap<uchar, char16_t> symboles{{0xB7, u'•'}, {0xAE, u'→'}, {0xB4, u'×'}};
    for (QChar& signe : texte)
        if (signe.row() == 0 || signe.row() == 0xF0)   // Unicode has a private row for them
            signe = (police == "Symbol" ? symboles : dessins).value(signe.cell(), signe.cell());
    return texte;
}
}
