// What the widget classes of this module are made with, and where each family of them is made.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <initializer_list>

#include "OrvikCode/widgetry/colour.h"
#include "OrvikCode/widgetry/plate.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/kivy.h"

namespace widgetry {

namespace py = pybind11;
using namespace pybind11::literals;
using namespace parts;
using kit::from;
using kit::KivyClass;
using kit::mixed;

constexpr const char* module_name = "OrvikCode.widgetry";

py::object kivy_property(const char* kind, py::object initial);
py::object colour_property(const Colour& initial);
py::object no_colour();  // a colour property that starts as None

// Calls self.<method> whenever one of the properties changes. The widget can still be collected.
void follow(py::handle self, const char* method, std::initializer_list<const char*> properties);

// The plate that the widget was given with `give_plate`.
void give_plate(py::handle self, const py::object& canvas, int index = 0);
Plate& plate_of(py::handle self);

Colour colour_of(py::handle self, const char* property);
bool flag(py::handle self, const char* property);

// Sets a colour property; None leaves it as it is.
void set_colour(py::handle self, const char* property, const py::object& colour);

// Kivy refuses None for a colour that callers may leave out this way.
void drop_none(py::dict& keywords, const char* name);

// Keeps the widget's `hovered` true while the mouse is over it.
void watch_pointer(py::handle widget);

void add_new_places(py::module_& m);  // shows_new watch_rows is_new_at

// In this order: later families stand on earlier ones.
void add_press(py::module_& m);     // PressBehavior
void add_pictures(py::module_& m);  // FitImage ImageButton AvatarImageButton RobustImage
void add_labels(py::module_& m);    // RoundedLabel LabeledProgressBar CustomDivider
void add_buttons(py::module_& m);   // RoundedButtonImg
void add_layouts(py::module_& m);   // AppBackground ColoredBoxLayout CustomTabbedPanel DialogFrame
void add_inputs(py::module_& m);    // RoundedInput PasswordField VerificationCodeInput
void add_choosers(py::module_& m);  // StyledSpinner KivyMenu
void add_switches(py::module_& m);  // ColoredSwitch ScalableCheckBox
void add_avatars(py::module_& m);   // AvatarPicker AvatarImageUpload AvatarImageError

}  // namespace widgetry
