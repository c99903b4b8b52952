/*
 * Builds the parts of a dialog from Python classes and gives them the colours, font sizes and gaps
 * of one Look. The builders look up a class, call it with keywords and hand back the new Python
 * object; several then pass it through coloured() for its ground and text. row() and stack() take
 * finished members and dialog() takes finished content, so a dialog is put together from the
 * inside out. The Look is read while a widget is made and no reference to it is kept here.
 */
#include "OrvikCode/widgetry/parts.h"

namespace parts {
namespace {

// Allocated once and never deleted, because a plain static would drop its Python reference at
// exit, when the interpreter may be gone. All rows share this one dict, so it must not be changed.
const py::dict& centred() {
    static auto* hint = new py::dict("center_x"_a = 0.5);
    return *hint;
}

// Works only for classes that have both setters; if one is missing or raises, the exception leaves
// the builder and no widget is returned.
py::object coloured(py::object made, const Colour& plate, const Colour& text) {
    made.attr("set_bg_color")(plate);
    made.attr("set_text_color")(text);
    return made;
}

}  // namespace

const py::object& widget(const char* name) { return kit::from("OrvikCode.widgetry", name); }

py::object button(const Look& look, const std::string& text, Hint size_hint) {
    return coloured(widget("RoundedButtonImg")("text"_a = text, "size_hint"_a = size_hint,
                                               "font_size"_a = look.font_size),
                    look.button, look.button_text);
}

py::object label(const Look& look, const std::string& text, Hint size_hint, const char* align) {
    return coloured(
        widget("RoundedLabel")("text"_a = text, "size_hint"_a = size_hint, "font_size"_a = look.font_size,
                               "padding"_a = py::make_tuple(0, 0), "halign"_a = align),
        look.window, look.window_text);
}

py::object input(const Look& look, const std::string& text, Hint size_hint, bool multiline) {
    return coloured(
        widget("RoundedInput")("text"_a = text, "size_hint"_a = size_hint, "font_size"_a = look.font_size,
                               "flat_bg"_a = true, "multiline"_a = multiline),
        look.input, look.input_text);
}

py::object password(const Look& look, const std::string& hint_text, Hint size_hint) {
    const py::object made =
        coloured(widget("PasswordField")("hint_text"_a = hint_text, "size_hint"_a = size_hint,
                                         "font_size"_a = look.font_size),
                 look.input, look.input_text);
    // The button inside the field has a colour of its own, which coloured() does not reach.
    made.attr("set_btn_color")(look.button);
    return made;
}

py::object chooser(const Look& look, const std::string& text, const std::vector<std::string>& values,
                   Hint size_hint) {
    // The height given for the drop-down follows the spacing and not the font: the default spacing
    // of 10 gives 30.
    py::object made = widget("StyledSpinner")(
        "text"_a = text, "values"_a = values, "selected_font_size"_a = look.font_size,
        "dropdown_height"_a = 3 * look.spacing, "dropdown_font_size"_a = look.font_size,
        "item_bg_color"_a = look.button, "text_color"_a = look.button_text, "size_hint"_a = size_hint);
    made.attr("set_selected_color")(look.button);
    made.attr("set_panel_color")(look.window, look.theme);
    return made;
}

py::object column(const Look& look) {
    return kit::from("kivy.uix.boxlayout", "BoxLayout")(
        "orientation"_a = "vertical", "spacing"_a = look.spacing, "padding"_a = look.spacing);
}

// The gap between members is half the dialog's: 5 for the default spacing of 10. An empty entry in
// `size_hint` arrives as None, which makes Kivy leave that dimension to the widget's own size.
py::object row(const Look& look, Hint size_hint, std::initializer_list<py::object> members) {
    return kit::tree(kit::from("kivy.uix.boxlayout", "BoxLayout")(
                         "size_hint"_a = size_hint, "spacing"_a = look.spacing / 2, "pos_hint"_a = centred()),
                     members);
}

py::object stack(const Look& look, Hint size_hint, std::initializer_list<py::object> members) {
    // Turned only after the members are in; BoxLayout arranges them again when its orientation
    // changes. The halved gap and the centring of row() stay.
    const py::object made = row(look, size_hint, members);
    made.attr("orientation") = "vertical";
    return made;
}

py::object dialog(const Look& look, const std::string& title, Hint size_hint, py::object content) {
    return widget("DialogFrame")("title"_a = title, "title_color"_a = look.window_text, "background"_a = "",
                                 "background_color"_a = look.window, "separator_color"_a = look.button,
                                 "title_align"_a = "center", "title_font"_a = look.bold_font,
                                 "title_size"_a = look.font_size, "content"_a = std::move(content),
                                 "size_hint"_a = size_hint);
}

}  // namespace parts
