// What the stores share.
#pragma once

#include <exception>
#include <string>

#include "OrvikCode/services/keyward/keyward.h"
#include "kit/type_check.h"

namespace keyward {

using kit::require;

// Held while tokens or secrets change. Waiting for it lets other Python threads run.
class Locked {
  public:
    Locked();
    ~Locked();
    Locked(const Locked&) = delete;
    Locked& operator=(const Locked&) = delete;
};

[[noreturn]] void raise(const py::object& type, const std::string& text);

py::object error_object(py::error_already_set& error);

// Runs `work`; an ordinary error becomes what `on_error` makes of it.
template <class Work, class OnError>
auto attempt(Work work, OnError on_error) -> decltype(work()) {
    try {
        return work();
    } catch (py::error_already_set& error) {
        if (!error.matches(PyExc_Exception)) throw;
        return on_error(error_object(error));
    } catch (const std::exception& error) {
        return on_error(kit::from("builtins", "RuntimeError")(error.what()));
    }
}

template <class... Args>
void log(const char* level, const char* message, const Args&... args) {
    global("logger").attr(level)(message, args...);
}

// An error entry with the trace of `error`.
template <class... Args>
void log_failure(const py::object& error, const char* message, const Args&... args) {
    global("logger").attr("error")(message, args..., "exc_info"_a = error);
}

bool exists(const py::object& path);
py::object compact_json(const py::object& value, const py::object& fallback = py::none());
py::object parse_json(const py::object& text);

// The content of a key file, made with a new key when there is none.
py::bytes key_file(const py::object& path);

}  // namespace keyward
