/*
 * Defines a Kivy label class in C++ that shows a single link as markup. set_link_text writes the
 * address into a ref tag, Kivy hands that back through on_ref_press when the link is tapped, and
 * the debounced open_link passes it to open_urls.
 */
#include "OrvikCode/tessaly/common/hyperlink_label.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "kit/color.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

// "#3399ffff"; each part of the colour is cut to a whole byte.
std::string markup_color(const py::object& link_color) {
    std::string text = "#";
    for (const py::handle part : link_color) {
        // 0.2 gives 51, written 33. Parts must lie between 0 and 1: 1.1 would give 280, which
        // takes three digits.
        text += py::str("{:02x}").format(static_cast<int>(part.cast<double>() * 255)).cast<std::string>();
    }
    return text;
}

void set_link_text(const py::object& self, const std::string& text, const std::string& url,
                   const py::object& display_text) {
    const std::string shown = py::bool_(display_text) ? display_text.cast<std::string>() : text;
    // The colour is read now, so a later change of link_color shows only after another call.
    self.attr("text") =
        "[color=" + markup_color(self.attr("link_color")) + "][ref=" + url + "]" + shown + "[/ref][/color]";
}

py::object make_class() {
    const py::object Label = from("kivy.uix.label", "Label");
    return kit::KivyClass("HyperlinkLabel", Label, "OrvikCode.tessaly")
        .property("link_color", from("kivy.properties", "ListProperty")(py::make_tuple(0.2, 0.6, 1, 1)))
        .init([Label](const py::object& self, const py::kwargs& kwargs) {
            Label.attr("__init__")(self, **kwargs);
            self.attr("markup") = true;
            // open_link is looked up on self, so a subclass's own version is the one bound.
            from("OrvikCode.tapguard", "bind_debounced_once")(self, "on_ref_press", self.attr("open_link"),
                                                              0.15);
        })
        .method("set_link_text", set_link_text, "text"_a, "url"_a, "display_text"_a = py::none())
        .method("open_link",
                [](const py::object&, const py::object&, const std::string& ref) { open_urls(ref); })
        .make();
}

}  // namespace

const py::object& HyperlinkLabel() {
    // Never freed, since the interpreter may be gone when static objects are destroyed.
    static const auto* type = new py::object(make_class());
    return *type;
}

}  // namespace tessaly
