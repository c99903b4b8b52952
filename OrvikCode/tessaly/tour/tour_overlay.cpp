/*
 * Builds the Kivy class TourOverlay, which dims the table, frames a target and explains it in a
 * panel with an arrow and two buttons. The functions here become its methods, and their shared
 * state lives in the widget's attributes. show_step stores the step in them and calls _redraw, as
 * changes of the bound properties also do. redraw lays out the panel first, with the measures from
 * geometry.h, and then draws the arrow from where the panel has come to stand. While `visible` is
 * false it only clears the drawing.
 */
#include "OrvikCode/tessaly/tour/tour_overlay.h"

#include <pybind11/stl.h>

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/tour/geometry.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

constexpr Color panel_fill{0.12, 0.12, 0.12, 0.92}, panel_edge{1, 1, 1, 0.25};
constexpr Color veil{0, 0, 0, 0.35}, marker{1, 1, 0, 0.95};

// Without size hints Kivy's layouts keep the size that is set here and do not stretch the widget
// to its parent.
const py::object no_hint() { return py::make_tuple(py::none(), py::none()); }

py::object graphic(const char* name) { return from("kivy.graphics", name); }

py::object color(const Color& color) {
    return graphic("Color")(color.red, color.green, color.blue, color.alpha);
}

py::object row_of_buttons(std::initializer_list<py::object> members) {
    return kit::tree(
        from("kivy.uix.boxlayout", "BoxLayout")("orientation"_a = "horizontal", "size_hint"_a = no_hint(),
                                                "height"_a = 44, "spacing"_a = 10),
        members);
}

// Looks up its caption through _tr, so `language` and `_strings` must be set on the overlay
// before.
py::object make_button(const py::object& self, const char* caption) {
    return from("OrvikCode.widgetry", "RoundedButtonImg")(
        "text"_a = self.attr("_tr")(caption), "size_hint"_a = no_hint(),
        "font_size"_a = GameScreen::font_size, "size"_a = py::make_tuple(120, 44));
}

// The rectangle and the border stay reachable as attributes, because lay_out_panel moves them
// whenever the panel moves.
void make_panel(const py::object& self) {
    self.attr("panel") = from("kivy.uix.boxlayout", "BoxLayout")(
        "orientation"_a = "vertical", "size_hint"_a = no_hint(),
        "padding"_a = py::make_tuple(dp(4), dp(1), dp(4), dp(6)), "spacing"_a = dp(2));
    self.attr("_bg_color") = panel_fill;
    self.attr("_border_color") = panel_edge;
    self.attr("_radius") = std::array{dp(2)};
    self.attr("_bg_rect") = graphic("RoundedRectangle")("radius"_a = std::array{dp(2)});
    self.attr("_bg_border") =
        graphic("Line")("rounded_rectangle"_a = py::make_tuple(0, 0, 0, 0, dp(2)), "width"_a = 1);
    // What is drawn in `before` lies beneath the panel's text and buttons.
    const py::object canvas = self.attr("panel").attr("canvas").attr("before");
    // A colour applies to the instructions after it, so each one stands directly before its shape.
    for (const py::object& part : {color(panel_fill), py::object(self.attr("_bg_rect")), color(panel_edge),
                                   py::object(self.attr("_bg_border"))}) {
        canvas.attr("add")(part);
    }
}

void fill_panel(const py::object& self) {
    self.attr("msg") = from("kivy.uix.label", "Label")(
        "text"_a = "", "size_hint"_a = no_hint(), "halign"_a = "left", "valign"_a = "top",
        "padding"_a = py::make_tuple(0, 0), "line_height"_a = 0.9);
    // The label has no size hint, so something must give it the size of its text whenever that is
    // rendered anew.
    self.attr("msg").attr("bind")("texture_size"_a = self.attr("_on_label_texture"));
    self.attr("btn_skip") = make_button(self, "skip");
    self.attr("btn_next") = make_button(self, "next");
    // With the row's spacing of 10 on both sides of it, this keeps the buttons 30 apart.
    const py::object gap =
        from("kivy.uix.label", "Label")("text"_a = "", "size_hint"_a = no_hint(), "width"_a = 10);
    // The row is not kept as an attribute; lay_out_buttons finds it as the parent of btn_next.
    kit::tree(self.attr("panel"), {
                                      self.attr("msg"),
                                      row_of_buttons({self.attr("btn_skip"), gap, self.attr("btn_next")}),
                                  });
}

py::dict captions_by_language() {
    return py::dict("ENG"_a = py::dict("next"_a = "Next", "done"_a = "Done", "skip"_a = "Skip"),
                    "CHN"_a = py::dict("next"_a = "下一步", "done"_a = "完成", "skip"_a = "跳过"));
}

py::object caption(const py::object& self, const py::object& key) {
    const py::dict languages = self.attr("_strings");
    // An unknown language falls back to English and an unknown key to itself: "FRA" and "next"
    // give "Next".
    return languages.attr("get")(self.attr("language"), languages["ENG"]).attr("get")(key, key);
}

void set_overlay_language(const py::object& self, const py::object& language) {
    self.attr("language") = language;
    // Kivy does not know that the captions depend on the language, so both are set by hand;
    // show_step chooses between "next" and "done" again for its step.
    self.attr("btn_skip").attr("text") = self.attr("_tr")("skip");
    self.attr("btn_next").attr("text") = self.attr("_tr")("next");
}

void show_step(const py::object& self, const py::object& rect, const std::string& text, bool is_last,
               const std::string& location) {
    const py::object parent = self.attr("parent");
    // Set at every step, because hide() has shrunk the overlay to nothing and moved it away.
    // Without a parent it covers the window.
    self.attr("size") =
        parent.is_none() ? from("kivy.core.window", "Window").attr("size") : parent.attr("size");
    self.attr("pos") = parent.is_none() ? py::make_tuple(0, 0) : py::object(parent.attr("pos"));
    self.attr("target_rect") = py::list(rect);
    self.attr("text") = text;
    // The property accepts only these two values, so whatever is not "top" becomes "bottom".
    self.attr("panel_location") = location == "top" ? "top" : "bottom";
    self.attr("btn_next").attr("text") = self.attr("_tr")(is_last ? "done" : "next");
    self.attr("visible") = true;
    self.attr("intercept_touches") = true;
    self.attr("opacity") = 1;
    self.attr("disabled") = false;
    // The bindings alone are not enough: they do not fire for a value equal to the old one, as
    // when a step is refreshed, and panel_location has no binding.
    self.attr("_redraw")();
}

// The veil lies beneath the panel, so that its text stays bright; the frame and the arrow lie above
// everything.
void clear_drawing(const py::object& self) {
    // The canvas itself is left alone, since it holds the drawing of the panel.
    self.attr("canvas").attr("before").attr("clear")();
    self.attr("canvas").attr("after").attr("clear")();
}

void hide(const py::object& self) {
    // Comes first, so that the redrawing set off by the new size and position below only clears.
    self.attr("visible") = false;
    self.attr("intercept_touches") = false;
    self.attr("opacity") = 0;
    self.attr("disabled") = true;
    clear_drawing(self);
    // With no size and far outside the window, the hidden overlay covers no part of the table.
    self.attr("size") = py::make_tuple(0, 0);
    self.attr("pos") = py::make_tuple(-10000, -10000);
}

Frame frame_of(const py::object& widget) {
    const auto get = [&widget](const char* name) { return widget.attr(name).cast<double>(); };
    return {get("x"), get("y"), get("width"), get("height")};
}

Frame target_of(const py::object& self) {
    const auto [x, y, width, height] = self.attr("target_rect").cast<std::array<double, 4>>();
    return {x, y, width, height};
}

// What the label's text would take without the label around it.
double width_on_one_line(const py::handle& label) {
    // Renders the same text in the same font but without a width to wrap at, so only its own line
    // breaks count.
    const py::object text = from("kivy.core.text", "Label")(
        "text"_a = label.attr("text"), "font_size"_a = label.attr("font_size"),
        "font_name"_a = label.attr("font_name"), "bold"_a = label.attr("bold"));
    // The width is known only after this has rendered the text.
    text.attr("refresh")();
    return text.attr("width").cast<double>();
}

// The place of a label's lines in the window.
std::optional<Frame> place_of_text(const py::handle& label) {
    // Other widgets, empty labels and labels that are fully transparent have nothing to keep
    // readable.
    if (!py::isinstance(label, from("kivy.uix.label", "Label")) || py::len(label.attr("text")) == 0 ||
        label.attr("opacity").cast<double>() == 0)
        return {};
    const auto [texture_width, height] = label.attr("texture_size").cast<Size>();
    // A texture 200 wide with a text of 80 gives 80. A text that would need 300 on one line is
    // wrapped in those 200, and gives 200.
    const double width = std::min(texture_width, width_on_one_line(label));
    // Kivy draws the texture around the label's centre, whatever the size of the label, so the
    // place is reckoned from there.
    const auto [x, y] = label.attr("to_window")(*label.attr("center")).cast<Size>();
    const auto align = label.attr("halign").cast<std::string>();
    // With the centre at 100, a texture of 200 and a text of 80, the text begins at 0 when aligned
    // left, at 120 when aligned right and at 60 in the middle.
    const double left = align == "left"    ? x - texture_width / 2
                        : align == "right" ? x + texture_width / 2 - width
                                           : x - width / 2;
    return Frame{left, y - height / 2, width, height};
}

std::vector<Frame> texts_of(const py::object& table) {
    std::vector<Frame> places;
    // Until a tour has set the table, there are no texts to keep clear of.
    if (table.is_none()) return places;
    for (const py::handle widget : kit::all_within(table)) {
        if (const auto place = place_of_text(widget)) places.push_back(*place);
    }
    return places;
}

TourView view_of(const py::object& self) {
    // Gathered anew for each layout, since the target, the font size and the table's labels may
    // all have changed since the last one.
    return {.overlay = frame_of(self),
            .target = target_of(self),
            .panel_above = self.attr("panel_location").cast<std::string>() == "top",
            .margin = self.attr("pad").cast<double>(),
            .font_size = GameScreen::font_size,
            .dp = dp(1),
            .texts = texts_of(self.attr("table"))};
}

// Answers the height that the text takes when it is wrapped at `width`.
double render_text(const py::object& self, double width) {
    const py::object msg = self.attr("msg");
    msg.attr("font_size") = GameScreen::font_size;
    msg.attr("text") = self.attr("text");
    // Wraps at the width and leaves the height open, so that the texture grows with the number of
    // lines.
    msg.attr("text_size") = py::make_tuple(width, py::none());
    msg.attr("halign") = "left";
    msg.attr("valign") = "top";
    msg.attr("padding") = py::make_tuple(1, 1);
    msg.attr("line_height") = 0.9;
    // Kivy would otherwise render the label only later, and the size read below would still be
    // that of the former text.
    msg.attr("texture_update")();
    return msg.attr("texture_size").cast<Size>()[1];
}

void lay_out_buttons(const py::object& self, const Panel& panel) {
    for (const char* name : {"btn_skip", "btn_next"})
        self.attr(name).attr("font_size") = GameScreen::font_size;
    for (const char* name : {"btn_skip", "btn_next"}) {
        self.attr(name).attr("size") = py::make_tuple(panel.button_width, panel.button_height);
    }
    const py::object row = self.attr("btn_next").attr("parent");
    // The row becomes as wide as its members and their spacing need, not as wide as the panel.
    row.attr("size") = py::make_tuple(row.attr("minimum_width"), panel.button_height);
}

void lay_out_panel(const py::object& self) {
    const TourView view = view_of(self);
    // The order matters: the view gives the width, rendering at that width gives the height, and
    // only with both can the panel be placed.
    const Panel panel = place_panel(view, render_text(self, text_width(view)));
    const auto& [x, y, width, height] = panel.frame;
    lay_out_buttons(self, panel);

    const py::tuple pos = py::make_tuple(x, y), size = py::make_tuple(width, height);
    self.attr("panel").attr("size") = size;
    // Set after the rendering, during which _on_label_texture may have given the label the size of
    // its bare texture.
    self.attr("msg").attr("size") = py::make_tuple(text_width(view), panel.text_height);
    self.attr("panel").attr("pos") = pos;
    // The background is not bound to the panel, so it has to be moved along with it here.
    self.attr("_bg_rect").attr("pos") = pos;
    self.attr("_bg_rect").attr("size") = size;
    // Joins the tuples into the five numbers that Line expects: a panel of 300 by 100 at (10, 20)
    // with radius 2 gives (10, 20, 300, 100, 2).
    self.attr("_bg_border").attr("rounded_rectangle") = pos + size + py::tuple(self.attr("_radius"));
}

// The bindings pass the widget and the new value, a direct call passes nothing; neither is needed
// here.
void redraw(const py::object& self, const py::args&) {
    if (!self.attr("visible").cast<bool>()) {
        clear_drawing(self);
        return;
    }
    // Must come before the arrow, which starts at the panel's new frame.
    self.attr("_layout_panel")();
    const Frame target = target_of(self);
    const Arrow arrow = arrow_to_target(frame_of(self.attr("panel")), target, dp(GameScreen::scale),
                                        texts_of(self.attr("table")));
    const py::object Line = graphic("Line");
    const py::tuple framed = py::make_tuple(target.x, target.y, target.width, target.height);
    // Each redrawing adds a full set of instructions, so the former set has to go first or they
    // would pile up.
    clear_drawing(self);
    const py::object below = self.attr("canvas").attr("before"), above = self.attr("canvas").attr("after");
    below.attr("add")(color(veil));
    below.attr("add")(graphic("Rectangle")("pos"_a = self.attr("pos"), "size"_a = self.attr("size")));
    for (const py::object& part : {
             color(marker),
             Line("rectangle"_a = framed, "width"_a = dp(2)),
             color(marker),
             Line("points"_a = arrow.shaft, "width"_a = dp(1.6), "cap"_a = "round"),
             graphic("Triangle")("points"_a = arrow.head),
         }) {
        above.attr("add")(part);
    }
}

bool is_on_button(const py::object& self, const py::object& touch) {
    // Window-wide touches are compared with the buttons directly, since the rest of the panel must
    // not let them through.
    const py::tuple pos = touch.attr("pos");
    return self.attr("btn_skip").attr("collide_point")(*pos).cast<bool>() ||
           self.attr("btn_next").attr("collide_point")(*pos).cast<bool>();
}

void call_if_set(const py::object& function) {
    // Both callbacks are None until a controller takes over the overlay.
    if (py::bool_(function)) function();
}

}  // namespace

py::object make_tour_overlay_class() {
    const py::object FloatLayout = from("kivy.uix.floatlayout", "FloatLayout");
    const auto property = [](const char* kind, const auto&... initial) {
        return from("kivy.properties", kind)(initial...);
    };
    return kit::KivyClass("TourOverlay", FloatLayout, "OrvikCode.tessaly")
        .property("target_rect", property("ListProperty", std::array{0, 0, 0, 0}))
        .property("text", property("StringProperty", ""))
        .property("visible", property("BooleanProperty", false))
        .property("intercept_touches", property("BooleanProperty", true))
        .property("panel_location", from("kivy.properties", "OptionProperty")(
                                        "bottom", "options"_a = std::array{"top", "bottom"}))
        .property("pad", property("NumericProperty", 12))
        .init(
            [FloatLayout](const py::object& self, const py::object& language, const py::kwargs& keywords) {
                // Kivy's own initialisation has to run before children are added or properties
                // bound.
                FloatLayout.attr("__init__")(self, **keywords);
                self.attr("language") = language;
                self.attr("table") = py::none();  // whose texts the panel leaves readable
                // Needed before fill_panel, whose buttons ask for their captions at once.
                self.attr("_strings") = captions_by_language();
                make_panel(self);
                fill_panel(self);
                self.attr("add_widget")(self.attr("panel"));
                // Creates the two attributes that the button handlers read, so that a press before
                // any tour finds None and not a missing attribute.
                self.attr("set_callbacks")(py::none(), py::none());
                const py::object bind = from("OrvikCode.tapguard", "bind_debounced_once");
                // The buttons are bound once to the overlay's own handlers, which look up the
                // callback at each press; a new controller needs no new binding.
                bind(self.attr("btn_skip"), "on_release", self.attr("_handle_skip"), 0.3);
                bind(self.attr("btn_next"), "on_release", self.attr("_handle_next"), 0.3);
                const py::object redraw = self.attr("_redraw");
                self.attr("bind")("pos"_a = redraw, "size"_a = redraw, "target_rect"_a = redraw,
                                  "text"_a = redraw, "visible"_a = redraw);
                // Its panel moves with the steps, and uncovers the table in the end.
                const py::object shows_new = from("OrvikCode.widgetry", "shows_new");
                self.attr("panel").attr("bind")("pos"_a = shows_new);
                // The partial puts the panel in front of the overlay and the value that the
                // binding passes.
                self.attr("bind")("visible"_a = from("functools", "partial")(shows_new, self.attr("panel")));
                // Last, because it needs the finished widget: a new overlay would otherwise cover
                // the table before any step is shown.
                self.attr("hide")();
            },
            "language"_a = "ENG")
        .method("_tr", caption, "key"_a)
        .method(
            "set_callbacks",
            [](const py::object& self, const py::object& on_next, const py::object& on_skip) {
                self.attr("_on_next") = on_next;
                self.attr("_on_skip") = on_skip;
            },
            "on_next"_a, "on_skip"_a)
        .method("set_language", set_overlay_language, "language"_a)
        .method("show_step", show_step, "rect"_a, "text"_a, py::kw_only(), "is_last"_a = false,
                "location"_a = "bottom")
        .method("hide", hide)
        .method("on_touch_down",
                [FloatLayout](const py::object& self, const py::object& touch) -> py::object {
                    // False lets the touch go on to the widgets beneath.
                    if (!self.attr("visible").cast<bool>() || !self.attr("intercept_touches").cast<bool>())
                        return py::bool_(false);
                    // The usual way through the children, so that the button sees the touch and
                    // can be pressed.
                    if (is_on_button(self, touch)) return FloatLayout.attr("on_touch_down")(self, touch);
                    // Elsewhere on the overlay the touch ends here, so the table cannot be played
                    // while a step is shown; outside of it the touch goes on.
                    return self.attr("collide_point")(*touch.attr("pos"));
                })
        .method("_handle_next", [](const py::object& self, const py::args&,
                                   const py::kwargs&) { call_if_set(self.attr("_on_next")); })
        .method("_handle_skip", [](const py::object& self, const py::args&,
                                   const py::kwargs&) { call_if_set(self.attr("_on_skip")); })
        .method("_on_label_texture",
                [](const py::object& self, const py::args&) {
                    self.attr("msg").attr("size") = self.attr("msg").attr("texture_size");
                })
        .method("_layout_panel", lay_out_panel)
        .method("_redraw", redraw)
        .make();
}

}  // namespace tessaly
