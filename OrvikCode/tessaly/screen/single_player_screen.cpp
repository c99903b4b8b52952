// The table at which one plays against three computer players.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/screen/action_buttons.h"
#include "OrvikCode/tessaly/screen/calling_row.h"
#include "OrvikCode/tessaly/screen/message_bar.h"
#include "OrvikCode/tessaly/screen/records_widgets.h"
#include "OrvikCode/tessaly/screen/seat_panel.h"
#include "OrvikCode/tessaly/screen/status_boxes.h"
#include "OrvikCode/tessaly/screen/table_center.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

py::object game_menu() {
    return parts::widget("KivyMenu")("text"_a = texts.game_menu_text, "size_hint"_a = Hint{1, 0.45},
                                     "font_size"_a = GameScreen::font_size);
}

py::object top_bar(const Table& table) {
    const Action help{"help_button", captions.help_label_text, "open_help_popup", 2};
    const Action friends{"friend_button", captions.friend_label_text, "initialize_friend_panel", 2};
    const Action new_game{"new_button", captions.new_button_text, "start_new_game", 5};
    const Action settings{"settings_button", captions.settings_button_text, "open_settings_popup", 1};
    const Action dashboard{"dashboard_button", captions.dashboard_button_text, "initialize_dashboard", 3,
                           IS_LOGGED_IN};
    const Action other_language{"language_button", captions.language_button_text, "change_gui_language", 1};
    const Action login{"login_button", IS_LOGGED_IN ? texts.logout_button_text : texts.login_button_text,
                       "open_login_popup", 1};

    const py::object bar = placed(table.keep("top_bar", strip(10, {1, 0.15})), {{"top", 0.995}});
    return tree(bar,
                {
                    action_box(table, "help_box", 0.12, {help, friends}),
                    called_box(table),
                    trump_box(table),
                    score_box(table),
                    spacer({0.02, 1}),
                    seat_panel(table, top_seat),
                    spacer({std::nullopt, 1}),
                    action_box(table, "new_box", 0.14, {new_game, settings}),
                    action_box(table, "dashboard_box", 0.16, {dashboard, other_language}),
                    tree(action_box(table, "login_box", 0.18, {login}), {table.root().attr("game_menu")}),
                });
}

py::object buttons_above_hand(const Table& table) {
    const py::object auto_play =
        action_button(table, {"auto_play_button", texts.auto_button_text, "auto_play_toggle", 0.5, false});
    auto_play.attr("size_hint") = Hint{0.23, 1};
    return tree(calling_row(table, {9, 0.45, 0.1, GameScreen::calling_trump}), {auto_play});
}

py::object bottom_bar(const Table& table) {
    const py::object bar =
        placed(table.keep("bottom_bar", strip(4, {1, 0.2})), {{"center_x", 0.5}, {"center_y", 0.125}});
    const py::object hand = from("kivy.uix.floatlayout", "FloatLayout")("size_hint"_a = Hint{0.7, 1});
    // A hand that holds the bottom cards too reaches the seat beside it, and lies in front of it.
    bar.attr("add_widget")(table.keep("hand_layout", hand), "canvas"_a = "after");
    return tree(bar, {
                         spacer({0.35, 1}),
                         seat_panel(table, own_seat),
                     });
}

void fill_game_menu(const Table& table) {
    action_button(table, {"load_button", captions.load_button_text, "load_game", 5, IS_LOGGED_IN});
    action_button(table, {"save_button", captions.save_button_text, "save_game_state_local", 2, false});
    action_button(table, {"history_button", texts.history_button_text, "show_trick_history", 3, false});
    for (const char* entry : {"new_button", "history_button", "save_button", "load_button"}) {
        table.root().attr("game_menu").attr("register")(table.root().attr(entry));
    }
}

// A change of language or font size reaches these.
void list_translatable_widgets(const Table& table) {
    py::list widgets;
    for (const char* name : {"called_label", "trump_label", "score_label", "help_button", "friend_button",
                             "new_button", "load_button", "save_button", "settings_button", "history_button",
                             "language_button", "login_button", "dashboard_button", "assign_button",
                             "play_button", "auto_play_button", "game_menu"}) {
        widgets.append(table.root().attr(name));
    }
    table.root().attr("translatable_widgets") = widgets;
}

py::object make_table() {
    const Table table(GameScreen::python_class());
    table.keep("game_menu", game_menu());
    make_records_widgets(table);
    make_player_lists(table);
    tree(table.root(), {
                           top_bar(table),
                           trick_box(table, 2),
                           middle_row(table),
                           trick_box(table, 0),
                           message_bar(table),
                           buttons_above_hand(table),
                           bottom_bar(table),
                       });
    fill_game_menu(table);
    list_translatable_widgets(table);
    return table.root();
}

}  // namespace

void add_screen(py::module_& module) {
    const py::object base = from("kivy.uix.screenmanager", "Screen");
    module.attr("SinglePlayerScreen") = kit::KivyClass("SinglePlayerScreen", base, "OrvikCode.tessaly")
                                            .init([base](const py::object& self, const py::kwargs& keywords) {
                                                base.attr("__init__")(self, **keywords);
                                                self.attr("root") = make_table();
                                                self.attr("add_widget")(self.attr("root"));
                                            })
                                            .make();
}

}  // namespace tessaly
