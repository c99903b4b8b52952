/*
 * Makes the settings reachable from Python: the two pending choices become attributes of the given
 * module, and the handlers become functions that take the widget that called them as `instance`.
 */
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/settings/choices.h"
#include "OrvikCode/tessaly/settings/language_switch.h"
#include "OrvikCode/tessaly/settings/settings_dialog.h"
#include "OrvikCode/tessaly/settings/themes.h"
#include "kit/attributes.h"

namespace tessaly {

using namespace pybind11::literals;

void add_settings(py::module_& module) {
    kit::Attributes()
        .add("selected_music", selected_music)
        .add("avatar_file_name", avatar_file_name)
        .show_on(module);
    module.def("open_settings_popup", &open_settings_popup, "instance"_a);
    module.def("change_gui_language", &change_gui_language, "instance"_a);
    // Both theme handlers drop `instance`, because the functions behind them work from the name
    // alone.
    module.def(
        "on_theme_main_selected",
        [](const py::object&, const std::string& name) { choose_color_theme(name); }, "instance"_a,
        "theme_main_name"_a);
    module.def(
        "on_theme_selected", [](const py::object&, const std::string& name) { choose_button_theme(name); },
        "instance"_a, "theme_name"_a);
}

}  // namespace tessaly
