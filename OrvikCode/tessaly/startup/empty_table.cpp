// A table screen with nothing but its status line, for as long as the single-player table is being built.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

void add_empty_table(py::module_& module) {
    // A class already on the module under this name stays, so the placeholder cannot replace it
    // and a second call changes nothing.
    if (py::hasattr(module, "SinglePlayerScreen")) return;
    const py::object Screen = from("kivy.uix.screenmanager", "Screen");
    module.attr("SinglePlayerScreen") =
        kit::KivyClass("SinglePlayerScreen", Screen, "OrvikCode.tessaly")
            .init([Screen](const py::object& self, const py::kwargs& kwargs) {
                // Kivy's own initialiser has to run first; the widget cannot take children before
                // it.
                Screen.attr("__init__")(self, **kwargs);
                const py::object root = from("kivy.uix.floatlayout", "FloatLayout")();
                // The text is chosen once, while the screen is being built: a version or offline
                // notice goes before the award message. Setting either string afterwards does not
                // change the label.
                root.attr("message_label") = from("kivy.uix.label", "Label")(
                    "text"_a = app_version_msg.empty() ? exp_award_msg : app_version_msg, "font_size"_a = FONT_SIZE,
                    "pos_hint"_a = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5));
                self.attr("root") = root;
                kit::tree(self, {kit::tree(root, {root.attr("message_label")})});
            })
            .make();
}

}  // namespace tessaly
