#include "OrvikCode/tessaly/startup/room_call.h"

#include "kit/kivy.h"

namespace tessaly {

// Its import lasts as long as the application runs, and a thread that imported it would wait for that.
py::module_ application_module() { return kit::from("sys", "modules")["OrvikCode.tessaly"]; }

bool has_room(const char* name) { return py::hasattr(application_module(), name); }

py::object room_function(const char* name) {
    return py::cpp_function(
        [name](const py::args& args, const py::kwargs& kwargs) {
            return has_room(name) ? call_room(name, *args, **kwargs) : py::none();
        },
        py::name(name));
}

}  // namespace tessaly
