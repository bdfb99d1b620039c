#pragma once

#include "common/run/Contexte.h"
#include "platform/FichierBase.h"
#include "platform/Fichiers.h"

#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>

// A program folder and a settings store of a test's own, with fresh copies of the shipped databases.
class Banc
{
public:
    Banc()
    {
        qputenv("MIRVATE_DOSSIER", dossier.path().toUtf8());
        qputenv("MIRVATE_REGLAGES", (dossier.path() + "/reglages").toUtf8());
        qputenv("XDG_RUNTIME_DIR", dossier.path().toUtf8());
        for (const char* base : {"Brox.mdb", "Language.mdb"})
            QFile::copy(Suite() + base, Chemin(base));
        Sources::Definir("MonBrox", Chemin("Brox.mdb"));
    }

    QString Chemin(const QString& nom) const { return dossier.path() + '/' + nom; }
    // As on a local installation: with every right.
    void Ouvrir(Contexte& contexte) const
    {
        contexte.Installation_Locale = true;
        contexte.Ouvrir_Langue(Chemin("Language.mdb"));
        contexte.Ouvrir_Base("MonBrox");
    }

    // Where the build has gathered the suite: beside the test program, which may not be an application yet.
    static QString Suite() { return QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path() + "/../suite/"; }

private:
    QTemporaryDir dossier;
};

// A new database without tables.
inline Base Base_Neuve(const QString& chemin)
{
    FichierBase::Creer(chemin, [](Base&) {});
    return Base::Fichier(chemin);
}

// How many rows there are of "Emplois WHERE Tranche=1".
inline int Compter(const Base& base, const QString& quoi)
{
    return base.Lire("SELECT count(*) FROM " + quoi)[0].Entier(0);
}
