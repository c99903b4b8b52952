// Start-up comes before the rooms that it opens; it reaches them by the names that they put on the module.
#pragma once

#include <pybind11/pybind11.h>

#include <utility>

namespace tessaly {

namespace py = pybind11;

// The module itself.
py::module_ application_module();

// Calls what the module has under this name.
template <class... Args>
py::object call_room(const char* name, Args&&... args) {
    return application_module().attr(name)(std::forward<Args>(args)...);
}

// A callable for something that is not there yet.
py::object room_function(const char* name);

}  // namespace tessaly
