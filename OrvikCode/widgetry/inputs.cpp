// Fields to type in.
#include <algorithm>
#include <string>

#include "OrvikCode/widgetry/family.h"
#include "OrvikCode/widgetry/signs.h"

namespace widgetry {
namespace {

constexpr Colour dark_field{0.2, 0.2, 0.2, 0.8};

py::object make_input() {
    const py::object base = from("kivy.uix.textinput", "TextInput");
    return KivyClass("RoundedInput", base, module_name)
        .property("bg_color", colour_property(dark_field))
        // A flat field has no edge while nobody types in it.
        .property("flat_bg", kivy_property("BooleanProperty", py::bool_(false)))
        .init([base](py::object self, py::kwargs keywords) {
            // The pictures and the background colour are assigned, not offered as defaults, so
            // they replace whatever a caller passes. The plate serves as the background instead.
            for (const char* picture :
                 {"background_normal", "background_active", "background_disabled_normal"})
                keywords[picture] = "";
            keywords["background_color"] = Colour{0, 0, 0, 0};
            keywords.attr("setdefault")("multiline", false);
            keywords.attr("setdefault")("foreground_color", white);
            keywords.attr("setdefault")("write_tab", false);
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas").attr("before"));
            follow(self, "redraw",
                   {"pos", "size", "focus", "disabled", "bg_color", "flat_bg", "foreground_color",
                    "line_height"});
            self.attr("redraw")();
        })
        .method("redraw",
                [](py::object self, py::args) {
                    const Colour field = colour_of(self, "bg_color");
                    const bool typing = flag(self, "focus");
                    const Colour ends = is_light(field) ? black : white;
                    const Colour rim = typing ? Colour{0.35, 0.6, 0.95, 1} : faded(ends, 0.3);
                    plate_of(self).place(box_of(self), style::corner_small);
                    plate_of(self).paint(field, typing || !flag(self, "flat_bg") ? Edge::line : Edge::none,
                                         rim);

                    const Colour text = readable(colour_of(self, "foreground_color"), field);
                    // This runs redraw again, since follow watches foreground_color. It settles
                    // there: readable gives back unchanged a colour that already passes, or the
                    // far end, and Kivy reports no change for an equal value.
                    self.attr("foreground_color") = text;
                    self.attr("disabled_foreground_color") = text;
                    // The hint starts 40% of the way to the field's colour, and readable takes
                    // back as much of that as its contrast requires.
                    self.attr("hint_text_color") = readable(mix(text, field, 0.4), field);
                    self.attr("cursor_color") = text;

                    // One line stands in the middle of the field.
                    const double side = style::dp(style::gap_medium);
                    const double spare =
                        self.attr("height").cast<double>() - self.attr("line_height").cast<double>();
                    // A field 48 high with a line of 22 has 26 to spare and puts 13 above the
                    // text. When the line is higher than the field, the padding stops at 0.
                    const double above =
                        flag(self, "multiline") ? style::dp(style::gap_small) : std::max(0.0, spare / 2);
                    self.attr("padding") =
                        py::make_tuple(side, above, side, flag(self, "multiline") ? above : 0.0);
                })
        .method("set_bg_color",
                [](py::object self, py::object colour) { set_colour(self, "bg_color", colour); })
        .method("set_text_color",
                [](py::object self, py::object colour) { set_colour(self, "foreground_color", colour); })
        .make();
}

// The text stays between Kivy's own properties: what is typed here never passes through this code.
py::object make_password(const py::object& input, const py::object& button) {
    const py::object base = from("kivy.uix.boxlayout", "BoxLayout");
    return KivyClass("PasswordField", base, module_name)
        .property("text", kivy_property("StringProperty", py::str("")))
        .property("hint_text", kivy_property("StringProperty", py::str("")))
        .property("font_size", kivy_property("NumericProperty", py::float_(style::type_normal)))
        .property("revealed", kivy_property("BooleanProperty", py::bool_(false)))
        .init([base, input, button](py::object self, py::kwargs keywords) {
            // The base initialiser applies the keywords, so the text, hint and font size are known
            // when the inner field is made from them.
            base.attr("__init__")(self, **keywords);
            self.attr("spacing") = style::dp(style::gap_small);
            const py::object field =
                input("password"_a = true, "flat_bg"_a = true, "text"_a = self.attr("text"),
                      "hint_text"_a = self.attr("hint_text"), "font_size"_a = self.attr("font_size"));
            // Without a width hint the layout leaves the eye's width alone, and redraw can set it
            // from the height.
            const py::object eye = button("size_hint_x"_a = py::none());
            self.attr("field") = field;
            self.attr("eye") = eye;
            self.attr("_sign") = SignLayer(eye.attr("canvas").attr("after"));
            for (const char* shared : {"text", "hint_text", "font_size"})
                self.attr("bind")(**py::dict(py::arg(shared) = field.attr("setter")(shared)));
            // The text runs both ways: the loop above carries it to the field, this line back from
            // it. The circle ends by itself, because Kivy does not report a value equal to the
            // present one.
            field.attr("bind")("text"_a = self.attr("setter")("text"));
            // The sign is drawn at the eye's own place, which the layout may settle after this
            // widget has changed. So the eye's position, size and colour call redraw too.
            eye.attr("bind")("on_release"_a = self.attr("turn_eye"), "pos"_a = self.attr("redraw"),
                             "size"_a = self.attr("redraw"), "bg_color"_a = self.attr("redraw"));
            follow(self, "redraw", {"size", "revealed"});
            kit::tree(self, {field, eye});
            self.attr("redraw")();
        })
        .method("turn_eye",
                [](py::object self, py::args) { self.attr("revealed") = !flag(self, "revealed"); })
        .method("redraw",
                [](py::object self, py::args) {
                    const py::object eye = self.attr("eye");
                    const bool revealed = flag(self, "revealed");
                    self.attr("field").attr("password") = !revealed;
                    const auto height = self.attr("height").cast<double>();
                    // Usually 0.7 of the height but at least 44 units, and never more than 1.1 of
                    // the height. With one pixel to the unit, a height of 80 gives 56, 48 gives
                    // 44, and 30 gives 33.
                    eye.attr("width") = std::min(1.1 * height, std::max(style::dp(44), 0.7 * height));
                    const Box box = box_of(eye);
                    const double side = std::min(box.width, box.height) * 0.56;
                    // The same blue as default_plate in buttons.cpp, which is local to that file.
                    // The two must change together, or the sign is matched to a plate that is not
                    // there.
                    const Colour plate = eye.attr("bg_color").is_none() ? Colour{0.26, 0.32, 0.61, 1}
                                                                        : colour_of(eye, "bg_color");
                    self.attr("_sign").cast<SignLayer&>().draw(
                        revealed ? Sign::eye : Sign::closed_eye,
                        {box.x + (box.width - side) / 2, box.y + (box.height - side) / 2, side, side},
                        readable(white, plate), std::max(style::dp(1), side * 0.035));
                })
        .method("set_bg_color",
                [](py::object self, py::object colour) { self.attr("field").attr("set_bg_color")(colour); })
        .method("set_text_color",
                [](py::object self, py::object colour) { self.attr("field").attr("set_text_color")(colour); })
        .method("set_btn_color",
                [](py::object self, py::object colour) { self.attr("eye").attr("set_bg_color")(colour); })
        .make();
}

// One box a character. A single unseen field takes the typing, so that pasting and correcting work as
// anywhere.
py::object make_code_input(const py::object& label) {
    const py::object base = from("kivy.uix.relativelayout", "RelativeLayout");
    return KivyClass("VerificationCodeInput", base, module_name)
        .property("length", kivy_property("NumericProperty", py::int_(6)))
        .property("font_size", kivy_property("NumericProperty", py::float_(style::type_title)))
        .property("box_spacing", kivy_property("NumericProperty", py::float_(style::gap_medium)))
        .property("bg_color", colour_property(dark_field))
        .property("text_color", colour_property(white))
        .init([base, label](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            const py::object row =
                from("kivy.uix.boxlayout", "BoxLayout")("spacing"_a = self.attr("box_spacing"));
            self.attr("boxes") = py::list();
            // The boxes are made once, from the length, font size and colours the widget has at
            // this moment, so those belong in the keywords.
            for (int i = self.attr("length").cast<int>(); i > 0; --i) {
                const py::object box =
                    label("font_size"_a = self.attr("font_size"), "bg_color"_a = self.attr("bg_color"),
                          "color"_a = self.attr("text_color"));
                self.attr("boxes").attr("append")(box);
                row.attr("add_widget")(box);
            }
            // An opacity of 0 hides the field, yet Kivy still gives it touches and focus, so it
            // can take the typing while the boxes show the result.
            const py::object field = from("kivy.uix.textinput", "TextInput")(
                "multiline"_a = false, "opacity"_a = 0, "write_tab"_a = false,
                "font_size"_a = self.attr("font_size"));
            self.attr("field") = field;
            // Focus matters as much as text here, because the box that waits for the next
            // character is marked only while someone types.
            field.attr("bind")("text"_a = self.attr("show_code"), "focus"_a = self.attr("show_code"));
            kit::tree(self, {row, field});
            self.attr("show_code")();
        })
        .method("show_code",
                [](py::object self, py::args) {
                    const py::object field = self.attr("field");
                    std::string code;
                    // Spaces, dashes and other marks are dropped, so a pasted "12 34-567" becomes
                    // "123456" at a length of 6. The cast is needed because isalnum is undefined
                    // for negative values.
                    for (const char c : field.attr("text").cast<std::string>())
                        if (std::isalnum(static_cast<unsigned char>(c))) code.push_back(c);
                    // Only ever shortens: resizing a code of two characters straight to 6 would
                    // fill it up with zero bytes.
                    code.resize(std::min(code.size(), self.attr("length").cast<std::size_t>()));
                    // Storing the cleaned text calls this method again from within the assignment.
                    // That inner call finds nothing to clean and fills the boxes, so the outer one
                    // has nothing left to do.
                    if (field.attr("text").cast<std::string>() != code) {
                        field.attr("text") = code;  // comes back here
                        return;
                    }
                    const bool typing = flag(field, "focus");
                    const Colour resting = colour_of(self, "bg_color");
                    std::size_t i = 0;
                    for (py::handle box : self.attr("boxes")) {
                        // After three characters the box at index 3 is marked. With a full code no
                        // index equals its size, so no box is marked.
                        const bool next = typing && i == code.size();
                        box.attr("text") = i < code.size() ? std::string(1, code[i]) : std::string();
                        box.attr("bg_color") = next ? mix(resting, {0.35, 0.6, 0.95, 1}, 0.45) : resting;
                        ++i;
                    }
                })
        .method("is_complete",
                [](py::object self) {
                    // The length is enough to compare, because show_code has already removed what
                    // does not belong in a code and cut off what is too long.
                    return py::len(self.attr("field").attr("text")) ==
                           self.attr("length").cast<std::size_t>();
                })
        .method("get_code", [](py::object self) { return self.attr("field").attr("text"); })
        .make();
}

}  // namespace

void add_inputs(py::module_& m) {
    // Kept at hand because PasswordField builds its inner field from the same class.
    // RoundedButtonImg and RoundedLabel must already be in the module.
    const py::object input = make_input();
    m.attr("RoundedInput") = input;
    m.attr("PasswordField") = make_password(input, m.attr("RoundedButtonImg"));
    m.attr("VerificationCodeInput") = make_code_input(m.attr("RoundedLabel"));
}

}  // namespace widgetry
