#include "convocation/main/SansFenetre.h"

#include "common/output/Envoi.h"
#include "common/output/Tirages.h"
#include "controls/windows/BoiteMessage.h"
#include "controls/windows/MotDePasseCible.h"
#include "convocation/main/Modele.h"
#include "convocation/main/Tirage.h"
#include "platform/Patience.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "program/Demarrage.h"

#include <QDateTime>
#include <QFile>
#include <QStandardPaths>
#include <QTimer>

#include <cstdio>
#include <unistd.h>

namespace Convocation
{
namespace
{
constexpr int duree_echec = 8000;    // milliseconds that the user has to read
constexpr int duree_en_vain = 600;   // seconds: by then the server may take letters again

// Nobody is there to log in: on a network the program that sends the letter tells who has.
void Reconnaitre(Contexte& contexte)
{
    const std::optional<Billet> billet = Billet::Lire(Programmes::Billet_Recu());
    if (billet && billet->emploi == Billet::Emploi_Ouvert(contexte))
        contexte.Connecter(billet->utilisateur);
    if (contexte.Connexion_Due())
        throw Erreur(Traduit("Sur un réseau, une lettre part d'un programme où vous êtes connecté."));
}

// Each letter of a batch has a program of its own: a file tells the next one.
QString Trace(const char* quoi)
{
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/mirvate-" + quoi + '-' + QString::number(::getppid());
}

// Who gives no password for one letter isn't asked for the next.
QString Demander_Une_Fois(const QString& compte)
{
    QFile decline(Trace("sans-courrier"));
    if (decline.exists())
        return {};
    const QString mot = Mot_De_Passe_Courrier(compte);
    if (mot.isEmpty())
        decline.open(QIODevice::WriteOnly);
    return mot;
}

// Gives what became of the mail.
QString Envoyer_Et_Attendre(const Contexte& contexte, const Remise& remise, const Tirage& tirage)
{
    QEventLoop attente;
    QString etat;
    const auto dire = [&](const QString& texte) { etat = texte; };
    std::function<bool()> attendre;   // once the server lets us wait
    const auto arreter = [&] {
        if (!attendre && Patience)
            attendre = Patience(etat);
        return attendre && !attendre();
    };
    QFile en_vain(Trace("courrier-en-vain"));
    Courrier::En_Vain = en_vain.open(QIODevice::ReadOnly)
        && std::abs(QDateTime::currentSecsSinceEpoch() - en_vain.readAll().toLongLong()) < duree_en_vain;
    en_vain.close();
    Envoyer_Lettre(
        contexte, remise, tirage, &attente, dire, [&](bool reussi) { attente.exit(reussi ? 0 : 1); }, arreter);
    const bool parti = attente.exec() == 0;
    if (!Courrier::En_Vain)
        en_vain.remove();
    else if (en_vain.open(QIODevice::WriteOnly))
        en_vain.write(QByteArray::number(QDateTime::currentSecsSinceEpoch()));
    if (!parti)
        throw Erreur(etat);
    return etat;
}

QString Faire_Partir(const Contexte& contexte, const Remise& remise)
{
    if (!remise.lignes.isEmpty() && Perd_Les_Lignes(Charger_Modele(remise)))   // nobody sees it before its reader
        throw Erreur(Traduit("Aucun champ ne prend les lignes : écrivez [Séance], avec é, ou [Absence], sans le coller à un mot.") + '\n'
            + Montrer_Chemin(Chemin_Modele(remise)));
    const Tirage tirage = Imprimer_Document(contexte, remise, Faire_Lettre(contexte, remise).lettre);
    return remise.courriel ? Envoyer_Et_Attendre(contexte, remise, tirage) : Dire_Tirage(tirage);
}

// On a line that was written by hand nobody waits for the answer.
void Signaler(const QString& texte)
{
    std::fprintf(stderr, "%s\n", qUtf8Printable(texte));
    BoiteMessage boite(nullptr, "attention", texte);
    boite.setWindowFlag(Qt::WindowStaysOnTopHint);
    QTimer::singleShot(duree_echec, &boite, &QDialog::accept);
    boite.exec();
}
}

bool Tirer_Sans_Fenetre(Contexte& contexte, const Remise& remise, bool attendu)
{
    if (attendu && Demander_Mot_De_Passe)
        Demander_Mot_De_Passe = Demander_Une_Fois;
    bool reussi = true;
    QString reponse, qui = remise.destinataire;
    try {
        Ouvrir_Emplois(contexte);
        Reconnaitre(contexte);
        qui = remise.Nom_Destinataire(contexte);
        reponse = Faire_Partir(contexte, remise);
    } catch (const std::exception& erreur) {
        reussi = false;
        const QString echec = Traduit("La lettre n'est pas partie");
        reponse = (qui.isEmpty() ? echec : Traduit("%1 : %2").arg(echec, qui)) + "\n\n" + QString::fromUtf8(erreur.what());
    }
    if (attendu)
        std::printf("%s\n", qUtf8Printable(reponse));
    else if (!reussi)
        Signaler(reponse);
    return reussi;
}
}
