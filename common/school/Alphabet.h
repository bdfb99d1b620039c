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

// Puts names, or what bears them, into the order in which their shown names are looked for: "Salle 9" stands before "Salle 10".
template <typename Elements, typename Montrer>
void Ranger_Par(Elements& elements, const Montrer& montrer)
{
    QCollator ordre{QLocale(QLocale::Arabic)};   // it orders Latin names as French does, after the Arabic ones
    ordre.setCaseSensitivity(Qt::CaseInsensitive);
    ordre.setNumericMode(true);
    std::vector<std::pair<QCollatorSortKey, typename Elements::value_type>> cles;
    for (auto& element : elements) {
        QCollatorSortKey cle = ordre.sortKey(montrer(element));
        cles.emplace_back(std::move(cle), std::move(element));
    }
    std::ranges::stable_sort(cles, [](const auto& a, const auto& b) { return a.first < b.first; });
    std::ranges::transform(cles, elements.begin(), [](auto& cle) { return std::move(cle.second); });
}
