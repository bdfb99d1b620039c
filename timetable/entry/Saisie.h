#pragma once

#include "common/sessions/Semaine.h"
#include "common/sessions/Vue.h"

// A part that takes over the choices of another one; what the other leaves open it keeps.
Seine::Bloc Reprendre(Seine::Bloc partie, const Seine::Bloc& autre);

// Everything that the user enters for one session.
struct Saisie
{
    std::array<Seine::Bloc, Seine::blocs> parties;
    bool toutes = true;               // the same every week
    int groupes = 1, groupes_B = 1;   // 1 to 3, in the first and in the second week
    bool fusionnee = false;           // "11/12/21/22Z", made by a drop, stays what it is
    int Type_Seance = 0, Type_SeanceB = 0;
    int Type_Mitige = 0, minutes_mitige = 0;   // the session starts as another type for some minutes
    int duree = 0;                             // minutes
    QString debut;                             // "08:30"
    QString classe;
    bool commune = false;
    bool controle = false;   // make-up session: a supervised test

    // What a session holds; `rangee` tells the hours that it does not tell itself.
    static Saisie Lire(const Seine& seine, const Creneau& rangee);

    // Of an alternating session one week stays, and is the same every week from then on.
    void Garder_Semaine(bool seconde);
    // Alternating weeks have the same groups: those of the second one.
    CodeSemaine Code() const;
    // Week code and the parts that it has; every other text is empty.
    Seine Construire_Seine() const;
    // Whether it names another subject, room or class than a session does.
    bool Renomme(const Seine& seine) const;
    // The part whose subject is missing: something else was entered for it, or `avant` was a session. A group may be free.
    std::optional<int> Bloc_Sans_Matiere(const Seine& avant, bool proposition) const;

    bool operator==(const Saisie&) const = default;
};

// The cell after the entry. In the teacher view only proposals are entered, in the room view nothing but the type.
Cellule Ecrire_Seance(const Cellule& avant, const Saisie& saisie, const Vue& vue);
