// The keys that Kivy has a meaning for. On a desktop Esc would end the game.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/app.h"
#include "kit/kivy.h"

namespace tessaly {
namespace {

constexpr int escape = 27;

// The dialog on top when it may not be closed by hand; the key would go on to the one below it.
bool is_held_by_dialog() {
    const py::object dialog_class = kit::from("kivy.uix.modalview", "ModalView");
    for (const py::handle widget : kit::from("kivy.core.window", "Window").attr("children")) {
        if (py::isinstance(widget, dialog_class)) return !widget.attr("auto_dismiss").cast<bool>();
    }
    return false;
}

}  // namespace

void keep_escape_from_ending() {
    if (IS_MOBILE) return;  // there the key is Back
    const auto handler = [](const char* name, bool (*takes)()) {
        return py::cpp_function([takes](const py::object&, int key, const py::args&,
                                        const py::kwargs&) { return key == escape && takes(); },
                                py::name(name));
    };
    // A dialog that may be closed answers the second event itself, before it comes here.
    kit::from("kivy.core.window", "Window")
        .attr("bind")(py::arg("on_key_down") = handler("on_key_down", is_held_by_dialog),
                      py::arg("on_keyboard") = handler("on_keyboard", [] { return true; }));
}

}  // namespace tessaly
