#include "platform/Imprimantes.h"

#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "platform/Outil.h"
#include "platform/Traduction.h"

#include <QDeadlineTimer>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QThread>

#include <algorithm>
#include <cerrno>

namespace
{
constexpr int longueur_titre = 80;   // a queue refuses titles of more than 255 bytes

// What stops a printer until somebody goes there. An empty tray alone does not: it may have another one.
constexpr std::pair<QLatin1String, const char*> arrets[] = {
    {QLatin1String("media-needed"), "Il n'y a plus de papier."},
    {QLatin1String("media-jam"), "Le papier est coincé."},
    {QLatin1String("-open"), "Un capot est ouvert."},
};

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

// A printer that reads PDF by itself takes several documents of a job for one, and prints only the last: they are joined first.
void Imprimantes::Imprimer(const QStringList& fichiers, const QString& imprimante, const QString& titre)
{
    constexpr int par_travail = 900;   // the tool opens them all at once, and a process may open 1024
    const QTemporaryDir dossier;
    const QString joints = dossier.filePath("joints.pdf");
    for (qsizetype debut = 0; debut < fichiers.size(); debut += par_travail) {
        Lancer_Outil("pdfunite", fichiers.mid(debut, par_travail) + QStringList(joints));
        const QByteArray pdf = Fichiers::Lire(joints);
        if (!pdf.last(std::min(pdf.size(), qsizetype(16))).contains("%%EOF"))   // the tool does not tell of a full disk
            throw EcritureSure::Echec(joints, ENOSPC);
        Lancer_Outil("lp", Travail(imprimante, titre) + QStringList{"-o", "sides=one-sided"}, pdf);
    }
}

// A queue learns only by sending its next document that the printer is off or has no paper: it gets a moment for that.
std::optional<QString> Imprimantes::Panne(const QString& imprimante)
{
    static const QRegularExpression su(" is idle| disabled since |cups-waiting-for-job-completed"),
        muette(
            "^Connecting to|not exist|respond|unreachable|unavailable|become available|not connected|offline|Unable to (locate|contact)"),
        fautive("\\bnot\\b|\\bunable\\b", QRegularExpression::CaseInsensitiveOption);
    constexpr int patience = 1500;   // milliseconds
    QString etat, raison;
    for (const QDeadlineTimer delai(patience);; QThread::msleep(50)) {
        etat = Demander({"-l", "-p", imprimante});
        raison = etat.section('\n', 1, 1).simplified();
        if (delai.hasExpired() || etat.isEmpty() || su.match(etat).hasMatch())
            break;
    }
    if (etat.section('\n', 0, 0).contains(" disabled since "))
        return raison == "reason unknown" || raison == "Paused" ? QString() : raison;
    const QString alertes = etat.section("Alerts: ", 1).section('\n', 0, 0);
    for (const auto& [alerte, mots] : arrets)
        if (alertes.contains(alerte))
            return Traduit(mots);
    if (muette.match(raison).hasMatch())
        return Traduit("Elle ne répond pas.");
    return fautive.match(raison).hasMatch() ? std::optional(raison) : std::nullopt;
}
