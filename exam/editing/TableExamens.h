#pragma once

#include "common/school/Examens.h"

namespace Vodura
{
// The rows of `EXAMEN` in one week, found by class and position.
class TableExamens
{
public:
    TableExamens(Base& base, int tranche, SemaineExamen semaine) : base(base), tranche(tranche), semaine(semaine) {}

    std::vector<Seine> Lire(const QString& classe, const Position& position) const;   // in stored order
    // Row i of the place, which holds `avant[i]`, becomes `apres[i]`, or goes when that is empty. Further ones are added.
    void Ecrire(const QString& classe, const Position& position, const std::vector<Seine>& avant, const std::vector<Seine>& apres);
    void Vider();   // the whole week, for all classes

private:
    Lignes Lignes_De(const QString& classe, const Position& position) const;

    Base& base;
    int tranche;
    SemaineExamen semaine;
};
}
