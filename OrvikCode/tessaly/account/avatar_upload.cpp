#include "OrvikCode/tessaly/account/avatar_upload.h"

#include <tuple>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/widgetry/parts.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

void process_avatar_now(const std::string& file_path) {
    try {
        const py::tuple made =
            parts::widget("AvatarImageUpload").attr("avatar_to_image_bytes")("file_path"_a = file_path);
        const auto [name, type, bytes] = made.cast<std::tuple<py::object, py::object, py::object>>();
        if (!py::bool_(api_client)) return status_line("Can not upload avatar yet.");
        const py::object answer = api_client.attr("upload_avatar")(name, bytes, type);
        if (py::isinstance<py::dict>(answer) && says(answer, "error"))
            return status_line(said(answer, "error"));
        set_avatar(0, file_path);
        // The account has it under a name of its own.
        kit::guarded("Reading the avatar's name",
                     [] { update_local_params(api_client.attr("get_data_profile")(), api_client); });
    } catch (py::error_already_set& error) {
        if (!error.matches(PyExc_Exception)) throw;
        const std::string reason = py::str(error.value());
        const bool is_for_user = error.matches(parts::widget("AvatarImageError"));
        status_line(is_for_user ? reason : "Failed to process avatar: " + reason);
    } catch (const py::cast_error& error) {
        status_line("Failed to process avatar: " + std::string(error.what()));
    }
}

void start_avatar_processing(const std::string& file_path) {
    kit::post(
        "upload avatar", [file_path] { process_avatar_now(file_path); }, 0.1);
}

}  // namespace tessaly
