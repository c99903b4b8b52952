// The Python names of the module that is being built, read where they are used so that they can be replaced.
#pragma once

#include <pybind11/pybind11.h>

namespace kit {

// To be called first thing when the module loads.
void remember_module(const pybind11::module_& module);

pybind11::object global(const char* name);

}  // namespace kit
