#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/Semestre.h"

#include <QSet>

// The names of classes, teachers, rooms and subjects that a window has met. A session may name somebody who was never listed;
// one who was listed and is no longer has been renamed or deleted while the session waited.
class Repertoire
{
public:
    void Relever(const Base& base);
    bool Disparu(Semestre::Qui qui, const QString& nom) const;   // as of the last Relever

private:
    using Noms = std::array<QSet<QString>, 4>;   // folded, in the order of Semestre::Qui

    Noms presents, rencontres;
    Empreinte marque;
};

// Who or what a session names, as the interface calls it.
QString Nom_Montre(const Contexte& contexte, Semestre::Qui qui, const QString& nom);

// Where a save has met an obstacle: "Classe GL1 A, Lundi, séance 2".
QString Dire_Place(const Contexte& contexte, const QString& classe, const Position& position);

// Before something is recorded for a session that belongs to the other week: 1 A, 2 B.
QString Question_Autre_Semaine(const Contexte& contexte, const QString& matiere, int semaine, const QDate& jour);

// The obstacles that a save of sessions and one of exams both meet, at a place as Dire_Place tells it.
QString Dire_Place_Modifiee(const QString& place);
QString Dire_Nom_Disparu(const QString& place, const QString& nom);

// Throws the Erreur that tells the first of them, and that nothing was stored.
[[noreturn]] void Refuser_Sauvegarde(QStringList obstacles);
