#pragma once

#include "common/school/PlansEtudes.h"

// The one way in which the programs change study plans, specialities and assignments.

// A row as the user saw it, and as it shall be. Without `avant` it is added, without `apres` removed.
// A line of a plan is found by `Ident`, specialities by their teacher, an assignment by teacher and subject. Of several rows with one
// key the first is read and changed, and all are removed.
template <typename T>
struct Retouche
{
    std::optional<T> avant = {}, apres = {};
    bool depassee = false;   // another station has changed the row since; `avant` now tells how it stands
};

// Stores all or nothing, and of each row only the columns that differ. False when a row is `depassee`: nothing is stored then, and
// the same call again replaces what the other station wrote. Rows for a teacher who is gone or renamed are an Erreur.
template <typename T>
bool Retoucher(Base& base, std::vector<Retouche<T>>& retouches);

// What the user is told then. `ou` names the rows.
QString Texte_Depassement(const QStringList& ou);

// The row that counts for each teacher, under Cle_Enseignant.
QString Cle_Enseignant(const QString& nom);
QHash<QString, Specialites> Specialites_Par_Enseignant(const Base& base);
QHash<QString, Affectation> Affectations_Par_Enseignant(const Base& base, const QString& matiere);
