#include "tools/mail/Destinataires.h"

#include "common/output/Filigrane.h"
#include "common/output/NomsFichiers.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDateTime>
#include <QFileInfo>

namespace Ostrevy
{
std::vector<Destinataire> Lire_Enseignants(const Base& base)
{
    std::vector<Destinataire> enseignants;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Email`, `Département` FROM `Enseignant` ORDER BY `Nom`"))
        enseignants.push_back({.nom = ligne.Texte(0), .adresse = ligne.Texte(1).trimmed(), .departement = ligne.Texte(2)});
    return enseignants;
}

QStringList Noms_De(const std::vector<Destinataire>& enseignants)
{
    QStringList noms;
    for (const Destinataire& enseignant : enseignants)
        noms << enseignant.nom;
    return noms;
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

QString Age_Emploi(Contexte& contexte, const QString& enseignant, const QString& fichier)
{
    const QDateTime imprime = QFileInfo(fichier).lastModified();
    const QStringList mots = Filigrane::Lire(fichier).split('/');
    const QString quand = imprime.toString("dd/MM/yyyy HH:mm");
    if (mots.size() != 3 || mots[0] != "Emploi")
        return imprime < QFileInfo(contexte.base.Chemin()).lastModified() ? Traduit("imprimé le %1").arg(quand) : QString();
    return Filigrane::De_L_Emploi(*contexte.semestres.Lire(contexte.base, mots[1].toInt()), enseignant) == mots.join('/')
        ? QString()
        : Traduit("imprimé le %1 ; la semaine a changé depuis").arg(quand);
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
