#include "platform/AccesServeur.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDir>
#include <QHash>
#include <QRegularExpression>

AccesServeur AccesServeur::Lire(const QString& nom)
{
    const QString relatif = "app_data/" + nom + ".php", fichier = Fichiers::Trouver(relatif);
    if (fichier.isEmpty())
        throw Erreur(Traduit("Le fichier qui désigne le serveur MySQL est absent : %1").arg(Fichiers::Chemin(relatif)));

    // The file is often in UTF-8 without a mark, as web servers want it.
    const QByteArray octets = Fichiers::Lire(fichier);
    const QString texte = octets.isValidUtf8() ? QString::fromUtf8(octets) : Fichiers::Lire_Texte(fichier);
    static const QRegularExpression forme(QStringLiteral(R"(^\$(host|login|mot_de_passe|Base|port|autorite)\b(?:='(.*)';\s*$)?)"));
    const auto mal_ecrite
        = [&](const QString& cle) { return Erreur(Traduit("%1 : la ligne %2 manque ou est mal écrite.").arg(fichier, '$' + cle)); };
    QHash<QString, QString> valeurs;
    QStringList illisibles;
    for (const QString& ligne : texte.split('\n')) {
        const QRegularExpressionMatch trouve = forme.match(ligne);
        if (trouve.hasCaptured(2))
            valeurs[trouve.captured(1)] = trouve.captured(2);
        else if (trouve.hasMatch())
            illisibles << trouve.captured(1);
    }
    // Taken for empty, a slip in the host would send the password to this machine, and be told as a wrong password.
    for (const QString& cle : illisibles)
        if (!valeurs.contains(cle))
            throw mal_ecrite(cle);

    AccesServeur acces{
        .hote = valeurs.value("host"),
        .base = valeurs.value("Base"),
        .login = valeurs.value("login"),
        .mot_de_passe = valeurs.value("mot_de_passe"),
    };
    if (const QString port = valeurs.value("port"); !port.isEmpty())
        acces.port = port.toUShort();
    if (const QString autorite = valeurs.value("autorite"); !autorite.isEmpty())
        acces.autorite = QDir(QFileInfo(fichier).path()).absoluteFilePath(autorite);
    if (acces.base.isEmpty() || acces.port == 0)
        throw mal_ecrite(acces.port == 0 ? "port" : "Base");
    return acces;
}
