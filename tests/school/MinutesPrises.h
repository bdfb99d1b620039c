#pragma once

#include <QString>

#include <algorithm>
#include <map>
#include <set>
#include <vector>

// Who and what is taken, minute by minute. It knows only what it is told: the program's own code has no part in it.
class MinutesPrises
{
public:
    // `qui` is a person, a room or a class, `jour` a date or a day of one kind of week. Rows with the same `chose` are one thing.
    void Prendre(const QString& qui, const QString& jour, int debut, int duree, const QString& chose, int ligne)
    {
        std::vector<bool> minutes(24 * 60);
        for (int minute = debut; minute < debut + duree; ++minute)
            minutes.at(size_t(minute)) = true;
        prises[{qui, jour}].push_back({minutes, chose, ligne});
    }

    // The rows of other things that have somebody in these minutes.
    std::set<int> Genants(const QString& qui, const QString& jour, int debut, int duree, const QString& chose) const
    {
        std::set<int> lignes;
        if (const auto siennes = prises.find({qui, jour}); siennes != prises.end())
            for (const Prise& prise : siennes->second)
                for (int minute = debut; minute < debut + duree; ++minute)
                    if (prise.chose != chose && prise.minutes.at(size_t(minute)))
                        lignes.insert(prise.ligne);
        return lignes;
    }

private:
    struct Prise
    {
        std::vector<bool> minutes;
        QString chose;
        int ligne;
    };
    std::map<std::pair<QString, QString>, std::vector<Prise>> prises;
};
