#include "common/run/Billet.h"

#include "common/run/Connexion.h"

#include <QFileInfo>
#include <QJsonDocument>
#include <QJsonObject>

QString Billet::Emploi_Ouvert(const Contexte& contexte)
{
    return contexte.base.Sur_Serveur() ? contexte.Nom_Base : QFileInfo(contexte.base.Chemin()).canonicalFilePath();
}

QString Billet::Emettre(const Contexte& contexte)
{
    const Utilisateur& qui = contexte.utilisateur;
    if (qui.domaine == Utilisateur::Aucun)
        return {};
    const QJsonObject billet{
        {"nom", qui.User},
        {"domaine", QString::fromUtf16(Domaine_Connexion(qui.domaine).mot)},
        {"niveau", qui.Niveau_Privilege},
        {"classe", qui.Classe},
        {"emploi", Emploi_Ouvert(contexte)},
        {"locale", contexte.Installation_Locale},
    };
    return QString::fromUtf8(QJsonDocument(billet).toJson(QJsonDocument::Compact));
}

std::optional<Billet> Billet::Lire(const QString& texte)
{
    const QJsonObject lu = QJsonDocument::fromJson(texte.toUtf8()).object();
    const Utilisateur qui{
        .User = lu["nom"].toString(),
        .domaine = Domaine_De(lu["domaine"].toString()),
        .Niveau_Privilege = lu["niveau"].toInt(Utilisateur().Niveau_Privilege),
        .Classe = lu["classe"].toString(),
    };
    if (qui.domaine == Utilisateur::Aucun)
        return {};
    return Billet{qui, lu["emploi"].toString(), lu["locale"].toBool()};
}
