// What other widgets stand on.
#include <algorithm>
#include <cmath>
#include <string>

#include "OrvikCode/widgetry/family.h"

namespace widgetry {
namespace {

// Builds four Kivy classes that hold or lie behind other widgets: the window's background, a
// coloured box, a tabbed panel and the dialog frame. Each constructor makes its canvas parts or
// children first, then follows the properties that matter to it and calls the handlers once by
// hand for the first state. Later changes go through the properties: a setter or a tap changes a
// value, and the followed method brings the picture up to date. The panel is made from the
// coloured box and a button class that must already be in the module.
struct Ground {
    Colour clear;   // dialogs and the window's edge
    Colour centre;  // the light that falls on the middle of the table
};

// Only the exact name "Light" gives the light colours; any other text, an empty one too, gives the
// dark ones.
Ground ground(const std::string& theme) {
    if (theme == "Light") return {{0.89, 0.92, 0.91, 1}, {0.97, 0.98, 0.97, 1}};
    return {{0.07, 0.12, 0.14, 1}, {0.11, 0.25, 0.24, 1}};
}

// Soft light in the middle, painted small and stretched over the window.
py::object light_texture(const Ground& colours) {
    constexpr int side = 512;
    std::string bytes;
    unsigned noise = 1;
    for (int row = 0; row < side; ++row) {
        for (int column = 0; column < side; ++column) {
            // Pixel centres run from about -1 to 1 across. The 1.1 moves the brightest row from
            // the middle to row 281 of 512, and as Kivy counts texture rows from the bottom, the
            // light sits a little above the centre. In a lower corner it has fallen to about 0.03.
            const double x = (column + 0.5) / side * 2 - 1, y = (row + 0.5) / side * 2 - 1.1;
            const double light = std::exp(-1.6 * (x * x + y * y));
            const Colour colour = mix(colours.clear, colours.centre, light);
            // A grain of less than one step hides the steps of a slow gradient.
            noise = noise * 1664525u + 1013904223u;
            const double grain = (noise >> 16) % 1000 / 1000.0;
            // The cast cuts off the fraction, so the grain decides which way a value falls: 17.85
            // becomes 18 with a grain of 0.496 but 17 with 0.1. The brightest part, 0.98, reaches
            // at most 250, so no byte overflows.
            for (const double part : {colour.red, colour.green, colour.blue})
                bytes.push_back(static_cast<char>(static_cast<int>(255 * part + grain)));
        }
    }
    py::object texture = from("kivy.graphics.texture", "Texture")
                             .attr("create")("size"_a = py::make_tuple(side, side), "colorfmt"_a = "rgb");
    // Holds its own copy of the pixels, because it is called again long after this function has
    // returned: when the graphics context is lost, Kivy hands the emptied texture to the observer
    // to be filled anew.
    const auto fill = [bytes](py::object into) {
        into.attr("blit_buffer")(py::bytes(bytes), "colorfmt"_a = "rgb", "bufferfmt"_a = "ubyte");
    };
    fill(texture);
    texture.attr("wrap") = "clamp_to_edge";
    texture.attr("add_reload_observer")(py::cpp_function(fill, py::name("fill_background")));
    return texture;
}

py::object make_background() {
    const py::object base = from("kivy.uix.floatlayout", "FloatLayout");
    return KivyClass("AppBackground", base, module_name)
        .property("theme", kivy_property("StringProperty", py::str("Dark")))
        .init([base](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            const py::object before = self.attr("canvas").attr("before");
            // Kivy multiplies a texture by the colour in force, so white has to come before the
            // rectangle to leave the picture as it was computed.
            before.attr("add")(from("kivy.graphics", "Color")(1, 1, 1, 1));
            self.attr("_ground") = from("kivy.graphics", "Rectangle")();
            before.attr("add")(self.attr("_ground"));
            follow(self, "redraw", {"pos", "size"});
            // Kept apart from redraw, because a new picture means computing 512 by 512 pixels,
            // while a move or resize only stretches the one there is.
            follow(self, "repaint", {"theme"});
            self.attr("repaint")();
            self.attr("redraw")();
        })
        .method("redraw",
                [](py::object self, py::args) {
                    self.attr("_ground").attr("pos") = self.attr("pos");
                    self.attr("_ground").attr("size") = self.attr("size");
                })
        .method("repaint",
                [](py::object self, py::args) {
                    const auto theme = self.attr("theme").cast<std::string>();
                    self.attr("_ground").attr("texture") = light_texture(ground(theme));
                })
        .method("set_theme", [](py::object self, const std::string& theme) { self.attr("theme") = theme; })
        .static_method("clear_color", [](const std::string& theme) { return ground(theme).clear; })
        .make();
}

py::object make_coloured_box() {
    const py::object base = from("kivy.uix.boxlayout", "BoxLayout");
    return KivyClass("ColoredBoxLayout", base, module_name)
        .property("bg_color", colour_property({0, 0, 0, 0}))
        .init([base](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas").attr("before"));
            follow(self, "redraw", {"pos", "size", "bg_color"});
            self.attr("redraw")();
        })
        .method("redraw",
                [](py::object self, py::args) {
                    plate_of(self).place(box_of(self), style::corner_medium);
                    plate_of(self).paint(colour_of(self, "bg_color"));
                })
        .make();
}

// One button a tab, with the chosen tab's page below.
py::object make_tabbed_panel(const py::object& button, const py::object& coloured_box) {
    const py::object base = from("kivy.uix.boxlayout", "BoxLayout");
    return KivyClass("CustomTabbedPanel", base, module_name)
        .property("tab_names", kivy_property("ListProperty", py::list()))
        .property("font_size", kivy_property("NumericProperty", py::float_(style::type_normal)))
        .property("tab_height", kivy_property("NumericProperty", py::float_(style::touch_height)))
        .property("btn_bg_color", colour_property({0.26, 0.32, 0.61, 1}))
        .property("btn_text_color", colour_property({0.9, 0.9, 0.9, 1}))
        .property("selected", kivy_property("NumericProperty", py::int_(0)))
        .init([base, button, coloured_box](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            const double gap = style::dp(style::gap_small);
            self.attr("orientation") = "vertical";
            self.attr("spacing") = gap;
            // However low the tabs are wanted, a caption needs its room.
            const double lowest = 2.1 * self.attr("font_size").cast<double>();
            // Without a size hint the box layout respects the height given here and leaves the
            // rest to the page area.
            const py::object strip = from("kivy.uix.boxlayout", "BoxLayout")(
                "size_hint_y"_a = py::none(), "spacing"_a = gap,
                "height"_a = std::max(self.attr("tab_height").cast<double>(), lowest));
            self.attr("tabs") = py::list();
            self.attr("pages") = py::dict();
            self.attr("page_area") = coloured_box("padding"_a = style::dp(style::gap_medium));
            for (py::handle name : self.attr("tab_names")) {
                const py::object tab = button("text"_a = name, "font_size"_a = self.attr("font_size"));
                tab.attr("bind")("on_release"_a = self.attr("choose_tab"));
                self.attr("tabs").attr("append")(tab);
                strip.attr("add_widget")(tab);
            }
            kit::tree(self, {strip, self.attr("page_area")});
            // Followed only now, because show_tab needs the tabs, the pages and the page area.
            follow(self, "show_tab", {"selected", "btn_bg_color", "btn_text_color"});
            self.attr("show_tab")();
        })
        .method("choose_tab",
                [](py::object self, py::object tab) {
                    // Only the number is set; the change of selected calls show_tab. A tap on the
                    // tab already chosen changes nothing and so redraws nothing.
                    self.attr("selected") = self.attr("tabs").attr("index")(tab);
                })
        .method("show_tab",
                [](py::object self, py::args) {
                    const int selected = self.attr("selected").cast<int>();
                    const Colour plate = colour_of(self, "btn_bg_color");
                    const Colour resting = mix(grey_of(plate), plate, 0.35);
                    int index = 0;
                    for (py::handle tab : self.attr("tabs")) {
                        tab.attr("set_bg_color")(index++ == selected ? plate : mix(resting, black, 0.25));
                        tab.attr("set_text_color")(self.attr("btn_text_color"));
                    }
                    const py::dict pages = self.attr("pages");
                    const py::object area = self.attr("page_area");
                    // Emptied first, because Kivy refuses a widget that still has a parent, and
                    // the page to be shown may be the very one that is there. A tab without a page
                    // leaves the area empty.
                    area.attr("clear_widgets")();
                    if (pages.contains(selected)) area.attr("add_widget")(pages[py::int_(selected)]);
                })
        .method("set_tab_content",
                [](py::object self, int index, py::object page) {
                    // The page may come before its tab is chosen: it is kept under its index and
                    // shown once selected has that number.
                    self.attr("pages")[py::int_(index)] = page;
                    self.attr("show_tab")();
                })
        .method("set_content_background_color",
                [](py::object self, py::object colour) {
                    set_colour(self.attr("page_area"), "bg_color", colour);
                })
        .make();
}

// The popup of all dialogs: Kivy's, on a rounded plate with a fine edge.
py::object make_dialog() {
    const py::object base = from("kivy.uix.popup", "Popup");
    return KivyClass("DialogFrame", base, module_name)
        .init([base](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            const py::object canvas = self.attr("canvas");
            const py::object square = from("kivy.graphics", "BorderImage");
            int index = 0;
            // The square background is replaced at its own place in the drawing order, so what was
            // drawn before it stays behind the plate. The loop must end after the change, for the
            // list it walks may be the canvas's own. Redraw counts on the plate given here.
            for (py::handle drawn : py::list(canvas.attr("children"))) {
                if (py::isinstance(drawn, square)) {
                    give_plate(self, canvas, index);
                    canvas.attr("remove")(drawn);
                    break;
                }
                ++index;
            }
            follow(self, "redraw", {"pos", "size", "background_color"});
            self.attr("redraw")();
            follow(self, "stay_in_window", {"pos_hint", "size_hint"});
            self.attr("stay_in_window")();
            // It comes, begins to fade out, and is gone.
            const py::object shows_new = from(module_name, "shows_new");
            // The parent changes both on opening and on removal, which covers the first and the
            // last of the three. A handler of on_dismiss that returns True would keep the popup
            // open; shows_new returns nothing, so closing goes on.
            self.attr("bind")("parent"_a = shows_new, "on_dismiss"_a = shows_new);
        })
        // A tall one that is wanted high up would lose its title.
        .method("stay_in_window",
                [](py::object self, py::args) {
                    const py::dict wanted = self.attr("pos_hint");
                    const py::object height = self.attr("size_hint_y");
                    if (height.is_none() || !wanted.contains("center_y")) return;
                    // With a height of 0.8 the centre may be at 0.6 at most, where the top edge
                    // just meets the window's. A wanted 0.7 is lowered to 0.6. Setting pos_hint
                    // calls this method again, and the second time the comparison ends it.
                    const double highest = 1 - height.cast<double>() / 2;
                    if (wanted["center_y"].cast<double>() <= highest) return;
                    // A copy, because Kivy does not notice a change inside the dictionary, and the
                    // caller may be using the same one elsewhere.
                    const py::dict lower = wanted.attr("copy")();
                    lower["center_y"] = highest;
                    self.attr("pos_hint") = lower;
                })
        .method("redraw",
                [](py::object self, py::args) {
                    const Colour plate = colour_of(self, "background_color");
                    plate_of(self).place(box_of(self), style::corner_large);
                    plate_of(self).paint(plate, Edge::line, faded(is_light(plate) ? black : white, 0.2), 0.5);
                })
        .make();
}

}  // namespace

void add_layouts(py::module_& m) {
    const py::object box = make_coloured_box();
    m.attr("AppBackground") = make_background();
    m.attr("ColoredBoxLayout") = box;
    // Needs RoundedButtonImg in the module already, so the buttons have to be added before the
    // layouts.
    m.attr("CustomTabbedPanel") = make_tabbed_panel(m.attr("RoundedButtonImg"), box);
    m.attr("DialogFrame") = make_dialog();
}

}  // namespace widgetry
