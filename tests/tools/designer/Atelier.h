#pragma once

#include "tests/Banc.h"

#include <QCoreApplication>
#include <QDir>

// Gives the program folder of a Banc the shipped styles and skin.
inline void Livrer_Styles(const Banc& banc)
{
    QDir().mkpath(banc.Chemin("Styles"));
    for (const QFileInfo& fichier : QDir(Banc::Suite() + "Styles").entryInfoList({"*.bmp", "*.qzv"}))
        QFile::copy(fichier.filePath(), banc.Chemin("Styles/" + fichier.fileName()));
}

// Every file of the folder Styles, with its content.
inline QMap<QString, QByteArray> Etat_Des_Styles(const Banc& banc)
{
    QMap<QString, QByteArray> etat;
    for (const QFileInfo& fichier : QDir(banc.Chemin("Styles")).entryInfoList(QDir::Files))
        etat[fichier.fileName()] = Fichiers::Lire(fichier.filePath());
    return etat;
}
