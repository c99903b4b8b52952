/*
 * Runs Apple's native sign-in dialog through pyobjus and reports the outcome to a callback.
 * start_apple_login_ios stores the callback and makes its object the active instance; the native
 * side answers through the static methods, which find that object again and call its handler. Both
 * handlers end in finish, which clears this state and passes the outcome on. With an api_client
 * the tokens are exchanged before that; without one the callback gets Apple's payload itself.
 */
#include "OrvikCode/tessaly/signin/ios_apple.h"

#include <utility>

#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/signin/deep_link.h"
#include "OrvikCode/tessaly/signin/exchange.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

py::dict failure(const py::object& text) { return py::dict("error"_a = text); }
py::dict failure(const std::string& text) { return failure(py::str(text)); }
py::dict failure(const py::error_already_set& error) { return failure(py::str(error.value())); }

}  // namespace

IOSMobileOAuth::IOSMobileOAuth(py::object client, py::object in_language, py::object device)
    : api_client(std::move(client)), language(std::move(in_language)), install_id(std::move(device)) {
    try {
        from("pyobjus.dylib_manager",
             "load_framework")("/System/Library/Frameworks/AuthenticationServices.framework");
        AppleSignIn = from("pyobjus", "autoclass")("TessalyAppleSignInIOS");
        // Reached only when the framework and the native class were both found. Otherwise the
        // object still comes into being, and start_apple_login_ios reports the failure through its
        // callback.
        is_ios = true;
    } catch (const py::error_already_set& error) {
        kit::log_warning("[IOSMobileOAuth] Apple Sign-In bridge unavailable: " +
                         py::str(error.value()).cast<std::string>());
    }
}

void IOSMobileOAuth::start_apple_login_ios(const py::object& on_outcome) {
    callback = on_outcome;
    // For an object made in Python, the cast gives back its existing wrapper, and holding that
    // keeps the object alive while the dialog is open. A second start replaces the active
    // instance, so answers then go to the newer one.
    active_instance = py::cast(this);
    if (!is_ios || AppleSignIn.is_none())
        return finish(false, failure("This module for Sign in with Apple is only available on iOS."));
    try {
        AppleSignIn.attr("signInWithApple")();
    } catch (const py::error_already_set& error) {
        kit::log_exception("[IOSMobileOAuth] Failed to start Apple login on iOS.");
        finish(false, failure(error));
    }
}

void IOSMobileOAuth::on_apple_signin_success(const py::object& json_string) {
    if (active_instance.is_none())
        return kit::log_warning("[IOSMobileOAuth] Apple success received with no active instance");
    // The copy holds a reference of its own, as finish sets active_instance to None while
    // handle_success is still running. The call goes by the Python name, so an override in a
    // Python subclass is used.
    py::object(active_instance).attr("handle_success")(json_string);
}

void IOSMobileOAuth::on_apple_signin_error(const py::object& message) {
    if (active_instance.is_none()) {
        return kit::log_warning("[IOSMobileOAuth] Apple error received with no active instance: " +
                                py::str(message).cast<std::string>());
    }
    py::object(active_instance).attr("handle_error")(message);
}

void IOSMobileOAuth::handle_success(const py::object& json_string) {
    py::object payload;
    try {
        const py::object text = deeplink_to_pystr(json_string);
        // An empty delivery is read as "{}", so it ends below as a missing token and not as a JSON
        // error.
        payload = from("json", "loads")(text.is_none() ? py::str("{}") : text);
    } catch (const py::error_already_set& error) {
        return finish(false,
                      failure("Invalid Apple login result: " + py::str(error.value()).cast<std::string>()));
    }
    // The type is checked first because valid JSON need not be a map: "[1]" loads as a list, which
    // has no fields to ask for.
    if (!py::isinstance<py::dict>(payload) || !(says(payload, "identity_token") || says(payload, "id_token")))
        return finish(false, py::dict("error"_a = "Missing Apple identity token.", "raw"_a = payload));
    if (api_client.is_none()) return finish(true, payload);
    try {
        const py::dict answer = answer_map(api_client.attr("login_with_apple_backend")(
            "platform"_a = "ios", "callback_result"_a = payload, "language"_a = language,
            "install_id"_a = install_id));
        finish(says(answer, "access_token") || says(answer, "refresh_token") || says(answer, "success"),
               answer);
    } catch (const py::error_already_set& error) {
        kit::log_exception("[IOSMobileOAuth] Backend Apple login failed.");
        finish(false, failure(error));
    }
}

void IOSMobileOAuth::handle_error() {
    finish(false,
           failure(tr("Apple 登录取消了或失败了。您可以继续游戏或再试一次。",
                      "Apple sign in is canceled or failed. You can continue the game or try again.")));
}

void IOSMobileOAuth::finish(bool success, const py::dict& data) {
    // Takes the callback out and leaves None, so a second finish for the same start finds nobody
    // to tell. With the active instance cleared as well, a late answer from the native side is
    // only logged.
    const py::object told = std::exchange(callback, py::none());
    active_instance = py::none();
    // A timer of zero seconds calls told(success, data) on a new thread, so the native side does
    // not wait for the callback.
    if (!told.is_none()) from("threading", "Timer")(0, told, py::make_tuple(success, data)).attr("start")();
}

void on_apple_login_result(bool success, const py::dict& data) {
    if (success) return complete_login(data);
    say(says(data, "error") ? said(data, "error") : "Apple login failed.");
}

}  // namespace tessaly
