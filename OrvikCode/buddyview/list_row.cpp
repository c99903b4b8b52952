/*
 * Makes the base class of the list rows, a horizontal box of fixed height on a coloured ground,
 * and the helpers that fill such a row. A class built on it has to bring style_names and
 * _apply_styles(), which set_styles() relies on. The ground is made in the constructor and follows
 * the row through bindings on its position and size. Rows reach their panel through
 * call_controller(), which does nothing while no controller is set.
 */
#include "OrvikCode/buddyview/rows.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/ui_thread.h"

namespace buddy {
namespace {

constexpr double height = 32;

// Whatever is left out stays as it is.
void set_styles(const py::object& self, const py::kwargs& styles) {
    const py::object names = self.attr("style_names");
    // The name is checked before the value, so an unknown one is refused even with None. Given
    // font_sp=18 and text_color=None, the size changes and the text colour stays.
    for (const auto& [name, value] : styles) {
        if (!names.contains(name))
            throw py::type_error("set_styles() has no style " + py::str(name).cast<std::string>());
        if (!value.is_none()) py::setattr(self, name, value);
    }
    self.attr("_apply_styles")();
}

py::object make_class() {
    const py::object base = from("kivy.uix.boxlayout", "BoxLayout");
    kit::KivyClass row("ListRow", base, module_name);
    row.property("controller", from("kivy.properties", "ObjectProperty")(py::none(), "allownone"_a = true));
    add_property(row, "StringProperty", "font_name", py::str(default_font));
    add_property(row, "NumericProperty", "font_sp", py::int_(14));
    add_button_colours(row);
    add_colours(row, {{"text_color", parts::white}, {"row_bg_color", {0.18, 0.2, 0.24, 1}}});
    return row
        .init(
            [base](const py::object& self, const py::object& language, const py::object& btn_bg_color,
                   const py::object& btn_text_color, const py::kwargs& keywords) {
                // Comes first: it creates the canvas that give_ground() paints on and sets
                // keywords such as row_bg_color.
                base.attr("__init__")(self, **keywords);
                self.attr("orientation") = "horizontal";
                // With a hint left in place, the parent would work out the height and override the
                // fixed one.
                self.attr("size_hint_y") = py::none();
                self.attr("height") = parts::style::dp(height);
                remember_look(self, language, btn_bg_color, btn_text_color);
                const auto [colour, rectangle] = give_ground(self, self.attr("row_bg_color"));
                self.attr("_bg_color_instr") = colour;
                self.attr("_bg_rect") = rectangle;
                // Bound once _bg_rect is set, since _update_bg() reads it.
                self.attr("bind")("pos"_a = self.attr("_update_bg"), "size"_a = self.attr("_update_bg"));
            },
            "language"_a = "ENG", "btn_bg_color"_a = py::none(), "btn_text_color"_a = py::none())
        .method("_update_bg",
                [](const py::object& self, const py::args&) { lay_ground(self.attr("_bg_rect"), self); })
        .method("set_styles", set_styles)
        .make();
}

}  // namespace

const py::object& ListRow() {
    static const auto* made = new py::object(make_class());
    return *made;
}

py::object row_text(py::handle row, double width) {
    return widget("RoundedLabel")("size_hint"_a = Hint{width, 1}, "halign"_a = "left", "valign"_a = "middle",
                                  "font_name"_a = row.attr("font_name"), "color"_a = row.attr("text_color"));
}

// The text is not bound to the row's colours or size, so this has to run again after they change.
void style_text(py::handle row, py::handle text) {
    // It stands on the row itself.
    text.attr("set_bg_color")(parts::faded(row.attr("row_bg_color").cast<Colour>(), 0));
    text.attr("font_size") = row.attr("font_sp");
    text.attr("color") = row.attr("text_color");
}

void call_controller(py::handle row, const char* operation, const py::args& arguments) {
    const py::object controller = row.attr("controller");
    if (py::bool_(controller)) controller.attr(operation)(*arguments);
}

py::object row_button(py::handle row, const RowButton& button) {
    // The parameter hides the function of the same name, hence the qualified call.
    const py::object made = buddy::button(row, button.text, {1, 1});
    // The row holds the button and the button its handler, so a strong reference back would close
    // a circle. The argument names are copied because callers pass a temporary description.
    const auto press = [reference = py::weakref(row), operation = button.operation,
                        names = std::vector<const char*>(button.arguments)] {
        const py::object there = reference();
        if (there.is_none()) return;
        py::list values;
        // Read at the press and not when the button is made, since bind_data() fills in request_id
        // and user_id later.
        for (const char* name : names) values.append(there.attr(name));
        call_controller(there, operation, py::tuple(values));
    };
    made.attr("bind")("on_release"_a = kit::callback(button.operation, press));
    // Kept under its name, by which the row finds it to show, hide or style it.
    row.attr(button.name) = made;
    return made;
}

}  // namespace buddy
