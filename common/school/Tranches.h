#pragma once

#include "platform/Base.h"

// Work on whole semesters. Each act is all or nothing; those that change sessions make the safety copy first.
namespace Tranches
{
// The semester of Ramadan is known by this name. It lies within another one.
inline const QString ramadan = QStringLiteral("Ramadan");

// A semester number as typed: a whole number from 1. Anything else is an Erreur.
int Numero(const QString& texte);

// Replaces the sessions of `destination`. Between periods of one semester, refusals and wishes come along.
void Dupliquer_Sub_Semestre(Base& base, int source, int destination);
// Who has told none in `source` keeps those that he has.
void Reprendre_Refus(Base& base, int source, int destination);
void Vider_Sub_Semestre(Base& base, int tranche);                     // removes its sessions and nothing else
void Supprimer_Tranche(Base& base, int tranche);                      // the same, and the semester itself
void Renommer_Sub_Semestre(Base& base, int ancienne, int nouvelle);   // in sessions, absences, wishes and study plans

// A semester that is being added. It begins on a Monday and lasts to the end of that year.
struct Nouvelle
{
    QString nom;
    QDate debut, fin;
    QString nom_arabe = {};
    QVariant semestre = {};   // number of that of which it is a part
};
// That of the present week; after the last semester, when that one has not begun before.
Nouvelle Proposer(const Base& base, const QDate& aujourdhui);
// Adds it and ends the semester before it on the eve, unless that was over before the summer. It must begin after that one has. Ramadan
// stays as it is.
void Ajouter_Tranche(Base& base, int ident, const Nouvelle& tranche);

// Replaces all semesters by weeks: `nombre` in each half of the year, the first from the Monday before `rentree`.
void Creer_Semaines(Base& base, const QDate& rentree, int nombre);
}
