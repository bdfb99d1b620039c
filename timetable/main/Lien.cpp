#include "timetable/main/Lien.h"

namespace
{
constexpr char message[] = "Refresh";
constexpr int pairs_au_plus = 16;
}

Lien::Lien(QObject* parent) : QObject(parent)
{
    rechargement.setInterval(4000);
    rechargement.setSingleShot(true);
    connect(&rechargement, &QTimer::timeout, this, &Lien::A_Recharger);
    connect(&serveur, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket* nouveau = serveur.nextPendingConnection()) {
            if (pairs.size() == pairs_au_plus)
                pairs.first()->abort();
            Adopter(nouveau, Etat::Rompu_Serveur);
            Passer(Etat::Accepte);
        }
    });
}

Lien::~Lien()
{
    for (QTcpSocket* pair : std::as_const(pairs))
        pair->disconnect(this);
}

void Lien::Demarrer_Serveur(quint16 port)
{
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

void Lien::Adopter(QTcpSocket* pair, Etat rompu)
{
    pairs << pair;
    connect(pair, &QTcpSocket::disconnected, this, [this, pair, rompu] {
        pairs.removeOne(pair);
        pair->deleteLater();
        if (pairs.isEmpty())
            Passer(rompu);
    });
    connect(pair, &QTcpSocket::readyRead, this, [this, pair] {
        if (!pair->readAll().contains(message))
            return;
        emit Annonce();
        if (!rechargement.isActive())   // a second save meanwhile is read with the first
            rechargement.start();
    });
}

void Lien::Rafraichir_Les_Bases()
{
    for (QTcpSocket* pair : std::as_const(pairs))
        if (pair->state() == QAbstractSocket::ConnectedState)
            pair->write(message);
}

void Lien::Fermer()
{
    serveur.close();
    for (QTcpSocket* pair : QList(pairs))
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
