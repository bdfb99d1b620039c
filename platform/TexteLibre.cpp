#include "platform/TexteLibre.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QStringDecoder>

#include <algorithm>

namespace
{
// Both code pages have their letters in the upper quarter, but only an Arabic word is made of nothing else.
bool Semble_Arabe(const QByteArray& octets)
{
    constexpr int lettres_d_un_mot = 3;
    const auto haute = [](char octet, uchar premiere) { return uchar(octet) >= premiere; };
    return std::search_n(octets.begin(), octets.end(), lettres_d_un_mot, uchar(0xC1), haute) != octets.end();
}

QString Decoder(const QByteArray& octets)
{
    if (const auto marque = QStringConverter::encodingForData(octets))
        return QStringDecoder(*marque)(octets);
    if (octets.isValidUtf8())
        return QString::fromUtf8(octets);
    QStringDecoder arabe("windows-1256");
    return arabe.isValid() && Semble_Arabe(octets) ? QString(arabe(octets)) : Fichiers::Decoder(octets);
}
}

QString Lire_Texte_Libre(const QString& fichier)
{
    const QString texte = Decoder(Fichiers::Lire(fichier));
    if (texte.contains(QChar::Null))
        throw Erreur(Traduit("%1 n'est pas un fichier texte.").arg(fichier));
    return texte;
}
