/*
 * Trades what the provider returned for the server's tokens and reports the outcome. login_with
 * calls the api_client method named after the provider, then shows an error or passes the map to
 * complete_login, which goes to the UI thread before it touches the status line and the login
 * state.
 */
#include "OrvikCode/tessaly/signin/exchange.h"

#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

void login_with(const std::string& provider, const std::string& platform, const py::dict& callback_result) {
    py::dict answer = callback_result;
    if (!says(answer, "error")) {
        // Emptied first: if the exchange breaks off, no tokens are in the map, and the provider's
        // own map cannot pass for the server's answer.
        answer = {};
        kit::guarded("Signing in", [&] {
            const py::object exchange = api_client.attr(("login_with_" + provider + "_backend").c_str());
            answer = answer_map(exchange(platform, callback_result, "language"_a = preferred_language,
                                         "install_id"_a = INSTALL_ID));
        });
    }
    if (says(answer, "error")) say(said(answer, "error"));
    else complete_login(answer);
}

py::dict answer_map(const py::object& answer) {
    return py::hasattr(answer, "json") ? answer.attr("json")() : answer;
}

void complete_login(const py::dict& answer) {
    kit::on_ui_thread("complete_login", [answer] {
        if (!says(answer, "access_token") || !says(answer, "refresh_token"))
            return status_line(tr("登录失败。", "Login failed."));
        status_line(tr("登录成功。", "Login successful."));
        LOGGED_IN_METHOD = "oauth";
        on_login_success(answer);
    });
}

void say(const std::string& text) {
    kit::on_ui_thread("status_line", [text] { status_line(text); });
}

}  // namespace tessaly
