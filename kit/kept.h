// A Python object that lives as long as the program: none at first, and never given back, since the
// interpreter is gone by the time a program's variables are destroyed.
//   inline py::object& api_client = kit::kept();
#pragma once

#include <pybind11/pybind11.h>

namespace kit {

inline pybind11::object& kept() { return *new pybind11::object(pybind11::none()); }

}  // namespace kit
