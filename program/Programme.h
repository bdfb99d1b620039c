#pragma once

#include "program/Demarrage.h"
#include "program/Fenetre.h"

#include <functional>
#include <memory>

// Makes the first window of a program, which is then shown. A program that has done its work without one gives none.
using Fabrique = std::function<std::unique_ptr<QWidget>(Contexte& contexte, const LigneCommande& ligne)>;

// The whole life of a program; `main` returns what it gives: 0, or 1 after a failure at start. The user hears of every failure,
// also of one that no handler has caught.
int Executer(int& argc, char** argv, const Demarrage& demarrage, const Fabrique& fabrique);

// The same for a window that is made from the context, and from the command line if it takes one.
template <typename F>
int Executer(int& argc, char** argv, const Demarrage& demarrage = {})
{
    return Executer(argc, argv, demarrage, [](Contexte& contexte, [[maybe_unused]] const LigneCommande& ligne) {
        if constexpr (std::is_constructible_v<F, Contexte&, const LigneCommande&>)
            return std::make_unique<F>(contexte, ligne);
        else
            return std::make_unique<F>(contexte);
    });
}
