// What the server's answers say to the user. An answer is a map: "message", or "error" when it refuses.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "kit/language.h"
#include "kit/log.h"

namespace tessaly {

namespace py = pybind11;

constexpr kit::Text try_again_later{"暂时无法完成，请稍后再试。",
                                    "This didn't work. Please try again later."};

// Whether the answer has this entry, and something in it.
bool says(const py::dict& answer, const char* entry);

// The entry as a text for the user: a map of errors as JSON, nothing as an empty text.
std::string said(const py::dict& answer, const char* entry);

// The refusal, or else the message.
std::string reply_text(const py::dict& answer);

void tell_failure(const py::object& label);

// Runs what asks the server. Whatever goes wrong in it is logged, and the label tells the user.
template <class F>
void ask_server(const char* what, const py::object& label, F&& ask) {
    if (!kit::guarded(what, ask)) tell_failure(label);
}

}  // namespace tessaly
