// Work for the UI thread. What runs beside it, and how it waits, is in worker.h.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>

#include "kit/worker.h"

namespace kit {

namespace py = pybind11;

// Runs `work` on the UI thread after `delay` seconds times `pace`; an error in it is logged and ends nothing.
void post(const char* name, std::function<void()> work, double delay = 0);

// Whether the caller is the UI thread; and `work` there: at once for the UI thread itself, else posted.
bool is_ui_thread();
void on_ui_thread(const char* name, std::function<void()> work);

// `work` as a callable for Kivy's `bind`, `schedule_once` or `schedule_interval`: takes any arguments.
// Returning false from a `repeat` ends a `schedule_interval`.
py::object callback(const char* name, std::function<void()> work);
py::object repeat(const char* name, std::function<bool()> work);

}  // namespace kit
