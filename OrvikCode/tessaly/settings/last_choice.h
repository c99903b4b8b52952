// Choosers whose choice takes effect at once, but not again and again while a list is tried out.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>

namespace tessaly {

// Runs `choose` when another text is chosen, at most once in `interval` seconds. What was chosen last always
// takes effect, when the interval is over or with finish_choice().
void on_choice(const pybind11::object& chooser, double interval,
               std::function<void(const pybind11::object& chooser)> choose);

// The choice that still waits takes effect now.
void finish_choice(const pybind11::object& chooser);

}  // namespace tessaly
