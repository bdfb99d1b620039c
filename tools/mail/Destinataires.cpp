#include "tools/mail/Destinataires.h"

#include "common/output/NomsFichiers.h"
#include "platform/Fichiers.h"

#include <QFileInfo>

namespace Ostrevy
{
std::vector<Departement> Lire_Departements(const Base& base, bool en_arabe)
{
    std::vector<Departement> departements;
    for (const Ligne& ligne : base.Lire("SELECT `Ident`, `Nom`, `Nom_Ar` FROM `Département` ORDER BY `Nom`")) {
        const QString code = ligne.Texte("Ident");
        const QString nom = ligne.Texte(en_arabe && !ligne.Texte("Nom_Ar").isEmpty() ? "Nom_Ar" : "Nom");
        departements.push_back({.code = code, .nom = nom.isEmpty() ? code : nom});
    }
    return departements;
}

std::vector<Destinataire> Lire_Enseignants(const Base& base, const std::optional<QString>& code_departement)
{
    const Lignes lignes = code_departement
        ? base.Lire("SELECT `Nom`, `Email` FROM `Enseignant` WHERE `Département`=? ORDER BY `Nom`", {*code_departement})
        : base.Lire("SELECT `Nom`, `Email` FROM `Enseignant` ORDER BY `Nom`");
    std::vector<Destinataire> enseignants;
    for (const Ligne& ligne : lignes)
        enseignants.push_back({.nom = ligne.Texte("Nom"), .adresse = ligne.Texte("Email").trimmed()});
    return enseignants;
}

QStringList Noms_De(const std::vector<Destinataire>& enseignants)
{
    QStringList noms;
    for (const Destinataire& enseignant : enseignants)
        noms << enseignant.nom;
    return noms;
}

QString Adresse_De(const Base& base, const QString& enseignant)
{
    const Lignes lignes = base.Lire("SELECT `Email` FROM `Enseignant` WHERE `Nom`=?", {enseignant});
    return lignes.Vide() ? QString() : lignes[0].Texte(0).trimmed();
}

QString Trouver_Dossier_Enseignants(const QString& chemin7)
{
    const QString fin = QStringLiteral("Notes/Classes"), rattrapages = QStringLiteral("/Rattrapages/");
    QString branche = chemin7.size() < fin.size() ? Fichiers::Chemin("Data/Brox/P1/Emplois/") : chemin7.chopped(fin.size());
    branche.replace('\\', '/');
    // The setting follows the main window into the attendance mode; the weekly timetables do not.
    if (branche.endsWith(rattrapages))
        branche = branche.chopped(rattrapages.size()) + "/Emplois/";
    return branche + "Enseignants";
}

QString Emploi_De(const QString& enseignant, const QStringList& tous, const QString& dossier)
{
    const QString chemin = dossier + '/' + Nom_Distinct(enseignant, tous) + ".pdf";
    return Fichiers::Existe(chemin) ? chemin : QString();
}

QStringList Pieces_Jointes(const QString& liste)
{
    QStringList chemins;
    for (QStringList reste = liste.split(';'); !reste.isEmpty();) {
        const auto debut = [&](qsizetype parties) { return reste.first(parties).join(';').trimmed(); };
        qsizetype parties = reste.size();
        while (parties > 1 && !QFileInfo(debut(parties)).isFile())
            --parties;
        if (!debut(parties).isEmpty())
            chemins << debut(parties);
        reste.remove(0, parties);
    }
    return chemins;
}
}
