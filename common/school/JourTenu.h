#pragma once

#include "common/school/Calendrier.h"
#include "common/sessions/Moment.h"

// Which weekly sessions are held on a date, and which of their parts. It asks no database: whoever makes it tells it the make-up sessions
// and the absences of that date. What a session counts for, in a fee, a rate or a list of rooms, each decides himself; so for holidays.
class JourTenu
{
public:
    JourTenu() = default;   // that of any week
    JourTenu(const std::vector<Calendrier::Tranche>& tranches, const QDate& date, int premier_jour);

    QDate date;
    int periode = 0;   // whose sessions are held; 0 outside all periods
    int semaine = 0;   // 1 week A, 2 week B; 0 either, as outside all periods

    // What a class has at a place of the week on this date: a make-up session or a test; a record of absence.
    void Noter_Rattrapage(const QString& classe, const Position& place) { rattrapages.emplace_back(classe, place); }
    void Noter_Absence(const QString& classe, const Position& place, const Seine& absence) { absences.push_back({classe, place, absence}); }

    // A make-up session takes the whole place of its class: groups that it leaves out are free.
    bool Est_Remplacee(const QString& classe, const Position& place) const;
    // Whether this part of a session belongs to the week of the date.
    bool Tient(const Seine& seance, int bloc) const { return Se_Tient(seance.Forme(), bloc, semaine); }
    // The lesson without the rooms that absences leave free: whoever is there keeps his.
    Seine Sans_Les_Salles_Libres(const QString& classe, const Position& place, Seine lecon) const;

private:
    struct Absence
    {
        QString classe;
        Position place;
        Seine seance;
    };

    std::vector<std::pair<QString, Position>> rattrapages;
    std::vector<Absence> absences;
};
