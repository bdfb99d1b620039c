#include "timetable/main/Lien.h"

namespace
{
constexpr char message[] = "Refresh";
}

Lien::Lien(QObject* parent) : QObject(parent)
{
    Timer4.setInterval(4000);
    Timer4.setSingleShot(true);
    connect(&Timer4, &QTimer::timeout, this, &Lien::A_Recharger);
    connect(&serveur, &QTcpServer::newConnection, this, [this] {
        QTcpSocket* premier = serveur.nextPendingConnection();
        const quint16 port = serveur.serverPort();
        serveur.close();   // one peer at a time: when it leaves, even if it was none of ours, the next one may come
        Adopter(premier, Etat::Rompu_Serveur);
        connect(premier, &QTcpSocket::disconnected, this, [this, port] {
            if (!ferme)
                serveur.listen(QHostAddress::Any, port);
        });
        Passer(Etat::Accepte);
    });
}

void Lien::Demarrer_Serveur(quint16 port)
{
    serveur.setMaxPendingConnections(1);
    if (serveur.listen(QHostAddress::Any, port))
        Passer(Etat::Ecoute);
}

void Lien::Connecter_Client(const QString& hote, quint16 port)
{
    auto* vers = new QTcpSocket(this);
    Adopter(vers, Etat::Rompu_Client);
    connect(vers, &QTcpSocket::connected, this, [this] { Passer(Etat::Connecte); });
    Passer(Etat::Connexion);
    vers->connectToHost(hote, port);
}

void Lien::Adopter(QTcpSocket* nouveau, Etat rompu)
{
    pair = nouveau;
    connect(pair, &QTcpSocket::disconnected, this, [this, rompu] { Passer(rompu); });
    connect(pair, &QTcpSocket::readyRead, this, [this] {
        if (!pair->readAll().contains(message))
            return;
        emit Annonce();
        if (!Timer4.isActive())   // a second save meanwhile is read with the first
            Timer4.start();
    });
}

void Lien::Rafraichir_Les_Bases()
{
    if (pair && pair->state() == QAbstractSocket::ConnectedState)
        pair->write(message);
}

void Lien::Fermer()
{
    ferme = true;
    serveur.close();
    if (pair)
        pair->disconnectFromHost();
}

void Lien::Passer(Etat nouveau)
{
    present = nouveau;
    emit Change();
}

QColor Lien::Couleur() const
{
    switch (present) {
    case Etat::Aucun: return {0, 255, 0};
    case Etat::Ecoute:
    case Etat::Rompu_Serveur: return {125, 0, 0};
    case Etat::Connexion:
    case Etat::Rompu_Client: return {0, 0, 125};
    case Etat::Accepte: return {255, 0, 0};
    case Etat::Connecte: return {0, 0, 255};
    }
    return {};
}
