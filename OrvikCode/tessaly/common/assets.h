// Finding assets, and binding buttons: the C++ face of `resfinder` and `tapguard`.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "kit/ui_thread.h"

namespace tessaly {

namespace py = pybind11;

// The complete path of an asset; raises when there is none.
std::string must_find(const std::string& path);

// Runs `on_event` when the widget reports `event`, at most once in `min_interval` seconds.
// An error in it is logged and ends nothing.
void bind_debounced_once(const py::object& widget, const char* event, std::function<void()> on_event,
                         double min_interval = 0.15);

}  // namespace tessaly
