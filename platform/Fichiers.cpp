#include "platform/Fichiers.h"

#include "platform/EcritureSure.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QImage>
#include <QSaveFile>
#include <QStringEncoder>

#include <csignal>
#include <fcntl.h>
#include <unistd.h>

QString Fichiers::Dossier_Programme()
{
    const QString choisi = qEnvironmentVariable("MIRVATE_DOSSIER");
    if (!choisi.isEmpty())
        return QDir(choisi).absolutePath();
    // The style designer lies among the styles, one folder down.
    const QFileInfo ici(QCoreApplication::applicationDirPath());
    const bool parmi_styles
        = ici.fileName().compare("Styles", Qt::CaseInsensitive) == 0 && !QFileInfo::exists(ici.filePath() + "/Language.mdb");
    return parmi_styles ? ici.path() : ici.filePath();
}

QString Fichiers::Trouver_Dans(const QString& dossier, const QString& chemin)
{
    QString trouve = dossier;
    const QStringList parties = QString(chemin).replace('\\', '/').split('/', Qt::SkipEmptyParts);
    for (const QString& partie : parties) {
        const QString exact = trouve + '/' + partie;
        if (QFileInfo::exists(exact)) {
            trouve = exact;
            continue;
        }
        const QStringList entrees = QDir(trouve).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
        const auto egale = [&](const QString& e) { return e.compare(partie, Qt::CaseInsensitive) == 0; };
        const auto entree = std::find_if(entrees.begin(), entrees.end(), egale);
        if (entree == entrees.end())
            return {};
        trouve += '/' + *entree;
    }
    return trouve;
}

QString Fichiers::Trouver(const QString& chemin)
{
    return Trouver_Dans(Dossier_Programme(), chemin);
}

QString Fichiers::Chemin(const QString& nom)
{
    return Dossier_Programme() + '/' + nom;
}

QString Fichiers::Situer(const QString& nom)
{
    const QString trouve = Trouver(nom);
    return trouve.isEmpty() ? Chemin(nom) : trouve;
}

bool Fichiers::Existe(const QString& chemin)
{
    return !chemin.isEmpty() && QFileInfo::exists(chemin);
}

bool Fichiers::Occupe(const QString& chemin)
{
    QFile fichier(chemin);
    if (!fichier.open(QIODevice::ReadOnly))
        return true;
    // The system lends a file for writing only while nobody else has it open. Whoever opens it meanwhile raises a signal:
    // the usual one would end us.
    ::fcntl(fichier.handle(), F_SETSIG, SIGURG);
    if (::fcntl(fichier.handle(), F_SETLEASE, F_WRLCK) != 0)
        return errno == EAGAIN;   // other refusals tell nothing: a folder on the network, a file of another user
    ::fcntl(fichier.handle(), F_SETLEASE, F_UNLCK);
    return false;
}

QString Fichiers::Nom_Fichier(const QString& chemin)
{
    const qsizetype debut = std::max(chemin.lastIndexOf('/'), chemin.lastIndexOf('\\')) + 1;
    const qsizetype longueur = chemin.size() - debut - 4;
    return longueur < 0 ? chemin : chemin.mid(debut, longueur);
}

void Fichiers::Ecrire(const QString& chemin, const QByteArray& contenu)
{
    QSaveFile fichier(chemin);
    errno = 0;
    if (!fichier.open(QIODevice::WriteOnly))
        throw errno != 0 ? EcritureSure::Echec(chemin, errno) : Erreur(QStringLiteral("%1 : %2").arg(chemin, fichier.errorString()));
    EcritureSure::Partager(fichier.handle(), chemin);
    // commit() flushes too, but renames although that failed: a full disk would leave an empty file.
    if (fichier.write(contenu) != contenu.size() || !fichier.flush() || !EcritureSure::Retenir(fichier.handle()))
        throw EcritureSure::Echec(chemin, errno);
    if (!fichier.commit())
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, fichier.errorString()));
    EcritureSure::Retenir_Dossier(chemin);
}

void Fichiers::Ecrire_Image(const QString& chemin, const QImage& image, const char* format)
{
    constexpr int qualite = 100;
    QBuffer octets;
    if (!image.save(&octets, format, qualite))
        throw Erreur(Traduit("Image illisible : %1").arg(chemin));
    Ecrire(chemin, octets.data());
}

void Fichiers::Ecrire_Texte(const QString& chemin, const QString& texte)
{
    Ecrire(chemin, Encoder(texte));
}

QByteArray Fichiers::Encoder(const QString& texte)
{
    QStringEncoder occidental("windows-1252");
    const QByteArray octets = occidental(texte);
    return occidental.isValid() && !occidental.hasError() ? octets : "\xEF\xBB\xBF" + texte.toUtf8();
}

QByteArray Fichiers::Lire(const QString& chemin)
{
    QFile fichier(chemin);
    const QByteArray contenu = fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
    if (fichier.error() != QFile::NoError)   // also half way, when a network folder goes
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, fichier.errorString()));
    return contenu;
}

QString Fichiers::Lire_Texte(const QString& chemin)
{
    return Decoder(Lire(chemin));
}

QString Fichiers::Decoder(const QByteArray& octets)
{
    QStringDecoder occidental("windows-1252");
    return octets.startsWith("\xEF\xBB\xBF") ? QString::fromUtf8(octets.mid(3))
        : occidental.isValid()               ? QString(occidental(octets))
                                             : QString::fromLatin1(octets);
}
