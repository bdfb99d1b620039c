#pragma once

#include "platform/Reglages.h"

#include <QStringList>

#include <optional>

// The print queues of this machine. Everything is printed as a PDF document, so paper and file never differ.
namespace Imprimantes
{
inline constexpr Cle<const char16_t*> Choisie{u"Imprimante", u""};   // the setting that names the queue which the user has chosen

QStringList Noms();   // in the system's order

// The queue of this name, without regard to case. For "", the system's own choice, or the first queue when it has made none.
// "" when there is no such queue: a document never goes to another printer than the one that was asked for.
QString Trouver(const QString& nom);

// Hands documents to a queue, as one job on A4 paper. Throws Erreur with the system's reason when the queue does not take it.
// Of several files, none begins on the back of another.
void Imprimer(const QByteArray& pdf, const QString& imprimante, const QString& titre);
void Imprimer(const QStringList& fichiers, const QString& imprimante, const QString& titre);

// Why documents stay in this queue, in the system's own words. Nothing when it prints, as far as the system knows.
std::optional<QString> Panne(const QString& imprimante);
}
