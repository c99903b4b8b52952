#include <pybind11/stl.h>

#include "OrvikCode/tessaly/account/avatar_upload.h"
#include "OrvikCode/tessaly/account/login_dialog.h"
#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/account/verify_dialog.h"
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
            on_logout_success(py::bool_(account_deleted) ? LastUpload::no : LastUpload::yes);
        },
        "instance"_a = py::none(), "account_deleted"_a = false);
    module.def(
        "open_login_popup", [](const py::object&) { open_login_popup(); }, "instance"_a = py::none());
    module.def(
        "open_verify_code_popup",
        [](const py::object&, const std::optional<std::string>& user_email, const py::object& is_verify) {
            open_verify_code_popup(user_email.value_or(""), py::bool_(is_verify));
        },
        "instance"_a = py::none(), "user_email"_a = py::none(), "is_verify"_a = false);
    module.def("process_avatar_now", &process_avatar_now, "file_path"_a);
    module.def("start_avatar_processing", &start_avatar_processing, "file_path"_a);
}

}  // namespace tessaly
