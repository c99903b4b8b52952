#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// The environment for a program of the system: without what this application's own libraries need.
pybind11::dict clean_env_for_external_gui();

}  // namespace tessaly
