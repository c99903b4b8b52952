// The pieces that dialogs are put together from, in the colours and sizes in force. Link `widget_parts`.
//
//   constexpr kit::Text title = {"游戏设置", "Game Settings"};
//   py::object ok = parts::button(look, "OK");
//   parts::dialog(look, title.in(language), {0.5, 0.4},
//                 kit::tree(parts::column(look), {
//                     parts::label(look, message, {1, 0.6}),
//                     parts::row(look, {0.4, 0.4}, {ok}),
//                 })).attr("open")();
//
// The widget classes themselves are those of the module OrvikCode.widgetry; make one with
// parts::widget("StyledSpinner")("text"_a = ...):
//   AppBackground ColoredBoxLayout CustomDivider CustomTabbedPanel DialogFrame
//   RoundedLabel RoundedButtonImg LabeledProgressBar KivyMenu
//   FitImage ImageButton AvatarImageButton RobustImage
//   RoundedInput PasswordField VerificationCodeInput StyledSpinner ColoredSwitch ScalableCheckBox
//   AvatarPicker AvatarImageUpload AvatarImageError
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "OrvikCode/widgetry/colour.h"
#include "kit/kivy.h"

namespace parts {

namespace py = pybind11;
using namespace pybind11::literals;

using Hint = std::array<std::optional<double>, 2>;

// How everything looks at the moment; the application fills one in for each dialog that it opens.
struct Look {
    Colour button{0.26, 0.32, 0.61, 1};
    Colour button_text{0.9, 0.9, 0.9, 1};
    Colour window{0.09, 0.12, 0.15, 1};
    Colour window_text{1, 1, 1, 1};
    Colour input{0.2, 0.2, 0.2, 0.8};
    Colour input_text{1, 1, 1, 1};
    std::string theme = "Dark";  // or "Light"
    std::string bold_font = "Roboto";
    double font_size = 15;
    double spacing = 10;  // in pixels: the gap between the rows of a dialog
};

// A class or function of OrvikCode.widgetry.
const py::object& widget(const char* name);

// A themed button with a caption.
py::object button(const Look& look, const std::string& text, Hint size_hint = {1, 1});

// A text on the ground of its dialog; nothing that looks like a button. `align` is "left", "center" or
// "right".
py::object label(const Look& look, const std::string& text, Hint size_hint = {1, 1},
                 const char* align = "center");

// A line to type in.
py::object input(const Look& look, const std::string& text, Hint size_hint = {1, 1}, bool multiline = false);

// A line for a password, with a button that shows what was typed.
py::object password(const Look& look, const std::string& hint_text, Hint size_hint = {1, 1});

// A chooser of texts; its `text` is the one chosen.
py::object chooser(const Look& look, const std::string& text, const std::vector<std::string>& values,
                   Hint size_hint = {1, 1});

// The content of a dialog: rows from top to bottom, with the dialog's spacing and padding.
py::object column(const Look& look);

// A row across the dialog, centred, its members side by side.
py::object row(const Look& look, Hint size_hint, std::initializer_list<py::object> members);

// The same one above the other, for a part of a row.
py::object stack(const Look& look, Hint size_hint, std::initializer_list<py::object> members);

// The frame that all dialogs share: a Kivy popup with the title in the middle. It is not open yet.
py::object dialog(const Look& look, const std::string& title, Hint size_hint, py::object content);

}  // namespace parts
