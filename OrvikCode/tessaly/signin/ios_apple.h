// Sign in with Apple on iPhones and iPads, in the system's own dialog.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "kit/kept.h"

namespace tessaly {

namespace py = pybind11;

class IOSMobileOAuth {
  public:
    IOSMobileOAuth(py::object api_client, py::object language, py::object install_id);

    // `callback` gets the outcome once, on a thread of its own: whether it worked, and a map.
    void start_apple_login_ios(const py::object& callback);

    // How the native dialog ended. Only the sign-in that is under way hears of it.
    static void on_apple_signin_success(const py::object& json_string);
    static void on_apple_signin_error(const py::object& message);

    void handle_success(const py::object& json_string);
    void handle_error();
    void finish(bool success, const py::dict& data);

    inline static py::object& active_instance = kit::kept();

    py::object api_client, language, install_id;
    py::object callback = py::none();
    bool is_ios = false;
    py::object AppleSignIn = py::none();  // the native class
};

// What the application does with the outcome.
void on_apple_login_result(bool success, const py::dict& data);

}  // namespace tessaly
