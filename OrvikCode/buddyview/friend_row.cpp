/*
 * Makes the row class that shows a friend or a request, with the same set of controls for each
 * kind. The constructor builds the controls once; bind_data() then fills in the record, shows the
 * controls that fit its kind and colours the two signs. Presses and ticks call a method of the
 * controller with values read from the row at that moment. Nothing here watches kind, online or
 * in_table, so whoever sets them directly must call _apply_visibility() and _apply_styles()
 * afterwards.
 */
#include <cmath>

#include "OrvikCode/buddyview/rows.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/log.h"

namespace buddy {
namespace {

// Which kind of row shows which control.
constexpr struct {
    // The controls are attribute names set while the row is built, and the kinds are those that
    // the friend and request lists hand to bind_data(). A control missing here would stay visible
    // in each kind of row.
    const char *control, *kind;
} shown_on[] = {
    {"btn_accept", "inbox"},    {"btn_decline", "inbox"},   {"btn_cancel", "outbox"},
    {"btn_unfriend", "friend"}, {"box_together", "friend"},
};

py::object sign(py::handle row, const char* text) {
    return from("kivy.uix.label", "Label")("text"_a = text, "size_hint"_a = Hint{0.05, 1},
                                           "font_name"_a = row.attr("font_name"));
}

// "Play ..." and its tick box.
py::object together_box(const py::object& self) {
    const py::object label =
        widget("RoundedLabel")("text"_a = Text{"一起玩", "Play ..."}.in(language_of(self)),
                               "size_hint"_a = Hint{0.7, 1}, "padding"_a = py::make_tuple(0, 0));
    // This colour is read here once and is not among style_names, so it has to be given before the
    // row is built, as a keyword of the constructor.
    label.attr("set_bg_color")(self.attr("together_bg_color"));
    const py::object tick = widget("ScalableCheckBox")("size_hint"_a = Hint{0.2, 0.8},
                                                       "pos_hint"_a = py::dict("center_y"_a = 0.5));
    // Kivy reports a change of active even when code makes it. A tick set while the row has no
    // controller therefore passes unheard.
    tick.attr("bind")("active"_a = self.attr("_tell_together"));
    self.attr("lbl_together") = label;
    self.attr("ckb_together") = tick;
    return tree(box("horizontal", {1, 1}, 0), {label, tick});
}

// Needs the finished ListRow constructor, since the parts read the row's font, language and
// colours.
void build(const py::object& self) {
    self.attr("spacing") = parts::style::dp(3);
    self.attr("padding") = parts::style::dp(2);
    self.attr("dot") = sign(self, "●");
    self.attr("table") = sign(self, "■");
    self.attr("name_label") = row_text(self, 0.3);
    // Has to be set before the actions, which take it in below as their fifth control.
    self.attr("box_together") = together_box(self);
    // The actions get 0.6 of the width, beside 0.05, 0.05 and 0.3 for the signs and the name. The
    // five controls have equal hints, so each takes about 0.12 of the row, less the spacing.
    self.attr("actions") =
        tree(box("horizontal", {0.6, 1}, 6),
             {
                 row_button(self, {"btn_accept", {"接受", "Accept"}, "accept", {"request_id"}}),
                 row_button(self, {"btn_decline", {"拒绝", "Decline"}, "decline", {"request_id"}}),
                 row_button(self, {"btn_cancel", {"取消", "Cancel"}, "cancel", {"request_id"}}),
                 row_button(self, {"btn_unfriend", {"解除", "Unfriend"}, "unfriend", {"user_id"}}),
                 self.attr("box_together"),
             });
    tree(self, {self.attr("dot"), self.attr("table"), self.attr("name_label"), self.attr("actions")});
    // Both calls look the controls up by name, so they come when all of them exist. Until
    // bind_data() is called, kind is friend by default.
    self.attr("_apply_visibility")();
    self.attr("_apply_styles")();
}

void bind_data(const py::object& self, const py::object& controller, const py::object& kind,
               const py::object& user_id, const py::object& request_id, const py::object& nickname,
               const py::object& email, const py::object& current_level, const py::object& online,
               const py::object& in_table) {
    // From here on a change of the tick reaches the controller, so a choice that is to be restored
    // silently must be ticked before.
    self.attr("controller") = controller;
    self.attr("kind") = kind;
    self.attr("user_id") = user_id;
    self.attr("request_id") = request_id;
    self.attr("email") = py::bool_(email) ? email : py::str("");
    // An empty nickname gives way to the email, and an empty email to Unknown, while the email
    // field then stays empty. With no nickname and the email ann, both fields hold ann.
    self.attr("nickname") = py::bool_(nickname) ? nickname : py::bool_(email) ? email : py::str("Unknown");
    self.attr("online") = py::bool_(online);
    self.attr("in_table") = py::bool_(in_table);
    // Someone in a table cannot be picked. This locks the tick itself, while the box around it
    // goes by the row's kind.
    self.attr("ckb_together").attr("disabled") = self.attr("in_table");
    self.attr("name_label").attr("text") =
        name_with_level(language_of(self), py::str(self.attr("nickname")), py::str(self.attr("email")),
                        py::str(current_level));
    self.attr("_apply_visibility")();
    self.attr("_apply_styles")();
}

// What is not shown keeps its place.
void apply_visibility(const py::object& self) {
    const std::string shown_kind = py::str(self.attr("kind"));
    for (const auto& [control, kind] : shown_on) {
        const bool is_shown = shown_kind == kind;
        // For outbox just btn_cancel gets opacity 1. Kivy still passes touches to a transparent
        // widget, so the others have to be disabled too.
        self.attr(control).attr("opacity") = is_shown ? 1 : 0;
        self.attr(control).attr("disabled") = !is_shown;
    }
}

void apply_styles(const py::object& self) {
    const auto font_size = self.attr("font_sp").cast<double>();
    // The instruction was given the colour's value once, so a new row_bg_color shows only after it
    // is written here.
    self.attr("_bg_color_instr").attr("rgba") = self.attr("row_bg_color");
    style_text(self, self.attr("name_label"));
    const auto light = [&](const char* name, const char* state, const char* on, const char* off) {
        // At size 14 this gives 16, cut down from the 16.8 that the buttons below get in full.
        self.attr(name).attr("font_size") = std::trunc(font_size * 1.2);
        self.attr(name).attr("color") = self.attr(py::bool_(self.attr(state)) ? on : off);
    };
    light("dot", "online", "dot_online_color", "dot_offline_color");
    light("table", "in_table", "table_online_color", "table_offline_color");
    // The four buttons need just their size here: their colours follow the row through the
    // bindings that button() makes.
    for (const char* name : {"btn_accept", "btn_decline", "btn_cancel", "btn_unfriend", "lbl_together"})
        self.attr(name).attr("font_size") = font_size * 1.2;
}

py::object make_class() {
    const py::object& base = ListRow();
    kit::KivyClass row("FriendRow", base, module_name);
    add_property(row, "StringProperty", "kind", py::str("friend"));
    for (const char* name : {"user_id", "request_id"})
        add_property(row, "NumericProperty", name, py::int_(0));
    for (const char* name : {"nickname", "email"}) add_property(row, "StringProperty", name, py::str(""));
    for (const char* name : {"online", "in_table"})
        add_property(row, "BooleanProperty", name, py::bool_(false));
    add_colours(row, {{"dot_online_color", online_colour},
                      {"dot_offline_color", offline_colour},
                      {"table_online_color", online_colour},
                      {"table_offline_color", offline_colour},
                      {"together_bg_color", {0.45, 0.35, 0.25, 1}}});
    // set_styles() accepts just the names listed in style_names, and _apply_styles() puts each of
    // the seven to use. A new style needs a place in both.
    return row
        .property("style_names",
                  py::make_tuple("font_sp", "text_color", "row_bg_color", "dot_online_color",
                                 "dot_offline_color", "table_online_color", "table_offline_color"))
        .init([base](const py::object& self, const py::args& look, const py::kwargs& keywords) {
            // The base comes first because it stores the look and the Kivy keywords, which build()
            // reads.
            base.attr("__init__")(self, *look, **keywords);
            build(self);
        })
        .method("bind_data", bind_data, py::kw_only(), "controller"_a, "kind"_a, "user_id"_a = 0,
                "request_id"_a = 0, "nickname"_a = "", "email"_a = "", "current_level"_a = 1,
                "online"_a = false, "in_table"_a = false)
        .method("_apply_visibility", apply_visibility)
        .method("_apply_styles", apply_styles)
        .method("_tell_together",
                [](const py::object& self, const py::args&) {
                    // The arguments that Kivy passes are ignored and the tick is read afresh. For
                    // a friend with id 7 who was just ticked, the controller gets True, 7 and the
                    // nickname.
                    kit::guarded("together", [&] {
                        call_controller(self, "together",
                                        py::make_tuple(self.attr("ckb_together").attr("active"),
                                                       self.attr("user_id"), self.attr("nickname")));
                    });
                })
        .make();
}

}  // namespace

const py::object& FriendRow() {
    // The class is made at the first call, which needs a running interpreter, and is shared from
    // then on. The pointer is not freed, so no Python object is released after the interpreter has
    // shut down.
    static const auto* made = new py::object(make_class());
    return *made;
}

}  // namespace buddy
