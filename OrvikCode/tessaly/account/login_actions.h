// What the buttons of the login dialog do. Each gets the dialog, whose `email_input`, `pass_input` and
// `msg_label` it reads and writes.
#pragma once

#include <pybind11/pybind11.h>

#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

void log_in(const py::object& dialog);
void log_in_with_code(const py::object& dialog);
void register_account(const py::object& dialog);
void reset_password(const py::object& dialog);

// A way to sign in that another company looks after.
struct Provider {
    kit::Text waiting, no_client_id;
    kit::Text starting;     // said once the client id is there; empty when `waiting` stays
    const char* client_id;  // the client's call that gives it
    const char* log_line;
    void (*start)(const std::string& platform, const std::string& client_id);
};
extern const Provider google, apple;
void log_in_with(const Provider& provider, const py::object& dialog);

}  // namespace tessaly
