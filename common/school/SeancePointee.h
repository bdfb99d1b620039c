#pragma once

#include "common/sessions/Temps.h"
#include "platform/Base.h"

#include <algorithm>

// The hours in the columns `Debut` and `Durée` of a mark; nothing when it tells none.
inline std::optional<Creneau> Horaire_Note(const Ligne& marque)
{
    const std::optional<int> debut = Minutes(marque.Texte("Debut"));
    return debut ? std::optional(Creneau{*debut, marque.Entier("Durée")}) : std::nullopt;
}

// What tells a session from the others of its row of the grid. A mark keeps it, as it was when it was made.
struct Repere
{
    QStringList classes;   // folded
    std::optional<Creneau> horaire;

    static Repere De(const QString& classes, const std::optional<Creneau>& horaire)
    {
        return {Base::Plier(classes).split('\\', Qt::SkipEmptyParts), horaire};
    }
    static Repere De(const Ligne& marque) { return De(marque.Texte("Classe"), Horaire_Note(marque)); }

    // Whether a mark is about this session, and not about another one that its teacher or room has in the same row on that date: that of
    // its class has it, whatever the hours are now, or else the one in its hours. None has it when its session has gone.
    bool Concerne(const Repere& seance, const std::vector<Repere>& rangee) const;
};

// One session on one date: what attendance is recorded for.
struct SeancePointee
{
    QString classe, matiere;
    Position position;
    QDate jour;
    Creneau horaire;
    int tranche = 1;
    // What a presence keeps of the session beside its subject.
    QString salle = {};
    int type = 0;
    QHash<QString, std::vector<Repere>> rangees = {};   // all that its teachers and rooms have in this row on that date, by folded name
    QString partant = {};   // the teacher whose marks of sessions that have gone from this row are shown here, too
    int semaine = 0;        // whose part of it is meant: A (1) or B (2), 0 for either

    SeancePointee De(const QString& autre) const   // the same for another class that attends it
    {
        SeancePointee sienne = *this;
        sienne.classe = autre;
        return sienne;
    }

    SeancePointee Sans_Les_Parties() const   // only its own marks
    {
        SeancePointee presente = *this;
        presente.partant.clear();
        return presente;
    }

    bool Se_Tient_A(const std::optional<Creneau>& heures) const { return !heures || heures->Chevauche(horaire); }
    // Whether a mark of this teacher or room is about it. Marks are found by their row of the grid, which may hold several sessions.
    bool Concernee(const QString& nom, const Repere& marque) const;

    // As the tables of attendance hold them.
    QString Debut() const { return Texte_Minutes(horaire.debut); }
    QString Fin() const { return Texte_Minutes(horaire.fin()); }
};
