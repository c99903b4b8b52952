// Buttons light up under the mouse. One watcher serves them all.
#include "OrvikCode/widgetry/family.h"
#include "kit/ui_thread.h"

namespace widgetry {
namespace {

// A dialog or an open list lies above the rest of the window; only what is in the topmost layer answers.
bool in_top_layer(py::handle widget, const py::object& window) {
    // Kivy keeps the topmost child of the window first. With a popup open, a button on the main
    // screen climbs to the main screen's root, which is not layers[0], and so stays dark.
    const py::list layers = window.attr("children");
    if (layers.empty()) return false;
    py::object at = py::reinterpret_borrow<py::object>(widget);
    for (;;) {
        py::object above = at.attr("parent");
        // A widget that is not attached to the window has no layer.
        if (above.is_none()) return false;
        if (above.is(window)) return at.is(layers[0]);
        at = std::move(above);
    }
}

bool under_pointer(py::handle widget, const py::object& window, const py::object& position) {
    if (flag(widget, "disabled")) return false;
    // The mouse position is in window coordinates, while the widget may sit in a scrolled parent
    // with its own.
    const py::object inside = widget.attr("to_widget")(*position);
    return widget.attr("collide_point")(*inside).cast<bool>() && in_top_layer(widget, window);
}

py::object start_watching() {
    // Weak, so that being watched does not keep a discarded widget alive. Without a mouse the set
    // is still returned but nothing reads it.
    py::object widgets = from("weakref", "WeakSet")();
    const py::object window = from("kivy.core.window", "Window");
    const bool has_mouse = !window.is_none() && !from("kivy.utils", "platform").equal(py::str("android")) &&
                           !from("kivy.utils", "platform").equal(py::str("ios"));
    if (has_mouse) {
        window.attr("bind")("mouse_pos"_a = py::cpp_function(
                                [widgets, window](py::object, py::object position) {
                                    // The copy holds the widgets for the length of the loop, since
                                    // the set could change while handlers run.
                                    for (py::handle widget : py::list(widgets))
                                        widget.attr("hovered") = under_pointer(widget, window, position);
                                },
                                py::name("light_up_under_mouse")));
    }
    return widgets;
}

}  // namespace

void watch_pointer(py::handle widget) {
    // The first call starts the watcher, and later ones only add to its set.
    static const auto* widgets = new py::object(start_watching());
    widgets->attr("add")(widget);
}

}  // namespace widgetry
