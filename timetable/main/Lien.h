#pragma once

#include <QColor>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

// The link between two stations that work on one timetable: a save on one makes the other read again.
// The message is the word "Refresh", without reply. Who has crashed, or only holds the line, keeps no other station out.
class Lien : public QObject
{
    Q_OBJECT

public:
    enum class Etat { Aucun, Ecoute, Connexion, Accepte, Connecte, Rompu_Serveur, Rompu_Client };
    static constexpr quint16 port_du_lien = 1952;

    explicit Lien(QObject* parent = nullptr);
    ~Lien() override;

    void Demarrer_Serveur(quint16 port = port_du_lien);
    void Connecter_Client(const QString& hote, quint16 port = port_du_lien);
    void Rafraichir_Les_Bases();                // tells whoever is connected
    void Differer() { rechargement.start(); }   // A_Recharger comes once more, later
    void Fermer();

    Etat etat() const { return present; }
    QColor Couleur() const;   // of the bar that shows the state
    quint16 Port() const { return serveur.serverPort(); }

signals:
    void Change();        // the state, and with it the colour
    void Annonce();       // the peer has saved: the chooser list of the timetable takes the focus
    void A_Recharger();   // four seconds later: reload the shown timetable and beep

private:
    void Adopter(QTcpSocket* pair, Etat rompu);
    void Passer(Etat nouveau);

    QTcpServer serveur;
    QList<QTcpSocket*> pairs;
    QTimer rechargement;   // other stations see a save only when its file is written
    Etat present = Etat::Aucun;
};
