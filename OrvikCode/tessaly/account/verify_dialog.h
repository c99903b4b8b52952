#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

namespace py = pybind11;

// Asks for the code that was sent to this address: it activates a new account, or signs in to an existing
// one. UI thread only.
void open_verify_code_popup(const std::string& user_email, bool is_new_account = false);

// Shows what the server says to an attempt to sign in; when it gives tokens, signs in, which closes the
// dialog. The dialog has a `msg_label`.
void finish_sign_in(const py::object& dialog, const py::dict& answer);

}  // namespace tessaly
