#include "controls/output/EnvoiSuivi.h"

#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QEventLoopLocker>

void Envoyer_Et_Dire(const Reglages& reglages, const Courriel& courriel, Liaison liaison)
{
    const auto dernier_mot = std::make_shared<QString>();
    const auto dire = [dernier_mot](const QString& texte) { Afficher_Message(*dernier_mot = texte); };
    const auto attente = std::make_shared<std::optional<QEventLoopLocker>>(std::in_place);
    const auto finir = [dernier_mot, a = courriel.a, attente](bool reussi) {
        if (!reussi)
            Messages::Avertir(QApplication::activeWindow(), Traduit("Courrier pour %1 :").arg(a) + '\n' + *dernier_mot);
        attente->reset();   // here, since the mail's thread may hold the last copy of this function
    };
    Envoyer_Mail(reglages, courriel, qApp, dire, finir, liaison);
}
