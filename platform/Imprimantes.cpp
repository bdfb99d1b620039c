#include "platform/Imprimantes.h"

#include "platform/Outil.h"

namespace
{
constexpr int longueur_titre = 80;   // a queue refuses titles of more than 255 bytes

// A machine without a print service has no printers.
QString Demander(const QString& option)
{
    try {
        return QString::fromUtf8(Lancer_Outil("lpstat", {option}));
    } catch (const Erreur&) {
        return {};
    }
}
}

QStringList Imprimantes::Noms()
{
    return Demander("-e").split('\n', Qt::SkipEmptyParts);
}

QString Imprimantes::Trouver(const QString& nom)
{
    const QStringList noms = Noms();
    const QString voulu = nom.isEmpty() ? Demander("-d").section(": ", 1).trimmed() : nom;
    for (const QString& connu : noms)
        if (connu.compare(voulu, Qt::CaseInsensitive) == 0)
            return connu;
    return nom.isEmpty() ? noms.value(0) : QString();
}

void Imprimantes::Imprimer(const QByteArray& pdf, const QString& imprimante, const QString& titre)
{
    Lancer_Outil("lp", {"-d", imprimante, "-t", titre.simplified().left(longueur_titre), "-o", "media=A4"}, pdf);
}
