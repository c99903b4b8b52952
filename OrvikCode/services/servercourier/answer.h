// What the game server answered, or what is said in its place when it did not.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace courier {

namespace py = pybind11;

// Stands in for an HTTP response towards the callers: they read its status code and its JSON body without a
// guard, so the body is always a map, and one of a failed call always says "error".
struct Answer {
    int status_code = 0;  // 0 when no answer came
    py::dict body;
    bool is_readable = true;  // false when something else answered, such as the web page of a proxy

    bool ok() const { return is_readable && status_code >= 200 && status_code < 300; }
};

// Sends a request, with the time-outs that every call has. `files` and `body` may be none. Never throws.
// `language` ("zh-hans" or "en") is that of the text for a user without connection.
Answer send(const char* verb, const std::string& url, const py::dict& headers, const py::object& body,
            const py::object& files, const std::string& language);

}  // namespace courier
