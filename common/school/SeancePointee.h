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
    std::vector<Creneau> rangee = {};   // the hours of all that its teachers and rooms have in this row on that date, when they are known

    SeancePointee De(const QString& autre) const   // the same for another class that attends it
    {
        SeancePointee sienne = *this;
        sienne.classe = autre;
        return sienne;
    }

    // Marks are found by their row of the grid. It may hold several sessions of one teacher: the hours tell which one is meant.
    bool Concernee(const std::optional<Creneau>& marque) const { return !marque || marque->Chevauche(horaire); }
    // One that meets none of them was made before the hours changed. Where it tells a subject, that must still be the same.
    bool Concernee_Avant(const std::optional<Creneau>& marque, const QString& notee = {}) const
    {
        return marque && !rangee.empty() && (notee.isEmpty() || Base::Egaux(notee, matiere))
            && std::ranges::none_of(rangee, [&](const Creneau& autre) { return marque->Chevauche(autre); });
    }

    // As the tables of attendance hold them.
    QString Debut() const { return Texte_Minutes(horaire.debut); }
    QString Fin() const { return Texte_Minutes(horaire.fin()); }
};
