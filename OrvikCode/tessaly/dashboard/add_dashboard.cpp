/*
 * Offers Python the two ways into the dashboard; the first ignores its instance argument.
 */
#include "OrvikCode/tessaly/dashboard/dashboard.h"
#include "OrvikCode/tessaly/rooms.h"

namespace tessaly {

using namespace pybind11::literals;

void add_dashboard(py::module_& module) {
    module.def(
        "initialize_dashboard", [](const py::object&) { initialize_dashboard(); }, "instance"_a);
    // A call from Python always fixes the language, "ENG" by default, so the language in use is
    // not consulted.
    module.def(
        "open_dashboard_popup", [](const std::string& language) { open_dashboard_popup(language); },
        "language"_a = "ENG");
}

}  // namespace tessaly
