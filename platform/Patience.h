#pragma once

#include <functional>

// What keeps the windows of a program alive while it waits for another one. `Patience` is called when the wait begins; what it gives
// is called several times a second from then on, tells whether the user still wants to wait, and goes when the wait is over.
// A program without windows leaves it empty.
inline std::function<std::function<bool()>()> Patience;
