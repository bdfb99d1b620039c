#pragma once

#include "common/school/NomsArabes.h"

class Annuaire;
class Seine;

// Who answers for an exam: as a text, the names with "\" between them.
namespace Vodura
{
QString Joindre_Responsables(const Seine& seine);
void Separer_Responsables(Seine& seine, const QString& noms);   // the third place keeps all further names

// The same text as an Arabic window shows it, and back from what was typed: there a comma parts names, too.
QString Montrer_Responsables(const NomsArabes& arabes, const QString& noms);
QString Lire_Responsables(const NomsArabes& arabes, const Annuaire& annuaire, const QString& montres);

// Those of them who have no teacher's record; "" when all have one.
QString Inconnus(const Annuaire& annuaire, const QString& noms);

// What the weekly timetable teaches a class, in one semester or, with 0, in all: the subjects in the order of their first session,
// and the teachers of a subject in the first session that has any: the lecture's, not those of each group.
QStringList Matieres_Enseignees(const Base& base, const QString& classe, int tranche);
QString Enseignants_Matiere(const Base& base, const QString& matiere, const QString& classe, int tranche);
}
