#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/Semaine.h"

// A presence keeps the type and the hours that its session had, and is paid by them. When the timetable gives the session others, the user
// alone knows whether they were wrong from the beginning: then the presences follow.
class PresencesTenues
{
public:
    PresencesTenues(const Contexte& contexte, const Semaine& semaine);   // at the sessions that wait to be stored

    const QStringList& Seances() const { return seances; }   // a line for each
    void Suivre(Base& base) const;

private:
    struct Suite
    {
        Creneau horaire;
        int type;
    };

    std::map<int, Suite> suites;   // by `Ident` of the presence
    QStringList seances;
};
