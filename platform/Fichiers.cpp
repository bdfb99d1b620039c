#include "platform/Fichiers.h"

#include "platform/Erreur.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QSaveFile>

QString Fichiers::Dossier_Programme()
{
    const QString choisi = qEnvironmentVariable("MIRVATE_DOSSIER");
    return choisi.isEmpty() ? QCoreApplication::applicationDirPath() : QDir(choisi).absolutePath();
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

void Fichiers::Ecrire(const QString& chemin, const QByteArray& contenu)
{
    QSaveFile fichier(chemin);
    if (!fichier.open(QIODevice::WriteOnly) || fichier.write(contenu) != contenu.size() || !fichier.commit())
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, fichier.errorString()));
}

QByteArray Fichiers::Lire(const QString& chemin)
{
    QFile fichier(chemin);
    if (!fichier.open(QIODevice::ReadOnly))
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, fichier.errorString()));
    return fichier.readAll();
}
