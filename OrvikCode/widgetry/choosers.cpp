// Buttons that open a list below them.
#include <algorithm>
#include <string>

#include "OrvikCode/widgetry/family.h"
#include "OrvikCode/widgetry/signs.h"

namespace widgetry {
namespace {

constexpr double narrowest_list = 120;

// The list of a chooser: its entries on a rounded plate. It closes when something else is touched.
void open_list(const py::object& owner, const py::list& entries, const Colour& plate) {
    // Without this the DropDown would take the width of its owner when it opens and undo the
    // minimum set below.
    const py::object list = from("kivy.uix.dropdown", "DropDown")("auto_width"_a = false);
    const py::object box = list.attr("container");
    box.attr("padding") = style::dp(style::gap_small);
    box.attr("spacing") = style::dp(style::gap_small);
    list.attr("width") = std::max(owner.attr("width").cast<double>(), style::dp(narrowest_list));
    // The plate lives in a Python object that the callback below captures. The binding thereby
    // keeps it alive after this function returns, and painting and placing work on the same plate.
    py::object behind = py::cast(Plate(box.attr("canvas").attr("before")));
    behind.cast<Plate&>().paint(plate, Edge::line, faded(is_light(plate) ? black : white, 0.25), 0.45);
    const py::object place = py::cpp_function(
        [behind](py::object self, py::object) {
            behind.cast<Plate&>().place(box_of(self), style::corner_medium);
        },
        py::name("place_list_plate"));
    box.attr("bind")("pos"_a = place, "size"_a = place);
    for (py::handle entry : entries) {
        // Kivy refuses a widget that already has a parent. The entries of a menu are used again at
        // each opening and may still stand in the previous list; those of a spinner are new.
        if (!entry.attr("parent").is_none()) entry.attr("parent").attr("remove_widget")(entry);
        list.attr("add_widget")(entry);
    }
    // The owner keeps the list so that close_list can find it. It stays there after closing, until
    // the next opening replaces it.
    owner.attr("list") = list;
    list.attr("bind")("parent"_a = from(module_name, "shows_new"));
    list.attr("open")(owner);
}

void close_list(const py::object& owner) {
    if (!owner.attr("list").is_none()) owner.attr("list").attr("dismiss")();
}

// Large letters raise the entry: a wanted height of 48 with a font size of 30 gives 57, while a
// font size of 20 leaves it at 48.
double entry_height(double wanted, double font_size) { return std::max(wanted, 1.9 * font_size); }

// The room for the arrow at the right; the caption stays in the middle.
KivyClass& with_arrow(KivyClass& made, const py::object& button) {
    return made.property("list", from("kivy.properties", "ObjectProperty")(py::none(), "allownone"_a = true))
        .method("redraw", [button](py::object self, py::args) {
            // The button's own redraw comes first, because it works out the caption_color that the
            // arrow is drawn in.
            button.attr("redraw")(self);
            // The first redraw comes from within the button's initialiser, so the layer is made
            // here on demand and kept for later calls. On canvas.after it lies above the caption.
            if (!py::hasattr(self, "_arrow"))
                self.attr("_arrow") = SignLayer(self.attr("canvas").attr("after"));
            const Box box = box_of(self);
            // The arrow follows the letters but gives way on a narrow button. With a font size of
            // 20 it is 12 wide on a button of 200, and 7.2 on one of 60.
            const double side = std::min(0.6 * self.attr("font_size").cast<double>(), box.width * 0.12);
            self.attr("_arrow").cast<SignLayer&>().draw(
                Sign::chevron,
                {box.x + box.width - side - style::dp(style::gap_medium), box.y + (box.height - side) / 2,
                 side, side},
                colour_of(self, "caption_color"), std::max(style::dp(1.2), side * 0.12));
        });
}

py::object make_spinner(const py::object& button) {
    KivyClass made("StyledSpinner", button, module_name);
    return with_arrow(made, button)
        .property("values", kivy_property("ListProperty", py::list()))
        .property("selected_font_size", kivy_property("NumericProperty", py::float_(style::type_normal)))
        .property("dropdown_height", kivy_property("NumericProperty", py::float_(style::touch_height)))
        .property("dropdown_font_size", kivy_property("NumericProperty", py::float_(style::type_normal)))
        .property("item_bg_color", colour_property({0.26, 0.32, 0.61, 1}))
        .property("text_color", colour_property(white))
        .property("panel_color", no_colour())
        .method("on_selected_font_size",
                [](py::object self, py::object, py::object size) { self.attr("font_size") = size; })
        .method("on_text_color",
                [](py::object self, py::object, py::object colour) { self.attr("color") = colour; })
        .method("on_release",
                [button](py::object self) {
                    // The entries are made anew at each opening, so changes to the values, colours
                    // or sizes show the next time the list opens.
                    py::list entries;
                    const double font_size = self.attr("dropdown_font_size").cast<double>();
                    for (py::handle value : self.attr("values")) {
                        const bool chosen = value.equal(self.attr("text"));
                        const py::object entry = button(
                            "text"_a = value, "font_size"_a = font_size, "size_hint_y"_a = py::none(),
                            "height"_a = entry_height(self.attr("dropdown_height").cast<double>(), font_size),
                            "color"_a = self.attr("text_color"));
                        const Colour plate = colour_of(self, "item_bg_color");
                        // The entry that equals the current text stands out by 18% toward the far
                        // end of its plate. The default is dark, so its red goes from 0.26 toward
                        // white, to about 0.39.
                        entry.attr("set_bg_color")(chosen ? mix(plate, is_light(plate) ? black : white, 0.18)
                                                          : plate);
                        entry.attr("bind")("on_release"_a = self.attr("choose"));
                        entries.append(entry);
                    }
                    const Colour item = colour_of(self, "item_bg_color");
                    // Without a panel_color the panel is the entries' own colour with 60% black,
                    // made opaque: a blue of 0.61 becomes 0.244.
                    open_list(self, entries,
                              self.attr("panel_color").is_none() ? faded(mix(item, black, 0.6), 1)
                                                                 : colour_of(self, "panel_color"));
                })
        .method("choose",
                [](py::object self, py::object entry) {
                    // The list closes first, so whoever listens to the text is called after that.
                    // Choosing the current value again changes nothing, and Kivy then reports no
                    // change.
                    close_list(self);
                    self.attr("text") = entry.attr("text");
                })
        .method("set_selected_color",
                [](py::object self, py::object colour) { set_colour(self, "bg_color", colour); })
        .method("set_panel_color", [](py::object self, py::object colour,
                                      py::object) { set_colour(self, "panel_color", colour); })
        .make();
}

// Its entries mirror buttons that stand elsewhere, or nowhere; choosing one releases its button.
py::object make_menu(const py::object& button) {
    KivyClass made("KivyMenu", button, module_name);
    return with_arrow(made, button)
        .property("panel_color", colour_property({0.07, 0.12, 0.14, 1}))
        .init([button](py::object self, py::kwargs keywords) {
            // Two lists in step: the entry at a position stands for the button at the same
            // position. register appends to both, and choose relies on it.
            self.attr("buttons") = py::list();
            self.attr("entries") = py::list();
            button.attr("__init__")(self, **keywords);
        })
        .method("register",
                [button](py::object self, py::object mirrored) {
                    const py::object entry =
                        button("text"_a = mirrored.attr("text"), "size_hint_y"_a = py::none(),
                               "disabled"_a = mirrored.attr("disabled"));
                    // Text and disabled state flow one way, from the button to its entry. The
                    // entry took their present values when it was made; these bindings bring later
                    // changes.
                    mirrored.attr("bind")("text"_a = entry.attr("setter")("text"),
                                          "disabled"_a = entry.attr("setter")("disabled"));
                    entry.attr("bind")("on_release"_a = self.attr("choose"));
                    self.attr("buttons").attr("append")(mirrored);
                    self.attr("entries").attr("append")(entry);
                })
        .method("on_release",
                [](py::object self) {
                    const double font_size = self.attr("font_size").cast<double>();
                    // The entries outlive each list, so they take the menu's present size and
                    // colours before every opening. A bg_color of None leaves their plates as they
                    // are, since set_colour passes over it.
                    for (py::handle entry : self.attr("entries")) {
                        entry.attr("font_size") = font_size;
                        entry.attr("height") = entry_height(style::dp(style::touch_height), font_size);
                        entry.attr("set_bg_color")(self.attr("bg_color"));
                        entry.attr("set_text_color")(self.attr("color"));
                    }
                    open_list(self, self.attr("entries"), colour_of(self, "panel_color"));
                })
        .method("choose",
                [](py::object self, py::object entry) {
                    const py::object mirrored =
                        self.attr("buttons")[self.attr("entries").attr("index")(entry)];
                    close_list(self);
                    // The event is sent straight to the button, without a touch, so this works for
                    // a button that stands in no window. Its disabled state has to be asked for
                    // here, as dispatch does not look at it.
                    if (!flag(mirrored, "disabled")) mirrored.attr("dispatch")("on_release");
                })
        .method("set_menu_panel_color", [](py::object self, py::object colour,
                                           py::object) { set_colour(self, "panel_color", colour); })
        .make();
}

}  // namespace

// Both classes derive from RoundedButtonImg, so add_buttons must have run on this module before.
void add_choosers(py::module_& m) {
    m.attr("StyledSpinner") = make_spinner(m.attr("RoundedButtonImg"));
    m.attr("KivyMenu") = make_menu(m.attr("RoundedButtonImg"));
}

}  // namespace widgetry
