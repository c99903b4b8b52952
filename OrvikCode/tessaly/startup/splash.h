#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// The first screen: the logo, the game's web address and whether the server answered.
pybind11::object make_splash_class();

}  // namespace tessaly
