#pragma once

#include <QString>

#include <functional>

// What keeps the windows of a program alive while it waits for something outside, and tells the user for what. `Patience` is called
// when the wait begins; what it gives is called several times a second from then on, tells whether the user still wants to wait, and
// goes when the wait is over. A program without windows leaves it empty.
inline std::function<std::function<bool()>(const QString& attendu)> Patience;
