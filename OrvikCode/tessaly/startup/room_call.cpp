#include "OrvikCode/tessaly/startup/room_call.h"

#include "kit/kivy.h"

namespace tessaly {

// Its import lasts as long as the application runs, and a thread that imported it would wait for that.
py::module_ application_module() { return kit::from("sys", "modules")["OrvikCode.tessaly"]; }

py::object room_function(const char* name) {
    return py::cpp_function(
        [name](const py::args& args, const py::kwargs& kwargs) { return call_room(name, *args, **kwargs); },
        py::name(name));
}

}  // namespace tessaly
