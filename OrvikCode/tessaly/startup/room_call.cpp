#include "OrvikCode/tessaly/startup/room_call.h"

#include "kit/kivy.h"

namespace tessaly {

py::module_ application_module() { return py::module_::import("OrvikCode.tessaly"); }

py::object room_function(const char* name) {
    return py::cpp_function(
        [name](const py::args& args, const py::kwargs& kwargs) { return call_room(name, *args, **kwargs); },
        py::name(name));
}

}  // namespace tessaly
