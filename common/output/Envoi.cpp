#include "common/output/Envoi.h"

#include "common/run/Cles.h"
#include "platform/Erreur.h"
#include "platform/Nombres.h"
#include "platform/Patience.h"
#include "platform/Traduction.h"

#include <QEventLoop>

using Courrier::Motif;

namespace
{
// What the user can do about it himself.
QString Avec_Conseil(const QString& echec, Motif motif)
{
    if (motif != Motif::Message_Refuse && motif != Motif::Autre)
        return echec + '\n' + Traduit("Vérifiez le réseau, puis le cadre « Mail » des Paramètres, sur l'installation locale.");
    return echec;
}

// The server and the account are the school's, the password is each station's: it is asked for where a server first wants it. "" once
// the user has declined.
QString Nouveau_Mot_De_Passe(const ServeurCourrier& serveur, Motif motif)
{
    static bool decline = false;
    const bool voulu = motif == Motif::Compte_Refuse || motif == Motif::Connexion_Exigee
        || (motif == Motif::Sans_Reponse && serveur.en_clair_admis
            && serveur.adresse != QStringView(Cles::Mail_Smtp.defaut));   // or nobody has named a server yet
    if (!voulu || decline || !Demander_Mot_De_Passe)
        return {};
    const QString mot = Demander_Mot_De_Passe(serveur.utilisateur + ", " + serveur.adresse);
    decline = mot.isEmpty();
    return mot;
}

QString Pour(const QString& compte, const QString& adresse)
{
    return compte + '\n' + adresse;
}

ServeurCourrier Serveur_Courrier(const Reglages& reglages, Liaison liaison)
{
    ServeurCourrier serveur;
    serveur.adresse = reglages.Lire(Cles::Mail_Smtp);
    if (const int port = Nombres::Entier(reglages.Lire(Cles::Mail_Port)); port > 0)
        serveur.port = port;
    serveur.utilisateur = reglages.Lire(Cles::Mail_From);
    // A timetable may name any server.
    if (const QString pour = reglages.Lire(Cles::Mail_Pw_Pour);
        pour.isEmpty() || Base::Egaux(pour, Pour(serveur.utilisateur, serveur.adresse)))
        serveur.mot_de_passe = reglages.Lire_Secret(Cles::Mail_Pw);
    serveur.proxy = reglages.Lire(Cles::Mail_Proxxy);
    serveur.autorites = reglages.Lire(Mail_Autorite);
    if (liaison == Liaison::Selon_Compte && reglages.Lire(Cles::Mail_Pw).isEmpty()) {
        serveur.port = 25;
        serveur.en_clair_admis = true;
    }
    return serveur;
}
}

void Garder_Mot_De_Passe(Reglages& reglages, const QString& mot, const QString& compte, const QString& adresse)
{
    reglages.Ecrire_Ensemble([&] {
        reglages.Ecrire_Secret(Cles::Mail_Pw, mot);
        reglages.Ecrire(Cles::Mail_Pw_Pour, Pour(compte, adresse));
    });
}

namespace
{
void Envoyer(const Reglages& reglages, Courriel courriel, QObject* fenetre, std::function<void(const QString&)> dire,
    std::function<void(const Courrier::Issue&)> fini, Liaison liaison, std::function<bool()> arret)
{
    const ServeurCourrier serveur = Serveur_Courrier(reglages, liaison);
    courriel.de = serveur.utilisateur;
    courriel.copie = reglages.Lire(Cles::Mail_Cc);
    dire(Traduit("Mail en cours d'Envoi"));
    const auto patienter = [dire, arret, dite = QString()](const QString& raison) mutable {
        const QString etat = raison.isEmpty() ? Traduit("Le serveur de courrier ne répond pas encore")
                                              : Traduit("%1 : %2").arg(Traduit("Le serveur de courrier demande d'attendre"), raison);
        if (std::exchange(dite, etat) != etat)
            dire(etat);
        return !arret || !arret();
    };
    const auto finir = [=, &reglages](const Courrier::Issue& issue) {
        const auto& [echec, motif] = issue;
        Reglages poste;
        if (const QString mot = Nouveau_Mot_De_Passe(serveur, motif); !mot.isEmpty()) {
            const auto essaye = [fini, avant = poste.Lire(Cles::Mail_Pw), pour = poste.Lire(Cles::Mail_Pw_Pour)](const auto& essai) {
                Reglages ici;
                // One that opens nothing isn't kept: a server that wants none would be closed by it.
                if (!essai.echec.isEmpty() && essai.motif != Motif::Message_Refuse)
                    ici.Ecrire_Ensemble([&] {
                        ici.Ecrire(Cles::Mail_Pw, avant);
                        ici.Ecrire(Cles::Mail_Pw_Pour, pour);
                    });
                fini(essai);
            };
            Garder_Mot_De_Passe(poste, mot, serveur.utilisateur, serveur.adresse);
            return Envoyer(reglages, courriel, fenetre, dire, essaye, liaison, arret);
        }
        if (echec.isEmpty() && !serveur.mot_de_passe.isEmpty() && poste.Lire(Cles::Mail_Pw_Pour).isEmpty())
            try {
                Garder_Mot_De_Passe(poste, serveur.mot_de_passe, serveur.utilisateur, serveur.adresse);
            } catch (const Erreur&) {   // the mail has left all the same
            }
        dire(echec.isEmpty() ? Traduit("Courrier envoyé") : Avec_Conseil(echec, motif));
        fini(issue);
    };
    Courrier::Envoyer(serveur, courriel, fenetre, finir, patienter);
}
}

void Envoyer_Mail(const Reglages& reglages, Courriel courriel, QObject* fenetre, std::function<void(const QString&)> dire,
    std::function<void(bool)> fini, Liaison liaison, std::function<bool()> arret)
{
    if (courriel.a.trimmed().isEmpty())
        return;
    const auto finir = [fini](const Courrier::Issue& issue) {
        if (fini)
            fini(issue.echec.isEmpty());
    };
    Envoyer(reglages, std::move(courriel), fenetre, std::move(dire), finir, liaison, std::move(arret));
}

bool Envoyer_Mail_Et_Attendre(const Reglages& reglages, const Courriel& courriel, Liaison liaison,
    const std::function<void(const QString&)>& dire, const std::function<bool()>& arret)
{
    if (courriel.a.trimmed().isEmpty())
        return false;
    QEventLoop attente;
    QString etat;
    bool parti = false;
    std::function<bool()> attendre;   // once the server wants to be asked again later
    const auto arreter = [&] {
        if (!attendre && Patience)
            attendre = Patience(etat);
        return attendre && !attendre();
    };
    const auto finir = [&](bool reussi) {
        parti = reussi;
        attente.quit();
    };
    const auto noter = [&](const QString& texte) {
        etat = texte;
        if (dire)
            dire(texte);
    };
    Envoyer_Mail(reglages, courriel, &attente, noter, finir, liaison, arret ? arret : arreter);
    attente.exec();
    if (!parti)
        throw Erreur(etat);
    return true;
}
