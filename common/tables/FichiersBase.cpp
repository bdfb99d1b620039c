#include "common/tables/FichiersBase.h"

#include "platform/Fichiers.h"

#include <QDir>
#include <QFileInfo>

#include <filesystem>

namespace
{
constexpr int numeros_backup = 999;

constexpr const char* tables_videes[] = {"Emplois", "EXAMEN", "Ratrap", "Pédagogie", "Abscence", "AbsenceGlobale", "Etud_Abs", "Retard"};

QString Sans_Extension(const QString& chemin)
{
    const QFileInfo fichier(chemin);
    return fichier.path() + '/' + fichier.completeBaseName();
}

// Copies to a file that no program has open: made beside, then renamed, so that the old copy outlives a failure.
void Copier_Entiere(const Base& base, const QString& chemin)
{
    const QString nouvelle = chemin + ".part";
    QFile::remove(nouvelle);
    base.Copier_Vers(nouvelle);
    std::error_code code;
    std::filesystem::rename(nouvelle.toStdString(), chemin.toStdString(), code);
    if (!code)
        return;
    QFile::remove(nouvelle);
    throw Erreur(QStringLiteral("%1 : %2").arg(chemin, QString::fromStdString(code.message())));
}
}

void FichiersBase::Changer_Base(Contexte& contexte, const QString& chemin)
{
    const QString source = Contexte::Nom_Source(chemin), ancien = Sources::Fichier(source);
    // A missing or foreign file is refused before anything changes.
    if (!Base::Fichier(chemin).Table_Existe(QStringLiteral("Etablissement")))
        throw Erreur(QStringLiteral("%1 n'est pas un emploi.").arg(chemin));
    Sources::Definir(source, QFileInfo(chemin).absoluteFilePath());
    try {
        contexte.Ouvrir_Base(source);
    } catch (...) {
        Sources::Definir(source, ancien);
        throw;
    }
    Sauver_Base(contexte);
    contexte.dossiers = Dossiers::Creer_Chemin(source, 1, false, contexte.reglages);
}

void FichiersBase::Sauver_Base(Contexte& contexte)
{
    contexte.reglages.Ecrire(Cles::Base, contexte.Nom_Base);
    contexte.reglages.Ecrire(Cles::Path, contexte.base.Chemin());
}

QString FichiersBase::Chemin_Nouveau(const QString& nom)
{
    const QString propre = nom.trimmed();
    if (propre.isEmpty() || propre.startsWith('.') || propre.contains('/') || propre.contains('\\'))
        throw Erreur(QStringLiteral("« %1 » ne peut pas être le nom d'un emploi.").arg(nom));
    return Fichiers::Chemin(propre + ".mdb");
}

void FichiersBase::Copier_Emploi(const Base& base, const QString& chemin)
{
    if (QFileInfo(chemin) == QFileInfo(base.Chemin()))
        throw Erreur(QStringLiteral("L'emploi ouvert ne peut pas être copié sur lui-même."));
    if (QFileInfo::exists(chemin) && !Base::Fichier(chemin).Table_Existe(QStringLiteral("Etablissement")))
        throw Erreur(QStringLiteral("%1 n'est pas un emploi : il reste comme il est.").arg(chemin));
    base.Copier_Vers(chemin);
}

void FichiersBase::Copier_Securite(const Base& base)
{
    Copier_Entiere(base, base.Chemin().chopped(3) + "Bak");
}

void FichiersBase::Vider_Emploi_Actuel(Base& base)
{
    Copier_Securite(base);
    base.Transaction([&] {
        for (const char* table : tables_videes)
            if (const QString nom = QString::fromUtf8(table); base.Table_Existe(nom))
                base.Ecrire("DELETE FROM " + Base::Nom(nom));
    });
}

QString FichiersBase::Nom_Backup(const QString& chemin)
{
    const QString dossier = Fichiers::Chemin(QStringLiteral("Backup"));
    QString nom;
    for (int n = 0; n < numeros_backup; ++n) {
        nom = QStringLiteral("%1/%2_%3.mdb").arg(dossier, QFileInfo(chemin).completeBaseName()).arg(n, 3, 10, QChar('0'));
        if (!QFileInfo::exists(nom))
            break;
    }
    return nom;
}

QString FichiersBase::Backup_Base(const Base& base)
{
    QDir().mkpath(Fichiers::Chemin(QStringLiteral("Backup")));
    const QString nom = Nom_Backup(base.Chemin());
    Copier_Entiere(base, nom);
    return nom;
}

QString FichiersBase::Compacter_Base(Base& base)
{
    const QString copie = Backup_Base(base);
    base.Compacter(Sans_Extension(base.Chemin()) + ".tmp");
    return copie;
}
