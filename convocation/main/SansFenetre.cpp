#include "convocation/main/SansFenetre.h"

#include "controls/windows/BoiteMessage.h"
#include "controls/windows/FrmMess.h"
#include "convocation/main/Modele.h"
#include "convocation/main/Tirage.h"
#include "platform/Traduction.h"
#include "program/Demarrage.h"

#include <QTimer>

#include <cstdio>

namespace Convocation
{
namespace
{
constexpr int duree_succes = 3000, duree_echec = 8000;   // milliseconds that the user has to read

void Envoyer_Et_Attendre(const Contexte& contexte, const Remise& remise, const Tirage& tirage)
{
    QEventLoop attente;
    QString etat;
    const auto dire = [&](const QString& texte) { Afficher_Message(etat = texte); };
    Envoyer_Lettre(contexte, remise, tirage, &attente, dire, [&](bool reussi) {
        if (reussi)
            QTimer::singleShot(duree_succes, &attente, &QEventLoop::quit);
        else
            attente.exit(1);
    });
    if (attente.exec() != 0)
        throw Erreur(etat);
}

void Signaler(const Remise& remise, const QString& echec)
{
    const QString pour = remise.destinataire.isEmpty() ? QString() : " : " + remise.destinataire;
    const QString texte = Traduit("La lettre n'est pas partie") + pour + "\n\n" + echec;
    std::fprintf(stderr, "%s\n", qUtf8Printable(texte));
    BoiteMessage boite(nullptr, "attention", texte);
    boite.setWindowFlag(Qt::WindowStaysOnTopHint);
    QTimer::singleShot(duree_echec, &boite, &QDialog::accept);
    boite.exec();
}
}

bool Tirer_Sans_Fenetre(Contexte& contexte, const Remise& remise)
{
    try {
        Ouvrir_Emplois(contexte);
        const Tirage tirage = Imprimer_Document(contexte, remise, Faire_Lettre(contexte, remise).lettre);
        if (remise.courriel)
            Envoyer_Et_Attendre(contexte, remise, tirage);
        return true;
    } catch (const std::exception& erreur) {
        Signaler(remise, QString::fromUtf8(erreur.what()));
        return false;
    }
}
}
