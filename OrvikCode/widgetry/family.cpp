/*
 * Gathers the steps that widget classes share: declaring Kivy properties, reading them as C++
 * values and tying them to a method. give_plate must come before plate_of, which hands out a
 * reference to the plate kept in the widget's `_plate`.
 */
#include "OrvikCode/widgetry/family.h"

namespace widgetry {

py::object kivy_property(const char* kind, py::object initial) {
    return from("kivy.properties", kind)(std::move(initial));
}

py::object colour_property(const Colour& initial) {
    return kivy_property("ColorProperty", py::cast(initial));
}

py::object no_colour() { return from("kivy.properties", "ColorProperty")(py::none(), "allownone"_a = true); }

void follow(py::handle self, const char* method, std::initializer_list<const char*> properties) {
    py::dict bindings;
    // Each property gets the same bound method. Kivy calls it with the widget and the new value,
    // so the method must accept both.
    for (const char* property : properties) bindings[property] = self.attr(method);
    self.attr("bind")(**bindings);
}

void give_plate(py::handle self, const py::object& canvas, int index) {
    self.attr("_plate") = Plate(canvas, index);
}

Plate& plate_of(py::handle self) { return self.attr("_plate").cast<Plate&>(); }

Colour colour_of(py::handle self, const char* property) { return self.attr(property).cast<Colour>(); }

bool flag(py::handle self, const char* property) { return self.attr(property).cast<bool>(); }

void set_colour(py::handle self, const char* property, const py::object& colour) {
    if (!colour.is_none()) self.attr(property) = colour;
}

void drop_none(py::dict& keywords, const char* name) {
    if (keywords.contains(name) && keywords[name].is_none()) keywords.attr("pop")(name);
}

}  // namespace widgetry
