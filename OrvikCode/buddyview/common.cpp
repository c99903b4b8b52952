/*
 * Builds the small pieces that rows and dialogs share: Kivy properties for a class, a button in
 * its owner's look, a box, a coloured ground, and a handler that does not keep its widget alive. A
 * ground takes two calls: give_ground() adds the instructions to the canvas, and lay_ground() puts
 * the rectangle under the widget, again after each move or change of size.
 */
#include "OrvikCode/buddyview/common.h"

#include "OrvikCode/widgetry/style.h"
#include "kit/ui_thread.h"

namespace buddy {

void add_property(kit::KivyClass& owner, const char* kind, const char* name, py::object initial) {
    owner.property(name, from("kivy.properties", kind)(std::move(initial)));
}

void add_colours(kit::KivyClass& owner, std::initializer_list<std::pair<const char*, Colour>> colours) {
    for (const auto& [name, colour] : colours)
        add_property(owner, "ListProperty", name, py::list(py::cast(colour)));
}

void add_button_colours(kit::KivyClass& owner) {
    // Without allownone Kivy would refuse None, which is what rows are given when no colour is
    // chosen.
    for (const char* name : {"btn_bg_color", "btn_text_color"})
        owner.property(name, from("kivy.properties", "ObjectProperty")(py::none(), "allownone"_a = true));
}

std::string language_of(py::handle owner) { return py::str(owner.attr("language")); }

void remember_look(py::handle self, const py::object& language, const py::object& btn_bg_color,
                   const py::object& btn_text_color) {
    self.attr("language") = language;
    self.attr("btn_bg_color") = btn_bg_color;
    self.attr("btn_text_color") = btn_text_color;
}

py::object button(py::handle owner, const Text& text, Hint size_hint) {
    const py::object made =
        widget("RoundedButtonImg")("text"_a = text.in(language_of(owner)), "size_hint"_a = size_hint,
                                   "color"_a = owner.attr("btn_text_color"));
    made.attr("set_bg_color")(owner.attr("btn_bg_color"));
    // The button follows later changes of the owner's colours, while its text stays in the
    // language read above.
    owner.attr("bind")("btn_bg_color"_a = made.attr("setter")("bg_color"),
                       "btn_text_color"_a = made.attr("setter")("color"));
    return made;
}

py::object box(const char* orientation, Hint size_hint, double spacing) {
    return from("kivy.uix.boxlayout", "BoxLayout")("orientation"_a = orientation, "size_hint"_a = size_hint,
                                                   "spacing"_a = parts::style::dp(spacing));
}

std::pair<py::object, py::object> give_ground(py::handle widget, py::handle colour) {
    const py::object before = widget.attr("canvas").attr("before");
    const py::object paint = from("kivy.graphics", "Color")(*colour);
    const py::object rectangle = from("kivy.graphics", "Rectangle")();
    // The colour goes in first, since Kivy paints a shape with the colour set before it.
    before.attr("add")(paint);
    before.attr("add")(rectangle);
    return {paint, rectangle};
}

void lay_ground(py::handle rectangle, py::handle under) {
    rectangle.attr("pos") = under.attr("pos");
    rectangle.attr("size") = under.attr("size");
}

py::object calling(py::handle self, const char* method) {
    // The name is kept as a bare pointer, so it must outlive the handler, as a literal does. Once
    // the widget is gone the weak reference gives None and the call does nothing.
    return kit::callback(method, [reference = py::weakref(self), method] {
        const py::object there = reference();
        if (!there.is_none()) there.attr(method)();
    });
}

}  // namespace buddy
