#include "platform/Imprimantes.h"

#include "platform/Outil.h"

#include <QRegularExpression>

namespace
{
constexpr int longueur_titre = 80;   // a queue refuses titles of more than 255 bytes

// A machine without a print service has no printers.
QString Demander(const QStringList& options)
{
    try {
        return QString::fromUtf8(Lancer_Outil("lpstat", options));
    } catch (const Erreur&) {
        return {};
    }
}

// Many printers leave more white than our pages do: without the last option they cut the outer lines.
QStringList Travail(const QString& imprimante, const QString& titre)
{
    return {"-d", imprimante, "-t", titre.simplified().left(longueur_titre), "-o", "media=A4", "-o", "print-scaling=fit"};
}
}

QStringList Imprimantes::Noms()
{
    return Demander({"-e"}).split('\n', Qt::SkipEmptyParts);
}

QString Imprimantes::Trouver(const QString& nom)
{
    const QStringList noms = Noms();
    const QString voulu = nom.isEmpty() ? Demander({"-d"}).section(": ", 1).trimmed() : nom;
    for (const QString& connu : noms)
        if (connu.compare(voulu, Qt::CaseInsensitive) == 0)
            return connu;
    return nom.isEmpty() ? noms.value(0) : QString();
}

void Imprimantes::Imprimer(const QByteArray& pdf, const QString& imprimante, const QString& titre)
{
    Lancer_Outil("lp", Travail(imprimante, titre), pdf);
}

void Imprimantes::Imprimer(const QStringList& fichiers, const QString& imprimante, const QString& titre)
{
    constexpr int par_travail = 1000;   // the tool takes no more
    for (qsizetype debut = 0; debut < fichiers.size(); debut += par_travail)
        Lancer_Outil("lp", Travail(imprimante, titre) + QStringList("--") + fichiers.mid(debut, par_travail));
}

// A stopped queue says so in its first line. That a printer is off or out of reach stands in the second one, which tells of progress too.
std::optional<QString> Imprimantes::Panne(const QString& imprimante)
{
    static const QRegularExpression absente(
        "\\bnot\\b|unavailable|become available|unable|offline", QRegularExpression::CaseInsensitiveOption);
    const QString etat = Demander({"-p", imprimante}), raison = etat.section('\n', 1).simplified();
    if (etat.section('\n', 0, 0).contains(" disabled since "))
        return raison == "reason unknown" ? QString() : raison;
    return absente.match(raison).hasMatch() ? std::optional(raison) : std::nullopt;
}
