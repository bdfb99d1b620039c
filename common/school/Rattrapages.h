#pragma once

#include <QHash>
#include <QString>

#include <algorithm>
#include <vector>

// An absence and the session that made up for it. One of them may be missing.
template <typename Constat>
struct Rattrapee
{
    const Constat* absence = nullptr;
    const Constat* rattrapage = nullptr;
};

// Each make-up session goes to the first absence of the same `cours` that has none yet, whatever their dates, but not to its own, which has
// the same `moment`. `cours`: the subject, with the teacher or the classes.
template <typename Constat>
std::vector<Rattrapee<Constat>> Associer_Rattrapages(const std::vector<const Constat*>& constats, auto cours, auto moment)
{
    std::vector<Rattrapee<Constat>> paires;
    QHash<QString, std::vector<size_t>> ouvertes;
    for (const Constat* constat : constats) {
        std::vector<size_t>& attente = ouvertes[cours(*constat)];
        if (constat->genre == Constat::Absence) {
            attente.push_back(paires.size());
            paires.push_back({.absence = constat});
            continue;
        }
        const auto manquee = std::ranges::find_if(attente, [&](size_t rang) { return moment(*paires[rang].absence) != moment(*constat); });
        if (manquee == attente.end()) {
            paires.push_back({.rattrapage = constat});
        } else {
            paires[*manquee].rattrapage = constat;
            attente.erase(manquee);
        }
    }
    return paires;
}
