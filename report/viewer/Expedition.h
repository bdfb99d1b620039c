#pragma once

#include "controls/output/Sortie.h"
#include "platform/Courrier.h"
#include "report/main/Rapport.h"

// How the pages of a report leave the program. Failures throw Erreur.
namespace Rapports
{
// To the printer, or into one file of Data/Tmp, which is named after the report, whom and which period it is about, and the `partie` of it,
// if it is no whole one. Gives that file, or "" on paper.
QString Emettre_Rapport(
    const Contexte& contexte, const Rapport& rapport, const QByteArray& pdf, const Sortie& sortie, const QString& partie = {});

// The mail that takes that file to the address of the request. Erreur without an address, or when the load that it is about is missing.
Courriel Courriel_Rapport(const Rapport& rapport, const QString& fichier);

// "Impression automatique": all pages leave without being shown. It returns once the mail, if one is wanted, has left too.
// While the mail server lets it wait, `attendre` hears why; false gives up. Nothing when it was stopped, else as Emettre_Rapport.
std::optional<QString> Expedier(const Contexte& contexte, Rapport rapport, const Sortie& sortie, const Suivi& suivi,
    const std::function<bool(const QString& etat)>& attendre);
}
