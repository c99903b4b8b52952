#pragma once

#include <functional>

#include "OrvikCode/widgetry/parts.h"
#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

// A button in a row of a dialog. `press` is handed the dialog, which the button does not keep alive; presses
// within `interval` seconds of one are not heard.
py::object dialog_button(const parts::Look& look, const kit::Text& text, double share,
                         const py::object& dialog, std::function<void(const py::object& dialog)> press,
                         double interval = 1);

// The button of a dialog that only closes it, however soon it is pressed.
py::object close_button(const parts::Look& look, const kit::Text& text, double share,
                        const py::object& dialog);

}  // namespace tessaly
