// All sounds at once, at the start and at the end of the application.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

pybind11::object preload_sound(const std::string& file_path);
void load_sounds();
void stop_sounds();

}  // namespace tessaly
