#pragma once

#include "common/run/Cles.h"
#include "platform/Courrier.h"

// How the mail server is reached.
enum class Liaison {
    Chiffree,       // at the port of the settings, over checked TLS
    Selon_Compte,   // the same when a password is stored; else as a relay: port 25, no login, TLS when it is offered
};

ServeurCourrier Serveur_Courrier(const Reglages& reglages, Liaison liaison);

// Sends one message with the mail settings; the sender is filled in. Returns at once.
// `dire` shows the user how it goes: "Sending Message", then the outcome. `fini` comes after it and tells whether it was sent.
// Without a recipient nothing happens and neither is called.
void Envoyer_Mail(const Reglages& reglages, Courriel courriel, QObject* fenetre, std::function<void(const QString&)> dire,
    std::function<void(bool reussi)> fini = {}, Liaison liaison = Liaison::Chiffree);

// The same for one entry of a batch: events run until the message has left. False without a recipient; throws Erreur when it fails.
bool Envoyer_Mail_Et_Attendre(const Reglages& reglages, const Courriel& courriel, Liaison liaison = Liaison::Chiffree);
