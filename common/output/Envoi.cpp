#include "common/output/Envoi.h"

#include "platform/Erreur.h"
#include "platform/Nombres.h"

#include <QEventLoop>

ServeurCourrier Serveur_Courrier(const Reglages& reglages, Liaison liaison)
{
    ServeurCourrier serveur;
    serveur.adresse = reglages.Lire(Cles::Mail_Smtp);
    if (const int port = Nombres::Entier(reglages.Lire(Cles::Mail_Port)); port > 0)
        serveur.port = port;
    serveur.utilisateur = reglages.Lire(Cles::Mail_From);
    serveur.mot_de_passe = reglages.Lire_Secret(Cles::Mail_Pw);
    serveur.proxy = reglages.Lire(Cles::Mail_Proxxy);
    if (liaison == Liaison::Selon_Compte && serveur.mot_de_passe.isEmpty()) {
        serveur.port = 25;
        serveur.en_clair_admis = true;
    }
    return serveur;
}

void Envoyer_Mail(const Reglages& reglages, Courriel courriel, QObject* fenetre, std::function<void(const QString&)> dire,
    std::function<void(bool)> fini, Liaison liaison)
{
    if (courriel.a.trimmed().isEmpty())
        return;
    courriel.de = reglages.Lire(Cles::Mail_From);
    dire(QStringLiteral("Sending Message"));
    Courrier::Envoyer(Serveur_Courrier(reglages, liaison), courriel, fenetre, [dire, fini](const QString& echec) {
        dire(echec.isEmpty() ? QStringLiteral("Mails send Sucessfully") : echec);
        if (fini)
            fini(echec.isEmpty());
    });
}

bool Envoyer_Mail_Et_Attendre(const Reglages& reglages, const Courriel& courriel, Liaison liaison)
{
    if (courriel.a.trimmed().isEmpty())
        return false;
    QEventLoop attente;
    QString etat;
    bool parti = false;
    const auto finir = [&](bool reussi) {
        parti = reussi;
        attente.quit();
    };
    Envoyer_Mail(
        reglages, courriel, &attente, [&](const QString& texte) { etat = texte; }, finir, liaison);
    attente.exec();
    if (!parti)
        throw Erreur(etat);
    return true;
}
