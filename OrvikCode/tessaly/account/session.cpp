#include "OrvikCode/tessaly/account/session.h"

#include "OrvikCode/tessaly/globals.h"

namespace tessaly {

void check_user_info(const py::object&, const py::object&) {}

bool on_login_success(const py::object& response) {
    const auto answer = response.cast<py::dict>();
    token_manager.attr("save_tokens")(answer["access_token"], answer["refresh_token"]);
    IS_LOGGED_IN = true;
    return true;
}

void on_logout_success(bool) {
    IS_LOGGED_IN = false;
    api_client.attr("logout")();
}

}  // namespace tessaly
