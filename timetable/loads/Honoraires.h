#pragma once

#include "platform/Classeur.h"
#include "timetable/loads/Releve.h"

// A teacher's fee memo: his statement and his hourly rates in the template Memoire_Honoraire, whose formulas make the amounts.
// Without `dates` the memo does not tell its interval.
Classeur Generer_Memoire_Honoraire(
    const Contexte& contexte, const DossierCharge& dossier, const Releve& releve, const std::optional<Intervalle>& dates);

// What it pays for an hour of each kind: 0 where neither his record nor his grade tells it.
Repartition Taux_Payes(const Contexte& contexte, const DossierCharge& dossier);

// The statement alone.
Classeur Generer_Releve(const Contexte& contexte, const QString& enseignant, const Releve& releve, const Intervalle& dates);
