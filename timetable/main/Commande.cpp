#include "timetable/main/Commande.h"

#include <QRegularExpression>
#include <QStringList>

Commande Commande::Lire(const QString& ligne)
{
    const QStringList mots = ligne.split(QRegularExpression("\\s+"), Qt::SkipEmptyParts);
    Commande commande;
    bool avec = false, sans = false;
    for (qsizetype i = 0; i < mots.size(); ++i) {
        const QString mot = mots[i].toLower();
        const QString nu = mot.startsWith('/') || mot.startsWith('-') ? mot.mid(1) : mot;
        avec = avec || nu == "skin";
        sans = sans || nu == "noskin";
        commande.RAZ = commande.RAZ || nu == "raz";
        commande.Net = commande.Net || nu == "net";
        commande.Setup = commande.Setup || nu == "setup";
        commande.Server = commande.Server || nu == "server";
        commande.P = commande.P || mot == "/p";
        if (nu == "client" && i + 1 < mots.size())
            commande.Client = mots[++i];   // a host's name is no command word
    }
    if (avec || sans)
        commande.Skin = !sans;
    if (commande.Server)
        commande.Client.clear();
    return commande;
}
