// What every button is pressed by.
#include "OrvikCode/widgetry/family.h"

namespace widgetry {
namespace {

// Kivy reports the release of a button that was disabled under the finger. This one lets go of the finger: a
// press that began before says nothing about what the button does now, even when it is enabled again.
py::object make_press() {
    return KivyClass("PressBehavior", from("kivy.uix.behaviors", "ButtonBehavior"), module_name)
        .method("on_disabled",
                [](py::object self, py::object, py::object disabled) {
                    if (!py::bool_(disabled)) return;
                    const py::list touches = from("kivy.base", "EventLoop").attr("touches");
                    for (py::handle touch : touches) touch.attr("ungrab")(self);
                    self.attr("state") = "normal";
                })
        .make();
}

}  // namespace

void add_press(py::module_& m) { m.attr("PressBehavior") = make_press(); }

}  // namespace widgetry
