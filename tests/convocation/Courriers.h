#pragma once

#include "common/output/Remise.h"
#include "platform/Fichiers.h"
#include "tests/Pdf.h"

#include <QDir>

namespace Courriers
{
inline QDir Suite()
{
    return QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path() + "/../suite";
}

// Puts the shipped templates into the program folder of a Banc, and the letter program when it is built.
inline void Installer()
{
    for (const QString& nom : Suite().entryList({"*.rtf"}, QDir::Files))
        QFile::copy(Suite().filePath(nom), Fichiers::Chemin(nom));
    QFile::link(Suite().filePath("Zazaduvizad"), Fichiers::Chemin("Zazaduvizad"));
}

// Columns are one blank apart.
inline QString Texte_Pdf(const QByteArray& pdf)
{
    QStringList lignes = Lire_Pdf(pdf, "-layout").split('\n');
    for (QString& ligne : lignes)
        ligne = ligne.simplified();
    return lignes.join('\n');
}

// As the exam program hands it over.
inline Remise Convocation(const QString& enseignant, int lignes = 2)
{
    Remise remise{.dossier = Fichiers::Chemin("Mes lettres"), .destinataire = enseignant, .titre = "M. " + enseignant + "\r\n(Assistant)"};
    for (int i = 1; i <= lignes; ++i)
        remise.lignes << QStringLiteral("Surveillance\tLundi  04/01/2027\t08:30\tGL1 A\tAnalyse %1\t1,5 H\tS%1").arg(i);
    return remise;
}
}
