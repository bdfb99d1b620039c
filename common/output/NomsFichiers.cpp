#include "common/output/NomsFichiers.h"

#include "common/output/Tirages.h"
#include "common/sessions/Semaine.h"
#include "platform/EcritureSure.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"

#include <QCryptographicHash>

namespace
{
constexpr int longueur = 200;   // in bytes: a folder takes 255, and a file has a longer name while it is written

QString Marque(const QString& nom)
{
    return '~' + QString::fromLatin1(QCryptographicHash::hash(nom.toUtf8(), QCryptographicHash::Sha256).toHex().left(6));
}

QString Remplacer(QString nom, QStringView signes)
{
    for (QChar& signe : nom)
        if (signes.contains(signe))
            signe = u'_';
    return Nom_Sur(nom);
}
}

QString Nom_Dates(const QDate& debut, const QDate& fin)
{
    if (debut.day() == 1 && fin == debut.addMonths(1).addDays(-1))
        return debut.toString("yyyy-MM");
    const QString premier = debut.toString(Qt::ISODate);
    return fin == debut.addDays(Semaine::jours - 1) ? premier : premier + ' ' + fin.toString(Qt::ISODate);
}

QString Nom_Sur(const QString& nom)
{
    if (nom.isEmpty() || nom == "." || nom == "..")
        return QStringLiteral("_");
    QString sur = nom;
    for (QChar& signe : sur)
        if (signe == u'/' || signe < u' ')
            signe = u'_';
    if (sur.toUtf8().size() <= longueur)
        return sur;
    const QString marque = Marque(nom);
    while (sur.toUtf8().size() > longueur - marque.size())
        sur.chop(1);
    return sur + marque;
}

QString Corriger_Nom_Fichier(const QString& nom)
{
    return Remplacer(nom, u"\\/ .");
}

QString Corriger_Nom_Examen(const QString& nom)
{
    return Remplacer(nom, u"\\/");
}

QString Corriger_Nom_Lettre(const QString& nom)
{
    return Remplacer(nom, u"\\/ ");
}

QString Nettoyer_Nom_Fichier(const QString& nom)
{
    return Nom_Sur(nom.trimmed().removeIf([](QChar signe) { return QStringView(u"'|<>?[]:*").contains(signe); }));
}

QString Nom_Distinct(const QString& nom, const QStringList& tous, QString (*regle)(const QString&))
{
    const QString net = regle(nom);
    const auto confondu = [&](const QString& autre) { return autre != nom && regle(autre).compare(net, Qt::CaseInsensitive) == 0; };
    if (std::none_of(tous.begin(), tous.end(), confondu))
        return net;
    // Not a rank: a file must not pass to somebody else when the list changes.
    return net + Marque(nom);
}

QString Preparer_Fichier(const QString& dossier, const QString& nom, const QString& extension)
{
    if (dossier.isEmpty() || !EcritureSure::Faire_Dossier(dossier))
        throw Erreur(Traduit("%1 : %2").arg(Traduit("Dossier impossible à créer"), Montrer_Chemin(dossier)));
    return dossier + '/' + Nom_Sur(nom) + '.' + extension;
}
