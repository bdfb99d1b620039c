#pragma once

#include "platform/Fichiers.h"
#include "platform/Outil.h"

#include <QMap>
#include <QSslKey>
#include <QSslSocket>
#include <QTcpServer>

// A mail server that speaks TLS after STARTTLS and keeps what it is told.
class Messagerie : public QTcpServer
{
public:
    // Writes `nom`.pem and `nom`.key, for the host "localhost", also by its number.
    static void Certifier(const QString& nom)
    {
        Lancer_Outil("openssl",
            {"req", "-x509", "-newkey", "rsa:2048", "-nodes", "-subj", "/CN=localhost", "-addext",
                "subjectAltName=DNS:localhost,IP:127.0.0.1", "-keyout", nom + ".key", "-out", nom + ".pem"});
    }

    explicit Messagerie(const QString& nom, bool chiffre = true) : certificat(nom + ".pem"), cle(nom + ".key"), chiffre(chiffre)
    {
        listen(QHostAddress::LocalHost);
    }

    QByteArray recu, message;              // commands, and the last mail
    QMap<QByteArray, QByteArray> boites;   // mails by their last recipient
    QByteArray inconnu;                    // an address that is refused …
    QByteArray refus = "550 inconnu";      // … and how
    int occupee = 0;                       // how many messages are put off at first
    bool ferme = false;                    // to everybody who logs in
    bool exige = false;                    // that one logs in
    bool raccroche = false;                // instead of taking a message

protected:
    void incomingConnection(qintptr poignee) override
    {
        auto* client = new QSslSocket(this);
        client->setSocketDescriptor(poignee);
        client->setLocalCertificate(certificat);
        client->setPrivateKey(QSslKey(Fichiers::Lire(cle), QSsl::Rsa));
        connect(client, &QSslSocket::readyRead, this, [=, this] {
            while (client->canReadLine())
                Repondre(client, client->readLine());
        });
        client->write("220 essai\r\n");
    }

private:
    void Repondre(QSslSocket* client, const QByteArray& ligne)
    {
        if (en_message) {
            message += ligne;
            if (ligne != ".\r\n")
                return;
            en_message = false;
            if (raccroche)
                return client->abort();
            boites[destinataire] += message;
            client->write("250 pris\r\n");
            return;
        }
        recu += ligne;
        if (ligne.startsWith("EHLO"))
            client->write(client->isEncrypted() ? "250-essai\r\n250 AUTH PLAIN\r\n"
                    : chiffre                   ? "250-essai\r\n250 STARTTLS\r\n"
                                                : "250 essai\r\n");
        else if (ligne.startsWith("STARTTLS")) {
            client->write("220 oui\r\n");
            client->startServerEncryption();
        } else if (ligne.startsWith("AUTH"))
            client->write("334 \r\n");
        else if (recu.endsWith("AUTH PLAIN\r\n" + ligne))
            client->write(ferme ? "535-5.7.8 mot de passe\r\n535 5.7.8 d'application exigé\r\n" : "235 entrez\r\n");
        else if (ligne.startsWith("DATA")) {
            en_message = true;
            message.clear();
            client->write("354 dites\r\n");
        } else if (ligne.startsWith("MAIL") && exige && !recu.contains("AUTH"))
            client->write("530 5.7.0 connexion exigée\r\n");
        else if (ligne.startsWith("MAIL") && occupee > 0) {
            --occupee;
            client->write("450-4.7.1 trop\r\n450 4.7.1 de courrier\r\n");
        } else if (ligne.startsWith("RCPT")) {
            destinataire = ligne.mid(ligne.indexOf('<') + 1).trimmed().chopped(1);
            client->write((destinataire == inconnu ? refus : "250 bien") + "\r\n");
        } else
            client->write("250 bien\r\n");
    }

    QString certificat, cle;
    QByteArray destinataire;
    bool chiffre, en_message = false;
};
