// Signing in with Google or Apple. The outcome, good or bad, ends on the status line.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

namespace py = pybind11;

// `platform` is "desktop", "android" or "ios". To be called on a thread of its own: on the desktop the call
// lasts until the user is done in the browser, five minutes at most.
// Python callers get what the phone's flow answers at once, none on the desktop.
py::object start_google_login(const std::string& platform, const std::string& client_id);
py::object start_apple_login(const std::string& platform);

}  // namespace tessaly
