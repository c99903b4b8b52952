// What the panel, its rows and its dialogs are put together from. Each of them has the attributes `language`,
// `btn_bg_color` and `btn_text_color`, which their buttons take.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <string>

#include "OrvikCode/buddyview/texts.h"
#include "OrvikCode/widgetry/parts.h"
#include "kit/kivy.h"

namespace buddy {

namespace py = pybind11;
using namespace pybind11::literals;
using kit::from;
using kit::tree;
using parts::Colour;
using parts::Hint;
using parts::widget;

constexpr const char* module_name = "OrvikCode.buddyview";
constexpr const char* default_font = "NotoSansSC-Regular.ttf";
constexpr Colour online_colour{0, 1, 0, 1}, offline_colour{0.6, 0.6, 0.6, 1};

// Adds Kivy properties to a class, one a line.
void add_property(kit::KivyClass& owner, const char* kind, const char* name, py::object initial);
void add_colours(kit::KivyClass& owner, std::initializer_list<std::pair<const char*, Colour>> colours);
void add_button_colours(kit::KivyClass& owner);

std::string language_of(py::handle owner);

// Keeps what the constructors of the panel and of the rows take besides Kivy's own keywords.
void remember_look(py::handle self, const py::object& language, const py::object& btn_bg_color,
                   const py::object& btn_text_color);

py::object button(py::handle owner, const Text& text, Hint size_hint);
py::object box(const char* orientation, Hint size_hint, double spacing);

// A plain ground behind a widget, painted by the two instructions that it answers: a colour and a rectangle.
std::pair<py::object, py::object> give_ground(py::handle widget, py::handle colour);
void lay_ground(py::handle rectangle, py::handle under);

// A handler that calls one of the widget's methods without arguments, for as long as the widget is there.
py::object calling(py::handle self, const char* method);

}  // namespace buddy
