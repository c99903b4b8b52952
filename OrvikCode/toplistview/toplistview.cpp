// The leaderboard, shown over the table: a tab for each category, and a button that takes it away.
#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <algorithm>
#include <string>

#include "OrvikCode/toplistview/standing.h"
#include "OrvikCode/widgetry/parts.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/kivy.h"
#include "kit/language.h"

namespace {

namespace py = pybind11;
using namespace pybind11::literals;
using kit::from;
using kit::tree;
using parts::widget;
namespace style = parts::style;

constexpr kit::Text heading = {"排行榜", "Leaderboard"};
constexpr kit::Text close_text = {"关闭", "Close"};

// Passes on nothing but the default value, so a property that needs options, such as allownone, is
// made directly.
py::object kivy_property(const char* kind, py::object initial) {
    return from("kivy.properties", kind)(initial);
}

// Everything that a panel draws with, read from its properties.
struct Pen {
    // Members are initialised in the order declared here, not in the order of the constructor's
    // list: font_size must stay before line, and plate before ground, because the later one is
    // worked out from the earlier.
    double font_size, line;
    py::object font, plate, text;
    parts::Colour ground;

    explicit Pen(py::handle panel)
        : font_size(panel.attr("font_sp").cast<double>()),
          line(std::max(2.1 * font_size, style::dp(30))),
          font(panel.attr("font_name")),
          plate(panel.attr("btn_bg_color")),
          text(panel.attr("btn_text_color")),
          ground(parts::mix(plate.cast<parts::Colour>(), parts::black, 0.72)) {}

    // The share is the part of the row's width that the label takes. Labels are written in white
    // whatever the panel's text colour is; that colour goes to the tabs and the close button.
    py::object label(const std::string& text_shown, double share, const char* align,
                     const parts::Colour& under) const {
        return widget("RoundedLabel")("text"_a = text_shown, "font_size"_a = font_size, "font_name"_a = font,
                                      "color"_a = parts::white, "bg_color"_a = under, "halign"_a = align,
                                      "size_hint_x"_a = share);
    }
};

// One's own row gets the full button colour, the others a shade made from the ground. The row and
// its labels are given the same colour, and the three shares, 0.16, 0.54 and 0.3, add up to the
// whole width.
py::object player_row(const Pen& pen, const toplist::Standing& player) {
    const auto plate = pen.plate.cast<parts::Colour>();
    const parts::Colour under = player.own ? plate : parts::mix(pen.ground, parts::white, 0.07);
    return tree(
        widget("ColoredBoxLayout")("size_hint_y"_a = py::none(), "height"_a = pen.line, "bg_color"_a = under),
        {pen.label(player.rank, 0.16, "center", under), pen.label(player.name, 0.54, "left", under),
         pen.label(player.value, 0.3, "right", under)});
}

py::object player_list(const Pen& pen, const toplist::Category& category) {
    const py::object rows =
        from("kivy.uix.boxlayout", "BoxLayout")("orientation"_a = "vertical", "size_hint_y"_a = py::none(),
                                                "spacing"_a = style::dp(style::gap_small));
    // A ScrollView can scroll only content that has a height of its own, so the box gives up its
    // size hint and grows with its rows.
    rows.attr("bind")("minimum_height"_a = rows.attr("setter")("height"));
    for (const toplist::Standing& player : category.players) rows.attr("add_widget")(player_row(pen, player));
    return tree(from("kivy.uix.scrollview", "ScrollView")("do_scroll_x"_a = false), {rows});
}

// Makes the whole content anew from the properties; nothing is updated in place, so an open tab or
// a scroll position does not outlast a rebuild.
void build(py::object self) {
    const Pen pen(self);
    const auto language = self.attr("language").cast<std::string>();
    const auto most = self.attr("num_to_show").cast<int>();
    // A negative number must be stopped before the cast: -1 would become the largest size and lift
    // the limit altogether, while 0 gives empty lists. The cast to int refuses a Python float, so
    // num_to_show has to hold a whole number.
    const auto categories =
        toplist::read_categories(self.attr("lst_players"), static_cast<std::size_t>(std::max(0, most)),
                                 self.attr("my_user_id"), language);
    py::list titles;
    for (const auto& category : categories) titles.append(category.title);

    const py::object tabs = widget("CustomTabbedPanel")(
        "tab_names"_a = titles, "font_size"_a = pen.font_size, "tab_height"_a = pen.line,
        "btn_bg_color"_a = pen.plate, "btn_text_color"_a = pen.text);
    for (py::handle tab : tabs.attr("tabs")) tab.attr("font_name") = pen.font;
    // Tabs are filled by position. This works because the titles were gathered from the same
    // vector in the same order, so two categories with equal titles still get their own lists.
    int index = 0;
    for (const auto& category : categories) tabs.attr("set_tab_content")(index++, player_list(pen, category));

    const py::object close =
        widget("RoundedButtonImg")("text"_a = close_text.in(language), "font_size"_a = pen.font_size,
                                   "font_name"_a = pen.font, "size_hint"_a = py::make_tuple(0.4, py::none()),
                                   "height"_a = 1.15 * pen.line, "pos_hint"_a = py::dict("center_x"_a = 0.5));
    close.attr("set_bg_color")(pen.plate);
    close.attr("set_text_color")(pen.text);
    close.attr("bind")("on_release"_a = self.attr("close"));

    const py::object title = pen.label(heading.in(language), 1, "center", pen.ground);
    title.attr("size_hint_y") = py::none();
    title.attr("height") = pen.line;
    title.attr("bold") = true;

    // The old content goes only after the new has been made. If reading the players raises an
    // error, the panel still shows what it had.
    self.attr("clear_widgets")();
    self.attr("bg_color") = pen.ground;
    tree(self, {title, tabs, close});
}

py::object make_panel() {
    // The base class is also captured by the methods below, which call its __init__ and
    // on_touch_down by hand in place of super().
    const py::object base = widget("ColoredBoxLayout");
    return kit::KivyClass("LeaderBoardPanel", base, "OrvikCode.toplistview")
        .property("lst_players", kivy_property("ObjectProperty", py::dict()))
        .property("num_to_show", kivy_property("NumericProperty", py::int_(20)))
        .property("language", kivy_property("StringProperty", py::str("ENG")))
        .property("my_user_id", from("kivy.properties", "ObjectProperty")(py::none(), "allownone"_a = true))
        .property("btn_bg_color", kivy_property("ColorProperty", py::make_tuple(0.26, 0.32, 0.61, 1)))
        .property("btn_text_color", kivy_property("ColorProperty", py::make_tuple(0.9, 0.9, 0.9, 1)))
        .property("font_name", kivy_property("StringProperty", py::str("Roboto")))
        .property("font_sp", kivy_property("NumericProperty", py::float_(style::type_normal)))
        .init([base](py::object self, py::kwargs keywords) {
            // The keywords are passed on together with the three values set here, so a caller who
            // gives orientation, padding or spacing as well gets an error for the repeated
            // argument.
            base.attr("__init__")(self, "orientation"_a = "vertical",
                                  "padding"_a = style::dp(style::gap_medium),
                                  "spacing"_a = style::dp(style::gap_medium), **keywords);
            // Several properties are set after this; the panel is built once, before it is drawn.
            self.attr("_build_soon") =
                from("kivy.clock", "Clock").attr("create_trigger")(self.attr("build"), -1);
            // These are the properties that build() and Pen read; one added there must be added
            // here too, or a change to it will not show. The trigger has to exist before it is
            // bound. Changing the players' dict in place raises no event, so new results must be
            // assigned as a new object.
            for (const char* name : {"lst_players", "num_to_show", "language", "my_user_id", "btn_bg_color",
                                     "btn_text_color", "font_name", "font_sp"})
                self.attr("fbind")(name, self.attr("_build_soon"));
            // Values given as keywords were set before the bindings existed, so the first build
            // has to be asked for. Further calls before it runs are merged into one.
            self.attr("_build_soon")();
            self.attr("bind")("parent"_a = widget("shows_new"));
        })
        .method("build", [](py::object self, py::args) { build(self); })
        // What lies below is out of reach.
        .method("on_touch_down",
                [base](py::object self, py::object touch) {
                    // The children get the touch first, so tabs, lists and the close button still
                    // work. A touch inside the panel that none of them took is then reported as
                    // handled; one outside goes on to other widgets.
                    return base.attr("on_touch_down")(self, touch).cast<bool>() ||
                           self.attr("collide_point")(*touch.attr("pos")).cast<bool>();
                })
        .method("close",
                [](py::object self, py::args) {
                    // Closing only takes the panel out of its parent, so whoever holds it can add
                    // it again. A second call finds no parent and does nothing.
                    const py::object parent = self.attr("parent");
                    if (!parent.is_none()) parent.attr("remove_widget")(self);
                })
        .make();
}

}  // namespace

// The class is made while the module is imported, so Kivy and the widgets it builds on must be
// importable by then.
PYBIND11_MODULE(toplistview, m) {
    m.doc() = "The leaderboard panel.";
    m.attr("LeaderBoardPanel") = make_panel();
}
