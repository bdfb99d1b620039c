#include "common/run/Installation.h"

#include "common/run/Cles.h"
#include "common/run/Contexte.h"
#include "platform/DossierPartage.h"
#include "platform/Fichiers.h"

#include <QFileInfo>

namespace
{
const QString source_langue = QStringLiteral("MaLangue");
const QString source_emplois = QStringLiteral("MonBrox");
const QString fichier_emplois = QStringLiteral("Brox.mdb");
}

bool Installation::Est_Locale(const QString& dossier)
{
    return !DossierPartage::Situer(dossier).reseau;
}

bool Installation::Est_Sien(const QString& emploi)
{
    const QString sien = QFileInfo(Fichiers::Chemin(fichier_emplois)).canonicalFilePath();
    return !sien.isEmpty() && QFileInfo(emploi).canonicalFilePath() == sien;
}

void Installation::Definir_Sources(Reglages& reglages, bool a_nouveau)
{
    const QString emplois = Fichiers::Chemin(fichier_emplois);
    if ((a_nouveau || !reglages.Lire(Cles::Setup)) && QFileInfo(emplois).isFile()) {
        Sources::Definir(source_emplois, emplois);
        reglages.Ecrire(Cles::Base, source_emplois);
        reglages.Ecrire(Cles::Setup, true);
        reglages.Ecrire(Cles::Path, emplois);
    }
    // The settings name the open file too: it is found again when the list of sources was lost.
    const QString source = reglages.Lire(Cles::Base), chemin = reglages.Lire(Cles::Path);
    if (!source.isEmpty() && Sources::Fichier(source).isEmpty() && Contexte::Nom_Source(chemin) == source && QFileInfo(chemin).isFile())
        Sources::Definir(source, chemin);
    const QString langue = Fichiers::Trouver("Language.mdb");
    if (langue.isEmpty())
        return;
    if (Sources::Fichier(source_langue) != langue)
        Sources::Definir(source_langue, langue);
    if (reglages.Lire(Cles::LangueBase) != source_langue)
        reglages.Ecrire(Cles::LangueBase, source_langue);
}

Base Installation::Ouvrir_Source(const Reglages& reglages, const QString& source)
{
    if (source == source_emplois && !reglages.Lire(Cles::Setup) && Sources::Fichier(source).isEmpty())
        return Base::Fichier(Fichiers::Chemin(fichier_emplois));
    return Base("DSN=" + source);
}
