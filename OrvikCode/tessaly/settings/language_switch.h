#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// From English to Chinese or back, with everything that the tables show.
void change_gui_language(const pybind11::object& instance);

// Shows everything in `language`, which has just changed to the other one. UI thread only.
void show_other_language();

}  // namespace tessaly
