#pragma once

#include <pybind11/pybind11.h>

namespace kit {

// Refuses a value whose type is not exactly this one. The text names types only: the value may be a secret.
void require(const pybind11::object& value, const PyTypeObject& type, const char* name);

}  // namespace kit
