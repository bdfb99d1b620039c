#include "tools/duplicator/Copies.h"

#include "common/output/Tirages.h"
#include "common/school/Alphabet.h"
#include "common/tables/Exportation.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/TitreTable.h"
#include "platform/FichierBase.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QFileInfo>
#include <QScopeGuard>

#include <filesystem>

namespace Veriruruv
{
namespace
{
bool Du_Moteur(const QString& table)
{
    return table.startsWith(QLatin1String("sqlite_"), Qt::CaseInsensitive);
}

void Refuser_Meme_Fichier(const QString& source, const QString& destination)
{
    if (Meme_Fichier(source, destination))
        throw Erreur(Traduit("Source et Destination Identiques"));
}
}

QStringList Tables_De(const QString& fichier)
{
    QStringList tables;
    for (const Ligne& ligne : Base::Fichier(fichier).Lire("SELECT `name` FROM sqlite_master WHERE `type`='table'"))
        tables << ligne.Texte("name");
    Ranger_Par(tables, Titre_Table);
    std::stable_partition(tables.begin(), tables.end(), std::not_fn(Du_Moteur));
    return tables;
}

bool Meme_Fichier(const QString& a, const QString& b)
{
    std::error_code absent;
    return a == b || std::filesystem::equivalent(a.toStdString(), b.toStdString(), absent);
}

void Transferer(const QString& source, const QString& destination, const QString& table, const QString& mot_de_passe)
{
    Refuser_Meme_Fichier(source, destination);
    if (Du_Moteur(table))
        throw Erreur(Traduit("%1 est une table du système : elle ne se copie pas.").arg(table));
    Exportation::Dupliquer_Table(Base::Fichier(source), destination, table, mot_de_passe);
}

void Compacter(const QString& source, const QString& destination, const QString& mot_de_passe)
{
    Refuser_Meme_Fichier(source, destination);
    Base base = Base::Fichier(source);
    const bool existe = QFileInfo::exists(destination);
    Exportation::Verifier_Connexion(destination, utilisateurs, mot_de_passe);
    if (existe && Fichiers::Occupe(destination))
        throw Erreur(Traduit("%1 est ouvert dans un programme : il reste comme il est.").arg(Montrer_Chemin(destination)));

    if (existe && destination.endsWith(".mdb", Qt::CaseInsensitive))   // a work file is no timetable
        FichiersBase::Copier_Securite(Base::Fichier(destination), FichiersBase::Ailleurs);
    try {
        // A station across the network cannot be seen to hold the file: it is filled through the database, under its locks.
        if (!existe)
            return FichierBase::Extraire(base, destination);
        const QString compacte = destination + ".compact";
        const auto ranger = qScopeGuard([&] { QFile::remove(compacte); });
        FichierBase::Extraire(base, compacte);
        Base::Fichier(compacte).Copier_Vers(destination);
    } catch (const Erreur& erreur) {
        throw Erreur(Traduit("%1 ne peut pas être écrit (%2).").arg(Montrer_Chemin(destination), erreur.Texte()));
    }
}
}
