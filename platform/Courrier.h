#pragma once

#include <QList>
#include <QObject>
#include <QStringList>

#include <atomic>
#include <functional>

struct ServeurCourrier
{
    QString adresse;
    int port = 465;                      // 465 speaks TLS from the first byte, every other port switches to it before anything is told
    QString utilisateur, mot_de_passe;   // no password: no login
    QString proxy;
    QString autorites;             // file of trusted certificates, "" for the system's, which SSL_CERT_FILE may name
    bool en_clair_admis = false;   // a server that offers no TLS is written to all the same, but never told a password
    // Seconds before each new try, when the server only puts a message off. Limits of so many messages a minute are over by then,
    // also when another program of the office uses them up in between.
    QList<int> attentes = {20, 45, 70, 70};
};

struct Courriel
{
    QString de, a, objet;   // several recipients are parted by commas or semicolons
    QString html;
    QString page;           // HTML file that takes the place of `html` when it exists; its pictures travel with it
    QString piece_jointe;   // path, "" for none
    QStringList autres_pieces = {};
    QString dossier_images = {};   // where the pictures of `html` lie, if it shows some
    QString copie = {};            // who gets it besides
};

// Sends mail over checked TLS.
namespace Courrier
{
// Why a mail did not leave, as far as the settings or the network can help.
enum class Motif {
    Sans_Reponse,       // no network, or no such server
    Liaison_Peu_Sure,   // the server doesn't prove who it is
    Compte_Refuse,      // it refuses the account or its password
    Connexion_Exigee,   // it takes the mail only from who has logged in
    Message_Refuse,     // it has let us in: this mail or an address of it is the trouble
    Autre,
};

struct Issue
{
    QString echec;   // in the server's own words, "" when the mail has left
    Motif motif = Motif::Autre;
};

// When one message has waited in vain, the next ones of a batch do not: until one is taken.
inline std::atomic<bool> En_Vain = false;

// The text of a page, whatever its encoding. Throws Erreur.
QString Lire_Html(const QString& chemin);

// Returns at once. `fini` later runs in the main thread, unless `recepteur` is gone by then. While the server wants to be asked again
// later, `patienter` hears its words every second, or "" while it says nothing; false gives up.
// A message on its way is finished before the program ends.
void Envoyer(const ServeurCourrier& serveur, const Courriel& courriel, QObject* recepteur, std::function<void(const Issue& issue)> fini,
    std::function<bool(const QString& raison)> patienter = {});
}
