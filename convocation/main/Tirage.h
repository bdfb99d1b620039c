#pragma once

#include "common/output/Remise.h"
#include "common/run/Contexte.h"
#include "convocation/rtf/Lettre.h"
#include "platform/Page.h"

// A letter on paper, in a PDF file, in a mail.
namespace Convocation
{
// `qui`: whose letter it is, told on its further pages.
Page Imprimer_RTF(const Lettre& lettre, const QString& qui = {});

QString Nom_Fichier(const Remise& remise);   // of its PDF, without the ending

struct Tirage
{
    QByteArray pdf;
    QString Fichier_PDF;   // "" when it went to the printer
};
QString Dire_Tirage(const Tirage& tirage);   // where it has gone
// To the printer, or into the folder of the hand-off. Throws Erreur.
Tirage Imprimer_Document(const Contexte& contexte, const Remise& remise, const Lettre& lettre);

// Returns at once; `dire`, `fini` and `arret` are those of Envoyer_Mail. Throws Erreur when the hand-off names no address.
void Envoyer_Lettre(const Contexte& contexte, const Remise& remise, const Tirage& tirage, QObject* recepteur,
    std::function<void(const QString&)> dire, std::function<void(bool reussi)> fini, std::function<bool()> arret = {});
}
