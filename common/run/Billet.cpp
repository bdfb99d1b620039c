#include "common/run/Billet.h"

#include "common/run/Connexion.h"

#include <QJsonDocument>
#include <QJsonObject>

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
        {"base", contexte.Nom_Base},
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
    return Billet{qui, lu["base"].toString(), lu["locale"].toBool()};
}
