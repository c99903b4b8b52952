/*
 * Compares type objects by identity, so an instance of a subclass is refused too, with a Python
 * TypeError.
 */
#include "kit/type_check.h"

namespace kit {

void require(const pybind11::object& value, const PyTypeObject& type, const char* name) {
    if (Py_TYPE(value.ptr()) == &type) return;
    PyErr_Format(PyExc_TypeError, "%s must be %s, not %s", name, type.tp_name, Py_TYPE(value.ptr())->tp_name);
    throw pybind11::error_already_set();
}

}  // namespace kit
