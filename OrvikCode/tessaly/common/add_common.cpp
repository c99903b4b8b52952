/*
 * Fills a Python module with the shared dialogs, link opening and label class. Defaults are
 * repeated here because pybind11 does not see those of the C++ declarations, so a change must be
 * made in both.
 */
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/hyperlink_label.h"
#include "OrvikCode/tessaly/common/web_pages.h"
#include "OrvikCode/tessaly/rooms.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;

void add_common(py::module_& module) {
    module.attr("bind_debounced_once") = kit::from("OrvikCode.tapguard", "bind_debounced_once");
    module.def("clean_env_for_external_gui", &clean_env_for_external_gui);
    module.def("open_urls", &open_urls, "web_url"_a);
    module.def("open_warning_popup", &open_warning_popup, "title"_a = "", "message"_a = "",
               "disable_button"_a = false, "dismiss_timer"_a = 20.0);
    // Takes the instance that a Kivy event passes, and ignores it.
    module.def(
        "on_warning_close", [](const py::object&) { on_warning_close(); }, "instance"_a);
    module.attr("HyperlinkLabel") = HyperlinkLabel();
}

}  // namespace tessaly
