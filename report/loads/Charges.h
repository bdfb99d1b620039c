#pragma once

#include "common/output/ListeRapport.h"
#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The loads of teachers, as the main program has computed them: those of all from its table, that of one from its exported list.
namespace Rapports
{
struct ChoixCharges
{
    QString statut = {};            // "" for all
    QString grade = {};             // its code, "" for all
    bool Supplementaires = false;   // only who is owed something
};

// `Charges`, by name. Part-time teachers are listed only when they have a session in the chosen semester.
Rangees Liste_Charges(const Contexte& contexte, const Generales& generales, const ChoixCharges& choix);

struct ChargeIndividuelle
{
    Rangees rangees;   // `chargeu`
    QString Sous_Titre;
    QString Note_Rapport;   // the sums; without them, what to do to get them
};

// A file that is missing or lacks the teacher is no Erreur: the note tells it.
ChargeIndividuelle Lire_Contenu(const Contexte& contexte, const QString& enseignant);

// The list of loads that the main program has exported, read once for many teachers. A file that cannot be read is an Erreur.
class ListeExportee
{
public:
    explicit ListeExportee(const Contexte& contexte);

    // Found by the teacher's title and name, in the language of the interface.
    std::optional<Contenu::Bloc> Bloc(const QString& enseignant) const;
    // A colleague has his title and his Arabic name. The list cannot tell whose fees are whose, so neither has a block.
    bool Confondu(const QString& enseignant) const;

private:
    const Contexte& contexte;
    QStringList lignes;
    QHash<QString, qsizetype> entetes;   // the line at which each teacher's block begins
    QHash<QString, int> porteurs;        // how many teachers have each title and name
};

// The note of a report that found no load, after the reason if there is one.
QString Note_Sans_Charge(const Contexte& contexte, const QString& raison);
QString Note_Confondus(const Contexte& contexte, const QStringList& enseignants);
}
