/*
 * Passes lines to the Python logger by the name of the level's method, and sorts caught exceptions
 * so that Python ones keep their trace; callers must hold the interpreter lock.
 */
#include "kit/log.h"

#include "kit/kivy.h"

namespace kit {

py::object logger() { return from("logging", "getLogger")("tessaly"); }

namespace {

// The text goes in as an argument, so that a percent sign in it is left alone.
void write(const char* level, const std::string& line) { logger().attr(level)("%s", line); }

}  // namespace

void log_debug(const std::string& line) { write("debug", line); }
void log_info(const std::string& line) { write("info", line); }
void log_warning(const std::string& line) { write("warning", line); }
void log_error(const std::string& line) { write("error", line); }

void log_exception(const std::string& where) {
    try {
        // Throws the current exception again to learn its type. With none in hand, this would end
        // the program.
        throw;
    } catch (py::error_already_set& error) {
        // An error without a Python trace has a null handle here, and exc_info needs None in its
        // place.
        const py::object trace = error.trace() ? py::object(error.trace()) : py::none();
        logger().attr("error")("%s: %s", where, error.value(),
                               "exc_info"_a = py::make_tuple(error.type(), error.value(), trace));
    } catch (const std::exception& error) {
        log_error(where + ": " + error.what());
    } catch (...) {
        log_error(where + ": unknown error");
    }
}

}  // namespace kit
