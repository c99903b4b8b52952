/*
 * Registers the four table dialogs on the Python module, with keyword names and, except for the
 * invitation, None as the default for each argument.
 */
#include "OrvikCode/tessaly/online/table_dialogs.h"

namespace tessaly {

using namespace pybind11::literals;

void add_table_dialogs(py::module_& module) {
    module.def("on_table_invite_popup", &on_table_invite_popup, "host_id"_a, "host_name"_a, "table_id"_a);
    module.def("on_join_request_popup", &on_join_request_popup, "request_id"_a = py::none(),
               "requester_nickname"_a = py::none());
    // The instance argument is accepted and ignored, as the C++ function takes none.
    module.def(
        "open_chat_popup", [](const py::object&) { open_chat_popup(); }, "instance"_a = py::none());
    module.def(
        "open_mute_popup", [](const py::object&) { open_mute_popup(); }, "instance"_a = py::none());
}

}  // namespace tessaly
