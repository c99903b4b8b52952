#include "OrvikCode/tessaly/account/avatar_upload.h"
#include "OrvikCode/tessaly/account/login_dialog.h"
#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/rooms.h"

namespace tessaly {

using namespace pybind11::literals;

void add_account(py::module_& module) {
    module.def("check_user_info", &check_user_info, "token_manager"_a, "api_client"_a);
    module.def(
        "on_login_success", [](const py::object& response) { on_login_success(response); }, "response"_a);
    module.def(
        "on_logout_success",
        [](const py::object&, const py::object& account_deleted) {
            on_logout_success(py::bool_(account_deleted));
        },
        "instance"_a = py::none(), "account_deleted"_a = false);
    module.def(
        "open_login_popup", [](const py::object&) { open_login_popup(); }, "instance"_a = py::none());
    module.def("start_avatar_processing", &start_avatar_processing, "file_path"_a);
}

}  // namespace tessaly
