#pragma once

#include <functional>
#include <initializer_list>

#include "OrvikCode/widgetry/parts.h"
#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

// One button of a dialog's last row.
struct Choice {
    kit::Text text;
    std::function<void()> press;  // must not hold the dialog itself; see closer()
    double interval = 1;          // in seconds, before another press is heard
};

constexpr kit::Text confirm_text{"确定", "Confirm"};
constexpr kit::Text cancel_text{"取消", "Cancel"};

// The buttons that a dialog is answered with, side by side in the middle.
py::object choice_bar(const parts::Look& look, parts::Hint size_hint, std::initializer_list<Choice> choices);

}  // namespace tessaly
