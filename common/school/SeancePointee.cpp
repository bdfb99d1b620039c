#include "common/school/SeancePointee.h"

#include <algorithm>

bool Repere::Concerne(const Repere& seance, const std::vector<Repere>& rangee) const
{
    const auto ressemblance = [&](const Repere& autre) {
        if (std::ranges::any_of(classes, [&](const QString& classe) { return autre.classes.contains(classe); }))
            return 3;
        return !horaire || !autre.horaire ? 0 : horaire == autre.horaire ? 2 : horaire->Chevauche(*autre.horaire) ? 1 : 0;
    };
    const int sienne = ressemblance(seance);
    return (sienne > 0 || classes.isEmpty() || !horaire)
        && std::ranges::none_of(rangee, [&](const Repere& autre) { return ressemblance(autre) > sienne; });
}

bool SeancePointee::Concernee(const QString& nom, const Repere& marque) const
{
    const auto rangee = rangees.constFind(Base::Plier(nom));
    if (rangee == rangees.constEnd())
        return Se_Tient_A(marque.horaire);
    const auto notee = [&](const Repere& seance) { return marque.Concerne(seance, *rangee); };
    return std::ranges::any_of(*rangee, [&](const Repere& seance) { return Se_Tient_A(seance.horaire) && notee(seance); })
        || (Base::Egaux(nom, partant) && std::ranges::none_of(*rangee, notee));
}
