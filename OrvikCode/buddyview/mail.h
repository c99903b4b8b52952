// An e-mail that is ready to go, handed to the user's mail program.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace buddy {

namespace py = pybind11;

// Percent-encoding that leaves most of ASCII as it is; made to be given to urllib's urlencode.
py::object quote_relaxed(const py::object& string, const std::string& safe, const py::object& encoding,
                         const py::object& errors);

// The "mailto:" address that holds all of it. `quote_via` encodes the subject and the body.
std::string mail_address(const std::string& to_email, const std::string& subject, const std::string& body,
                         const py::object& quote_via);

// Both answer whether a program took it.
bool open_mail_client(const std::string& to_email, const std::string& subject, const std::string& body);
bool send_email(const std::string& to_email, const std::string& subject, const std::string& body);

}  // namespace buddy
