#pragma once

#include <pybind11/pybind11.h>

#include <vector>

namespace tessaly {

// The tables that exist, the one on show first.
std::vector<pybind11::object> all_tables();

}  // namespace tessaly
