#pragma once

#include "platform/Courrier.h"
#include "platform/Reglages.h"

// How the mail server is reached.
enum class Liaison {
    Chiffree,       // at the port of the settings, over checked TLS
    Selon_Compte,   // the same when a password is stored; else as a relay: port 25, no login, TLS when it is offered
};

// File with the certificate that vouches for the mail server, where no authority known to the system does.
inline constexpr Cle<const char16_t*> Mail_Autorite{u"Mail_Autorite", u""};

// Asks the user for the password of the mail account at its server: "" when he gives none. A program without windows leaves it empty.
inline std::function<QString(const QString& compte)> Demander_Mot_De_Passe;

// Stores the password of the mail account, and for which account at which server it is: no other gets it.
void Garder_Mot_De_Passe(Reglages& reglages, const QString& mot, const QString& compte, const QString& adresse);

// Sends one message with the mail settings; the sender and the copy are filled in. Returns at once.
// `dire` shows the user how it goes: that it is being sent, what the server says when it wants to be asked again, then the outcome.
// `fini` comes after it and tells whether it was sent. `arret` ends the waiting for such a server.
// Without a recipient nothing happens and none of them is called.
void Envoyer_Mail(const Reglages& reglages, Courriel courriel, QObject* fenetre, std::function<void(const QString&)> dire,
    std::function<void(bool reussi)> fini = {}, Liaison liaison = Liaison::Chiffree, std::function<bool()> arret = {});

// The same for one entry of a batch: events run until the message has left. False without a recipient; throws Erreur when it fails.
bool Envoyer_Mail_Et_Attendre(const Reglages& reglages, const Courriel& courriel, Liaison liaison = Liaison::Chiffree,
    const std::function<void(const QString&)>& dire = {}, const std::function<bool()>& arret = {});
