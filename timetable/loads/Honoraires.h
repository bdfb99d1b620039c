#pragma once

#include "platform/Classeur.h"
#include "timetable/loads/Releve.h"

// A teacher's fee memo: his statement and his hourly rates in the template Memoire_Honoraire, whose formulas make the amounts.
// Without `dates` the memo does not tell its interval.
Classeur Generer_Memoire_Honoraire(
    const Contexte& contexte, const DossierCharge& dossier, const Releve& releve, const std::optional<Intervalle>& dates);

// Whether his record or his grade says what an hour pays. Otherwise his memo comes to nothing.
bool A_Un_Taux(const Contexte& contexte, const DossierCharge& dossier);

// The statement alone.
Classeur Generer_Releve(const Contexte& contexte, const QString& enseignant, const Releve& releve, const Intervalle& dates);
