#pragma once

#include "tests/Banc.h"

#include <functional>

// What one line of the bench works on: a program folder of its own with the large school, just opened.
class Chantier
{
public:
    using Travail = std::function<void()>;

    Chantier(const QString& ecole, double etalon);

    // What some work costs, as a ratio to the yardstick. `avant` prepares each run and is not counted.
    double Rapport(const Travail& travail, const Travail& avant = {}, int fois = 15) const { return Chrono(travail, avant, fois) / etalon; }
    // In milliseconds, the best of several runs: what the machine does besides only ever adds time.
    static double Chrono(const Travail& travail, const Travail& avant = {}, int fois = 15);

    Banc banc;
    Contexte contexte;

private:
    double etalon;
};

// One line of the bench, in a file that its room's CMakeLists.txt names with `mesure(file libraries…)`:
//     const Mesure ligne("index", [](Chantier& c) { return c.Rapport([&] { Semestre(c.contexte.base, 1); }); });
// It measures what a user waits for, from the act to the painted window or the written file.
struct Mesure
{
    Mesure(const char* nom, std::function<double(Chantier&)> mesurer);
};
