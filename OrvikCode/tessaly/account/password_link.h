#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// Asks the server to send this address a link for a new password, and answers its HTTP response; raises
// without one. `server_language` is "zh-hans" or "en".
pybind11::object ask_for_password_link(const pybind11::object& email,
                                       const pybind11::object& server_language);

}  // namespace tessaly
