// Work for the UI thread, work beside it, and pauses.
// The interpreter lock is the lock of all shared state; only pause() and other waits let it go.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>

namespace kit {

namespace py = pybind11;

// Runs `work` on the UI thread after `delay` seconds; an error in it is logged and ends nothing.
void post(const char* name, std::function<void()> work, double delay = 0);

// The same as a callable for Kivy's `bind`, `schedule_once` or `schedule_interval`: takes any arguments.
// Returning false from a `repeat` ends a `schedule_interval`.
py::object callback(const char* name, std::function<void()> work);
py::object repeat(const char* name, std::function<bool()> work);

// Runs `work` on a thread of its own that the interpreter knows and does not wait for at its end.
py::object start_worker(const char* name, std::function<void()> work);

// Sleeps `seconds` times `pace`, with the interpreter lock released. Tests turn `pace` down.
void pause(double seconds);
extern double pace;

}  // namespace kit
