#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "OrvikCode/tessaly/state/settings.h"
#include "OrvikCode/widgetry/parts.h"
#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

// One button of a dialog's last row.
struct Choice {
    kit::Text text;
    std::function<void()> press;  // must not hold the dialog itself; see closer()
    double interval = 1;          // in seconds, before another press is heard
    double share = 1;             // of the bar, beside the others
};

constexpr kit::Text confirm_text{"确定", "Confirm"};
constexpr kit::Text cancel_text{"取消", "Cancel"};

py::object choice_button(const parts::Look& look, const Choice& choice,
                         const std::string& in_language = language);

// The buttons that a dialog is answered with, side by side in the middle.
py::object choice_bar(const parts::Look& look, parts::Hint size_hint, std::initializer_list<Choice> choices,
                      const std::string& in_language = language);

}  // namespace tessaly
