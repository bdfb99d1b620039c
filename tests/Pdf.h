#pragma once

#include "platform/Outil.h"
#include "platform/Fichiers.h"

// The words of a PDF, as a reader finds them. `facon` is an option of pdftotext: "-layout" keeps the columns, "-bbox" tells the places.
inline QString Lire_Pdf(const QByteArray& pdf, const QString& facon = {})
{
    return QString::fromUtf8(Lancer_Outil("pdftotext", facon.isEmpty() ? QStringList{"-", "-"} : QStringList{facon, "-", "-"}, pdf));
}

inline QString Lire_Fichier_Pdf(const QString& chemin, const QString& facon = {})
{
    return Lire_Pdf(Fichiers::Lire(chemin), facon);
}
