// What the buttons of the help dialogs do.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <string>

namespace tessaly {

// Closes the dialog. A button may hold this without keeping its own dialog alive.
std::function<void()> closer(const pybind11::object& popup);

// Opens the page a moment later, when the dialog is gone from the screen.
void open_page_soon(const std::string& url);

}  // namespace tessaly
