// The friends panel, laid over the table on show.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

namespace py = pybind11;

// Opens it in a moment, after closing `popup` when there is one; who is not signed in is asked to do so.
// A panel that is open already is shown again.
void initialize_friend_panel(const py::object& popup = py::none());

}  // namespace tessaly
