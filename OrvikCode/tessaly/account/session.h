// Who is signed in: the check of a stored session, and what changes when the user signs in or out.
#pragma once

#include <pybind11/pybind11.h>

#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

constexpr kit::Text sign_in_failed{"登录失败，请稍后再试。", "Signing in failed. Please try again later."};

// Signs the user in from the stored tokens, if the server agrees, and counts the day. Raises what the
// server's client raises.
void check_user_info(const py::object& token_manager, const py::object& api_client);

// Completes every sign-in: `response` is the server's answer, a map with "access_token" and "refresh_token".
// Without both it is a failed sign-in: nothing changes, the status line says so, and the answer is false.
// UI thread only.
bool on_login_success(const py::object& response);

// Whether the account takes the records and settings of this device at the end of a session.
enum class LastUpload { yes, no };

// Ends the session, on this device at least. UI thread only.
void on_logout_success(LastUpload upload = LastUpload::yes);

}  // namespace tessaly
