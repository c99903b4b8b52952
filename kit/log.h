// The application's log: the logger "tessaly".
#pragma once

#include <pybind11/pybind11.h>

#include <exception>
#include <string>

namespace kit {

pybind11::object logger();

void log_debug(const std::string& line);
void log_info(const std::string& line);
void log_warning(const std::string& line);
void log_error(const std::string& line);

// The exception in hand, logged with its Python trace when it has one. Call it inside a catch block.
void log_exception(const std::string& where);

// Runs `f`; whatever it throws is logged and goes no further. Answers whether it came through.
template <class F>
bool guarded(const char* where, F&& f) {
    try {
        f();
        return true;
    } catch (...) {
        log_exception(where);
        return false;
    }
}

}  // namespace kit
