#pragma once

#include "tests/Banc.h"

#include <QDir>

// Puts the built templates into the program folder of a Banc. The test needs add_dependencies(its_name modeles).
inline void Installer_Modeles()
{
    const QDir suite(Banc::Suite());
    for (const QString& nom : suite.entryList({"*.xls", "*.xlsx", "*.dot", "*.dotx"}, QDir::Files))
        QFile::copy(suite.filePath(nom), Fichiers::Chemin(nom));
}
