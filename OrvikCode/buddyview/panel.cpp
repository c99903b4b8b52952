// The friends panel: what it is made of, and how it looks.
#include "OrvikCode/buddyview/panel.h"

#include "OrvikCode/buddyview/mail.h"
#include "OrvikCode/buddyview/rows.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/log.h"
#include "kit/module_names.h"
#include "kit/ui_thread.h"

namespace buddy {

// Goes through the Python method, not straight to the label, so a false value becomes an empty
// text in one place.
void say(const py::object& self, const std::string& text) { self.attr("_set_info")(text); }

// The text is shown at once for the time the lists take to load. It is put into _said before
// refresh_all is called, or the load would start without the words that are to stand beside the
// count.
void say_and_refresh(const py::object& self, const std::string& text) {
    say(self, text);
    self.attr("_said") = text;
    self.attr("refresh_all")();
}

// fields is called inside the try block, so a record that can't be read and a row that refuses its
// values end the same way: a warning in the log, false as the answer, and the remaining records
// still get their rows.
bool add_row(const py::object& self, const py::object& row, const std::function<py::dict()>& fields) {
    try {
        row.attr("bind_data")("controller"_a = self, **fields());
    } catch (const py::error_already_set& error) {
        kit::log_warning("Friends panel: a record is passed over: " +
                         py::str(error.value()).cast<std::string>());
        return false;
    }
    // The row joins the grid only after bind_data has succeeded, so a half-filled row never shows.
    self.attr("grid").attr("add_widget")(row);
    return true;
}

std::string typed_email(const py::object& self) {
    return py::str(self.attr("email_input").attr("text").attr("strip")());
}

// The default stands in for a missing key only; a None stored in the record comes back as None. A
// record without a get method raises a Python error, which add_row catches when the call is made
// from its fields.
py::object entry(py::handle record, const char* name, py::object otherwise) {
    return record.attr("get")(name, std::move(otherwise));
}

namespace {

// Used for the buttons made by panel_button; the close button is bound directly and goes without
// it.
constexpr double press_interval = 0.5;

// Attribute names, which apply_theme looks up to set the font size. Each must have been set by
// top_bar or bottom_bar by then, or the lookup raises.
constexpr const char* buttons[] = {"btn_send",         "btn_refer",        "btn_refresh",
                                   "btn_create_table", "btn_select_table", "btn_close"};

// A button that calls one of the panel's methods, once for a double tap.
py::object panel_button(const py::object& self, const char* name, const Text& text, double width,
                        const char* method) {
    const py::object made = button(self, text, {width, 1});
    from("OrvikCode.tapguard", "bind_debounced_once")(made, "on_release", calling(self, method),
                                                      press_interval);
    // Kept under its name because apply_theme finds the buttons by the names in the list above.
    self.attr(name) = made;
    return made;
}

// The width shares add up to 1: 0.4 for the field and 0.2 for each of the three buttons. A wider
// button has to take its share from another one.
py::object top_bar(const py::object& self) {
    // Stored on the panel because typed_email reads the field there and apply_theme sets its font
    // size.
    self.attr("email_input") =
        widget("RoundedInput")("hint_text"_a = Text{"电子邮件", "Email"}.in(language_of(self)),
                               "size_hint"_a = Hint{0.4, 1}, "font_name"_a = self.attr("font_name"));
    return tree(box("horizontal", {1, self.attr("top_bar_ratio").cast<double>()}, 5),
                {
                    self.attr("email_input"),
                    panel_button(self, "btn_send", {"添加好友", "Add Friend"}, 0.2, "_on_send"),
                    panel_button(self, "btn_refer", {"介绍游戏", "Refer Game"}, 0.2, "_refer"),
                    panel_button(self, "btn_refresh", {"刷新列表", "Refresh List"}, 0.2, "refresh_all"),
                });
}

py::object list_container(const py::object& self) {
    // With size_hint_y None the scroll view doesn't dictate the grid's height, which can then
    // exceed the visible part.
    const py::object grid = from("kivy.uix.gridlayout", "GridLayout")(
        "cols"_a = 1, "size_hint_y"_a = py::none(), "spacing"_a = parts::style::dp(2));
    // The grid grows and shrinks with its rows. Without this binding its height would stay fixed
    // and the list could not scroll to its end.
    grid.attr("bind")("minimum_height"_a = grid.attr("setter")("height"));
    const py::object scroll =
        from("kivy.uix.scrollview", "ScrollView")("size_hint"_a = Hint{1, 1}, "do_scroll_x"_a = false,
                                                  // In the margin beside the list, not over the tick boxes.
                                                  "bar_margin"_a = -parts::style::dp(5));
    widget("watch_rows")(grid, scroll);
    self.attr("grid") = grid;
    self.attr("scroll") = scroll;
    // The scroll view sits in a box of its own, which build uses as the place for the list's
    // background.
    const py::object container = box("vertical", {1, self.attr("list_ratio").cast<double>()}, 0);
    return tree(container, {tree(scroll, {grid})});
}

// The buttons share the bar as 0.35 + 0.35 + 0.3 = 1, and the bar itself takes half of the panel's
// width.
py::object bottom_bar(const py::object& self) {
    const py::object close = button(self, {"关闭", "Close"}, {0.3, 1});
    close.attr("bind")("on_release"_a = calling(self, "close_panel"));
    self.attr("btn_close") = close;
    const py::object bar = box("horizontal", {0.5, self.attr("bottom_bar_ratio").cast<double>()}, 5);
    // A vertical BoxLayout honours the horizontal part of pos_hint, so center_x puts the half-wide
    // bar in the middle.
    bar.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5);
    return tree(
        bar, {
                 panel_button(self, "btn_create_table", {"创建牌桌", "Create Table"}, 0.35, "create_table"),
                 panel_button(self, "btn_select_table", {"选择牌桌", "Select Table"}, 0.35, "select_table"),
                 close,
             });
}

// Runs once, from the constructor, after the language and the button colours have been remembered.
// The order matters: handlers look up their widgets and drawing instructions as attributes of the
// panel, so these must be set before a handler runs.
void build(const py::object& self) {
    self.attr("orientation") = "vertical";
    self.attr("spacing") = parts::style::dp(5);
    self.attr("padding") = parts::style::dp(5);
    self.attr("size_hint") = Hint{1, 1};
    self.attr("_said") = "";

    // Gives a widget a coloured background and keeps both the colour and the rectangle on the
    // panel, where the update handlers later recolour and move them.
    const auto ground = [&](const char* colour, const char* rectangle, const py::object& under,
                            const char* property) {
        const auto [paint, shape] = give_ground(under, self.attr(property));
        self.attr(colour) = paint;
        self.attr(rectangle) = shape;
    };
    ground("_bg_color_instr", "_bg_rect", self, "bg_color");
    // Called by hand once, since the bindings below react only to later changes of position and
    // size.
    self.attr("_update_bg_rect")();
    self.attr("bind")("pos"_a = self.attr("_update_bg_rect"), "size"_a = self.attr("_update_bg_rect"),
                      "bg_color"_a = self.attr("_update_bg_color"));

    self.attr("top_bar") = top_bar(self);
    self.attr("info_label") =
        widget("RoundedLabel")("size_hint"_a = Hint{1, self.attr("info_bar_ratio").cast<double>()},
                               "font_name"_a = self.attr("font_name"));
    self.attr("list_container") = list_container(self);
    self.attr("bottom_bar") = bottom_bar(self);
    // Has to follow the creation of the container, which the background belongs to.
    ground("_list_bg_color_instr", "_list_bg_rect", self.attr("list_container"), "list_bg_color");
    self.attr("list_container")
        .attr("bind")("pos"_a = self.attr("_update_list_bg"), "size"_a = self.attr("_update_list_bg"));
    // Rows take their height from the top bar, so they follow when the window is resized.
    self.attr("top_bar").attr("bind")("height"_a = self.attr("_follow_top_bar"));
    tree(self, {self.attr("top_bar"), self.attr("info_label"), self.attr("list_container"),
                self.attr("bottom_bar")});

    // The first load comes from Kivy's clock 0.1 seconds later, so the constructor returns without
    // waiting for it.
    from("kivy.clock", "Clock").attr("schedule_once")(calling(self, "refresh_all"), 0.1);
    // Comes last because it reads the labels, the buttons, the list container and its background,
    // all made above.
    self.attr("apply_theme")();
}

// The share is relative to the top bar: with a bar 50 high, a share of 1.2 makes each row 60 high.
// Only rows already in the grid are reached, so it has to run again after rows are added.
void set_row_heights(const py::object& self, double share) {
    const double height = share * self.attr("top_bar").attr("height").cast<double>();
    for (const py::handle row : self.attr("grid").attr("children")) row.attr("height") = height;
}

// Copies the panel's properties into its widgets. A new bg_color is followed through a binding,
// but new fonts, text colours or ratios are carried over here, so call it after changing them and
// after adding rows. With font_sp 14 the field gets 12.6 and the buttons 16.8.
void apply_theme(const py::object& self) {
    const auto font_size = self.attr("font_sp").cast<double>();
    self.attr("_update_bg_color")();
    self.attr("info_label").attr("color") = self.attr("text_color");
    self.attr("info_label").attr("font_size") = font_size;
    self.attr("email_input").attr("font_size") = font_size * 0.9;
    for (const char* name : buttons) self.attr(name).attr("font_size") = font_size * 1.2;
    self.attr("top_bar").attr("size_hint_y") = self.attr("top_bar_ratio");
    self.attr("info_label").attr("size_hint_y") = self.attr("info_bar_ratio");
    self.attr("list_container").attr("size_hint_y") = self.attr("list_ratio");
    self.attr("_list_bg_color_instr").attr("rgba") = self.attr("list_bg_color");
    self.attr("_update_list_bg")();
    for (const py::handle row : self.attr("grid").attr("children")) {
        // Other widgets in the grid have no style_names and would raise on the next lines.
        if (!py::isinstance(row, ListRow())) continue;
        py::dict styles;
        // Each row class names the properties it wants, and the panel must have one of the same
        // name. A new style therefore needs both an entry in style_names and a property here.
        for (const py::handle name : row.attr("style_names")) styles[name] = self.attr(name);
        row.attr("set_styles")(**styles);
    }
    set_row_heights(self, 1.2);
}

void add_properties(kit::KivyClass& panel) {
    // allownone lets the panel exist without a service; Kivy would otherwise refuse None.
    panel.property("service", from("kivy.properties", "ObjectProperty")(py::none(), "allownone"_a = true));
    // Both are dicts in spite of their names: user id to nickname, and table id to the table's
    // record.
    for (const char* name : {"together_list", "table_available_list"})
        add_property(panel, "DictProperty", name, py::dict());
    add_property(panel, "ListProperty", "friend_list", py::list());
    add_colours(panel, {{"bg_color", {0.1, 0.1, 0.12, 1}},
                        {"list_bg_color", {0.1, 0.11, 0.13, 1}},
                        {"row_bg_color", {0.18, 0.2, 0.24, 1}},
                        {"text_color", parts::white},
                        {"dot_online_color", online_colour},
                        {"dot_offline_color", offline_colour},
                        {"table_online_color", online_colour},
                        {"table_offline_color", offline_colour}});
    add_property(panel, "StringProperty", "font_name", py::str(default_font));
    // The four ratios add up to 0.98. A BoxLayout shares its height in proportion, so the list
    // gets 0.7 / 0.98, about 71 percent, of what padding and spacing leave.
    const std::pair<const char*, double> numbers[] = {{"font_sp", 14},
                                                      {"top_bar_ratio", 0.1},
                                                      {"info_bar_ratio", 0.08},
                                                      {"list_ratio", 0.7},
                                                      {"bottom_bar_ratio", 0.1}};
    for (const auto& [name, value] : numbers) add_property(panel, "NumericProperty", name, py::float_(value));
}

// The handlers accept any positional arguments because Kivy passes the widget and the new value,
// while build and apply_theme call them with none.
void add_look(kit::KivyClass& panel) {
    panel
        .method("_update_bg_rect",
                [](const py::object& self, const py::args&) { lay_ground(self.attr("_bg_rect"), self); })
        .method("_update_bg_color",
                [](const py::object& self, const py::args&) {
                    self.attr("_bg_color_instr").attr("rgba") = self.attr("bg_color");
                    self.attr("info_label")
                        .attr("set_bg_color")(parts::faded(self.attr("bg_color").cast<Colour>(), 0));
                })
        .method("_update_list_bg",
                [](const py::object& self, const py::args&) {
                    lay_ground(self.attr("_list_bg_rect"), self.attr("list_container"));
                })
        .method("_follow_top_bar", [](const py::object& self, const py::args&) { set_row_heights(self, 1); })
        .method("apply_theme", apply_theme);
}

// Buttons and rows reach these methods by name, so renaming one means changing the strings in the
// bars and in the row classes too. _on_send needs its None defaults: the top bar's button passes
// nothing, a table's row passes the host's id and address.
void add_operations(kit::KivyClass& panel) {
    panel.method("refresh_all", refresh_all)
        .method("accept", accept, "request_id"_a)
        .method("decline", decline, "request_id"_a)
        .method("cancel", cancel, "request_id"_a)
        .method("unfriend", unfriend, "user_id"_a)
        .method("together", together, "value"_a, "user_id"_a, "nickname"_a)
        .method("_on_send", on_send, "user_id"_a = py::none(), "email"_a = py::none())
        .method(
            "_set_info",
            [](const py::object& self, const py::object& text) {
                // None and other false values clear the line.
                self.attr("info_label").attr("text") = py::bool_(text) ? text : py::str("");
            },
            "text"_a)
        .method("open_invite_popup", open_invite_popup, "email"_a, "language"_a = "ENG")
        .method("refer_friends", refer_friends, "language"_a = "ENG", "my_nickname"_a = "")
        .method("_refer",
                [](const py::object& self) {
                    // The button hands over the panel's own language and nickname; a direct call
                    // without arguments falls back on ENG and an empty nickname.
                    self.attr("refer_friends")(self.attr("language"), self.attr("my_nickname"));
                })
        .method("close_panel", close_panel)
        .method("create_table", create_table)
        .method("join_table", join_table, "table_id"_a = py::none())
        .method("select_table", select_table);
}

// The lambdas hold base by value because they outlive this function, and they call its methods
// explicitly with self, as super() would.
py::object make_panel() {
    const py::object base = from("kivy.uix.boxlayout", "BoxLayout");
    kit::KivyClass panel("FriendsPanel", base, module_name);
    add_properties(panel);
    add_look(panel);
    add_operations(panel);
    return panel
        .init(
            [base](const py::object& self, const py::object& service, const py::object& language,
                   const py::object& my_nickname, const py::object& btn_bg_color,
                   const py::object& btn_text_color, const py::kwargs& keywords) {
                // Runs first, so that properties given as keywords, such as list_ratio, already
                // hold when build reads them.
                base.attr("__init__")(self, **keywords);
                self.attr("service") = service;
                self.attr("my_nickname") = my_nickname;
                // Must precede build, which needs the language for the texts of its buttons.
                remember_look(self, language, btn_bg_color, btn_text_color);
                build(self);
                self.attr("bind")("parent"_a = widget("shows_new"));
            },
            "service"_a, "language"_a = "ENG", "my_nickname"_a = "", "btn_bg_color"_a = py::none(),
            "btn_text_color"_a = py::none())
        // What lies below is out of reach.
        .method("on_touch_down",
                [base](const py::object& self, const py::object& touch) {
                    // Children are asked first. A touch that none of them takes still counts as
                    // taken inside the panel, so Kivy stops passing it on; outside the panel the
                    // answer is false and it travels further.
                    return base.attr("on_touch_down")(self, touch).cast<bool>() ||
                           self.attr("collide_point")(*touch.attr("pos")).cast<bool>();
                })
        .make();
}

}  // namespace
}  // namespace buddy

PYBIND11_MODULE(buddyview, m) {
    using namespace buddy;
    kit::remember_module(m);
    m.doc() = "The friends and tables panel.";
    m.attr("PLAT_FORM") = from("kivy.utils", "platform");
    m.attr("web_address") = "";  // of the game, for invitations; the application sets it
    m.attr("FriendRow") = FriendRow();
    m.attr("TableRow") = TableRow();
    m.attr("FriendsPanel") = make_panel();
    // urlencode passes its arguments by position, two for bytes and four for other values, so the
    // order and the defaults of the last two must stay.
    m.def("quote_relaxed", &quote_relaxed, "string"_a, "safe"_a = "/", "encoding"_a = py::none(),
          "errors"_a = py::none());
    m.def("open_mail_client", &open_mail_client, "to_email"_a, "subject"_a, "body"_a);
    m.def("send_email", &send_email, "to_email"_a, "subject"_a, "body"_a);
}
