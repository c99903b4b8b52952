// The last step of every sign-in: the game server takes what the provider gave, and answers with its tokens.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

namespace py = pybind11;

// `callback_result` is what came back from the provider, "google" or "apple"; its "error", if it has one,
// goes to the status line. The server is asked on the calling thread.
void login_with(const std::string& provider, const std::string& platform, const py::dict& callback_result);

// The map in an answer of the server's client, which is a response or the map itself.
py::dict answer_map(const py::object& answer);

// Completes the sign-in with the server's answer, or says that it failed. Any thread.
void complete_login(const py::dict& answer);

// Any thread.
void say(const std::string& text);

}  // namespace tessaly
