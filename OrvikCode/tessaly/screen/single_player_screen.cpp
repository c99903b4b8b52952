// The table at which one plays against three computer players.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/screen/calling_row.h"
#include "OrvikCode/tessaly/screen/message_bar.h"
#include "OrvikCode/tessaly/screen/records_widgets.h"
#include "OrvikCode/tessaly/screen/seat_panel.h"
#include "OrvikCode/tessaly/screen/status_boxes.h"
#include "OrvikCode/tessaly/screen/table_center.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

constexpr Hint upper_or_lower{1, 0.45};

// A button by its name on the table, its caption, what it calls, and the seconds until it can be pressed again.
py::object action(const Table& table, const char* name, const std::string& text, const char* function, double interval) {
    return table.keep(name, on_press(text_button(text, upper_or_lower), function, interval));
}

py::object enabled(py::object button, bool yes) {
    if (!yes) button.attr("disabled") = true;
    return button;
}

py::object game_menu() {
    return parts::widget("KivyMenu")("text"_a = texts.game_menu_text, "size_hint"_a = upper_or_lower,
                                     "font_size"_a = GameScreen::font_size);
}

py::object top_bar(const Table& table) {
    const std::string& login_text = IS_LOGGED_IN ? texts.logout_button_text : texts.login_button_text;
    return tree(placed(table.keep("top_bar", strip(10, {1, 0.15})), {{"top", 0.995}}), {
        tree(table.keep("help_box", column({0.12, 1})), {
            action(table, "help_button", captions.help_label_text, "open_help_popup", 2),
            action(table, "friend_button", captions.friend_label_text, "initialize_friend_panel", 2),
        }),
        called_box(table),
        trump_box(table),
        score_box(table),
        spacer({0.02, 1}),
        seat_panel(table, top_seat),
        spacer({std::nullopt, 1}),
        tree(table.keep("new_box", column({0.14, 1})), {
            action(table, "new_button", captions.new_button_text, "start_new_game", 5),
            action(table, "settings_button", captions.settings_button_text, "open_settings_popup", 1),
        }),
        tree(table.keep("dashboard_box", column({0.16, 1})), {
            enabled(action(table, "dashboard_button", captions.dashboard_button_text, "initialize_dashboard", 3), IS_LOGGED_IN),
            action(table, "language_button", captions.language_button_text, "change_gui_language", 1),
        }),
        tree(table.keep("login_box", column({0.18, 1})), {
            action(table, "login_button", login_text, "open_login_popup", 1),
            table.root().attr("game_menu"),
        }),
    });
}

py::object buttons_above_hand(const Table& table) {
    const py::object auto_play = on_press(text_button(texts.auto_button_text, {0.23, 1}), "auto_play_toggle", 0.5);
    return tree(calling_row(table, {9, 0.45, 0.1, GameScreen::calling_trump}),
                {table.keep("auto_play_button", enabled(auto_play, false))});
}

py::object bottom_bar(const Table& table) {
    const py::object bar = placed(table.keep("bottom_bar", strip(4, {1, 0.2})), {{"center_x", 0.5}, {"center_y", 0.125}});
    const py::object hand = from("kivy.uix.floatlayout", "FloatLayout")("size_hint"_a = Hint{0.7, 1});
    // A hand that holds the bottom cards too reaches the seat beside it, and lies in front of it.
    bar.attr("add_widget")(table.keep("hand_layout", hand), "canvas"_a = "after");
    return tree(bar, {
        spacer({0.35, 1}),
        seat_panel(table, own_seat),
    });
}

void fill_game_menu(const Table& table) {
    enabled(action(table, "load_button", captions.load_button_text, "load_game", 5), IS_LOGGED_IN);
    enabled(action(table, "save_button", captions.save_button_text, "save_game_state_local", 2), false);
    enabled(action(table, "history_button", texts.history_button_text, "show_trick_history", 3), false);
    for (const char* entry : {"new_button", "history_button", "save_button", "load_button"}) {
        table.root().attr("game_menu").attr("register")(table.root().attr(entry));
    }
}

// A change of language or font size reaches these.
void list_translatable_widgets(const Table& table) {
    py::list widgets;
    for (const char* name :
         {"called_label", "trump_label", "score_label", "help_button", "friend_button", "new_button", "load_button",
          "save_button", "settings_button", "history_button", "language_button", "login_button", "dashboard_button",
          "assign_button", "play_button", "auto_play_button", "game_menu"}) {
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
