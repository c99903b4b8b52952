#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// From English to Chinese or back, with everything that the tables show.
void change_gui_language(const pybind11::object& instance);

}  // namespace tessaly
