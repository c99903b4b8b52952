// The addresses of a sign-in, read and written, and the secrets that protect it.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "OrvikCode/tessaly/signin/redirect.h"

namespace tessaly {

namespace py = pybind11;

// `parts` is what urllib's urlsplit gives.
Redirect read_parts(const py::object& parts);
// An address that can't be read is an empty one.
Redirect read_address(const py::object& url);

std::string with_query(const std::string& page, const Fields& query);

// URL-safe base64 without padding.
std::string b64url(const py::bytes& data);

// A fresh value that a redirect must bring back.
std::string make_state();

// Proves to the server that exchanges a code that it comes from whoever asked for it.
struct Pkce {
    std::string verifier, challenge;
};
Pkce make_pkce();

}  // namespace tessaly
