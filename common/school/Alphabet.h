#pragma once

#include <QCollator>

#include <algorithm>
#include <vector>

// The order of names in lists: "Élie" before "Farid", "S 2" before "S 11".
inline QCollator Dictionnaire()
{
    QCollator ordre(QLocale::French);
    ordre.setCaseSensitivity(Qt::CaseInsensitive);
    ordre.setNumericMode(true);
    return ordre;
}

// Puts elements into the order of their keys. Each key is asked for once; what has the same one stays as it stood.
template <typename Elements, typename Cle>
void Ranger_Selon(Elements& elements, const Cle& cle)
{
    std::vector<std::pair<std::invoke_result_t<Cle, typename Elements::value_type&>, typename Elements::value_type>> cles;
    for (auto& element : elements) {
        auto la_sienne = cle(element);
        cles.emplace_back(std::move(la_sienne), std::move(element));
    }
    std::ranges::stable_sort(cles, [](const auto& a, const auto& b) { return a.first < b.first; });
    std::ranges::transform(cles, elements.begin(), [](auto& paire) { return std::move(paire.second); });
}

// Puts names, or what bears them, into the order in which their shown names are looked for: "Salle 9" stands before "Salle 10".
template <typename Elements, typename Montrer>
void Ranger_Par(Elements& elements, const Montrer& montrer)
{
    QCollator ordre{QLocale(QLocale::Arabic)};   // it orders Latin names as French does, after the Arabic ones
    ordre.setCaseSensitivity(Qt::CaseInsensitive);
    ordre.setNumericMode(true);
    Ranger_Selon(elements, [&](const auto& element) { return ordre.sortKey(montrer(element)); });
}
