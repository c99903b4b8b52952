#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// The way to the tour, the rules and the demo videos. It closes by itself after ten seconds.
// `instance` is the button that was pressed. Answers the open dialog.
pybind11::object open_help_popup(const pybind11::object& instance);

}  // namespace tessaly
