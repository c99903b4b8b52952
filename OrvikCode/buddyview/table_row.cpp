/*
 * Defines the list row that offers one table with free seats. The constructor builds the labels
 * and buttons once; bind_data then stores a table's values on the row, words them through
 * table_texts and restyles the row. The buttons pass on what the row holds at that moment as
 * table_id, or as host_id and host_email, so those attributes must keep the names the buttons use.
 * Fonts and colours are read from the row's own properties.
 */
#include "OrvikCode/buddyview/rows.h"
#include "OrvikCode/widgetry/style.h"

namespace buddy {
namespace {

// build creates a label under each name, and apply_styles styles the same ones.
constexpr const char* texts[] = {"name_label", "title_label", "status_label"};

// The title of level 1 is at index 0.
py::list titles(const char* language) {
    py::list all;
    for (const Text& title : level_titles) all.append(title.in(language));
    return all;
}

// The width shares add up to 1: three labels of 0.2, an empty label of 0.05 as a gap, and 0.35 for
// the buttons.
void build(const py::object& self) {
    self.attr("spacing") = parts::style::dp(5);
    self.attr("padding") = py::make_tuple(parts::style::dp(5), parts::style::dp(2));
    for (const char* name : texts) {
        self.attr(name) = row_text(self, 0.2);
        self.attr("add_widget")(self.attr(name));
    }
    self.attr("actions") = tree(
        box("horizontal", {0.35, 1}, 6),
        {
            row_button(self, {"btn_join_table", {"加入牌桌", "Join Table"}, "join_table", {"table_id"}}),
            row_button(self,
                       {"btn_add_friend", {"添加好友", "Add Friend"}, "_on_send", {"host_id", "host_email"}}),
        });
    tree(self, {from("kivy.uix.label", "Label")("size_hint"_a = Hint{0.05, 1}), self.attr("actions")});
    // Comes last because it looks up the labels and both buttons.
    self.attr("_apply_styles")();
}

void bind_data(const py::object& self, const py::object& controller, const py::object& table_id,
               const py::object& table_status, const py::object& host_id, const py::object& host_nickname,
               const py::object& host_email, const py::object& host_title_level) {
    // Replaces every false value, so None, 0 and an empty text all give way to the default. A None
    // never reaches the string and number properties this way.
    const auto keep = [&](const char* name, const py::object& value, py::object otherwise) {
        self.attr(name) = py::bool_(value) ? value : std::move(otherwise);
    };
    self.attr("controller") = controller;
    keep("host_id", host_id, py::int_(1));
    keep("table_id", table_id, py::str(""));
    keep("table_status", table_status, py::str("waiting"));
    keep("host_nickname", host_nickname, py::str("Player "));
    keep("host_email", host_email, py::str(""));
    keep("host_title_level", host_title_level, py::int_(1));
    // Brings the level into 1 to 13 before table_texts uses it as an index: 20 becomes 13, and 2.7
    // becomes 2.
    const int level = title_level(self.attr("host_title_level").cast<double>());
    self.attr("host_title_level") = level;

    const TableTexts shown = table_texts(language_of(self), py::str(self.attr("host_nickname")), level,
                                         py::str(self.attr("table_status")).cast<std::string>());
    self.attr("name_label").attr("text") = shown.host;
    self.attr("title_label").attr("text") = shown.title;
    self.attr("status_label").attr("text") = shown.status;
    self.attr("_apply_styles")();
}

void apply_styles(const py::object& self) {
    self.attr("_bg_color_instr").attr("rgba") = self.attr("row_bg_color");
    for (const char* name : texts) style_text(self, self.attr(name));
    // A font_sp of 14 gives 16.8, the same proportion as the panel's own buttons.
    for (const char* name : {"btn_join_table", "btn_add_friend"})
        self.attr(name).attr("font_size") = self.attr("font_sp").cast<double>() * 1.2;
}

py::object make_class() {
    const py::object& base = ListRow();
    kit::KivyClass row("TableRow", base, module_name);
    for (const char* name : {"table_id", "table_status", "host_nickname", "host_email"})
        add_property(row, "StringProperty", name, py::str(""));
    for (const char* name : {"host_id", "host_title_level"})
        add_property(row, "NumericProperty", name, py::int_(1));
    // The panel's apply_theme walks style_names and reads each name from itself, so every entry
    // needs a property there.
    return row.property("player_level_titles_en", titles("ENG"))
        .property("player_level_titles_ch", titles("CHN"))
        .property("style_names", py::make_tuple("font_sp", "text_color", "row_bg_color"))
        .init([base](const py::object& self, const py::args& look, const py::kwargs& keywords) {
            // The base comes first, since build needs the row's language for the texts of its
            // buttons.
            base.attr("__init__")(self, *look, **keywords);
            build(self);
        })
        .method("bind_data", bind_data, py::kw_only(), "controller"_a, "table_id"_a = py::none(),
                "table_status"_a = "", "host_id"_a = 0, "host_nickname"_a = "", "host_email"_a = "",
                "host_title_level"_a = 1)
        .method("_apply_styles", apply_styles)
        .make();
}

}  // namespace

// The class is made on the first call and shared afterwards. The object is never deleted, because
// releasing it at exit could touch Python after the interpreter has shut down.
const py::object& TableRow() {
    static const auto* made = new py::object(make_class());
    return *made;
}

}  // namespace buddy
