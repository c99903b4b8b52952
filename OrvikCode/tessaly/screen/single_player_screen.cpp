// The table at which one plays against three computer players.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/screen/action_buttons.h"
#include "OrvikCode/tessaly/screen/calling_row.h"
#include "OrvikCode/tessaly/screen/screens.h"
#include "OrvikCode/tessaly/screen/table_screen.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

// The New game button stands on the table and in the menu.
py::object game_menu(const Table& table) {
    // Kept by name too, since a change of language reaches it through the list of translatable
    // widgets.
    const py::object menu = table.keep(
        "game_menu", parts::widget("KivyMenu")("text"_a = texts.game_menu_text, "size_hint"_a = Hint{1, 0.45},
                                               "font_size"_a = GameScreen::font_size));
    // The results of these three calls are not used: the buttons are found again by name in the
    // loop below. Load is tied to being logged in.
    action_button(table, {"load_button", captions.load_button_text, "load_game", 5, IS_LOGGED_IN});
    action_button(table, {"save_button", captions.save_button_text, "save_game_state_local", 2, false});
    action_button(table, {"history_button", texts.history_button_text, "show_trick_history", 3, false});
    // The new_button is not made here but with the new_box of the top bar, which therefore has to
    // be built before this menu.
    for (const char* entry : {"new_button", "history_button", "save_button", "load_button"})
        menu.attr("register")(table.root().attr(entry));
    return menu;
}

// Ten columns: one box on the left, the six widgets that top_bar adds, and three boxes on the
// right. Braced lists are evaluated in order, so new_box is finished, and its button can be found,
// by the time game_menu runs.
py::object single_player_top_bar(const Table& table) {
    const Action help{"help_button", captions.help_label_text, "open_help_popup", 2};
    const Action friends{"friend_button", captions.friend_label_text, "initialize_friend_panel", 2};
    const Action new_game{"new_button", captions.new_button_text, "start_new_game", 5};
    const Action settings{"settings_button", captions.settings_button_text, "open_settings_popup", 1};
    const Action dashboard{"dashboard_button", captions.dashboard_button_text, "initialize_dashboard", 3,
                           IS_LOGGED_IN};
    const Action other_language{"language_button", captions.language_button_text, "change_gui_language", 1};
    // Only the text depends on the login; both cases open the same popup.
    const Action login{"login_button", IS_LOGGED_IN ? texts.logout_button_text : texts.login_button_text,
                       "open_login_popup", 1};
    return top_bar(table,
                   {
                       .columns = 10,
                       .gap = 0.02,
                       .left = {action_box(table, "help_box", 0.12, {help, friends})},
                       .right = {action_box(table, "new_box", 0.14, {new_game, settings}),
                                 action_box(table, "dashboard_box", 0.16, {dashboard, other_language}),
                                 tree(action_box(table, "login_box", 0.18, {login}), {game_menu(table)})},
                   });
}

py::object buttons_above_hand(const Table& table) {
    const py::object auto_play =
        action_button(table, {"auto_play_button", texts.auto_button_text, "auto_play_toggle", 0.5, false});
    // Set afterwards because the button has to share the row with the others. The weights add up
    // to 1.13, so 0.23 comes to about a fifth of the width.
    auto_play.attr("size_hint") = Hint{0.23, 1};
    // The ninth column is for this button, after six suits, Assign and Play.
    return tree(calling_row(table, {9, 0.45, 0.1, 0.15, GameScreen::calling_trump}), {auto_play});
}

}  // namespace

// The top bar and the row of buttons are complete before lay_table puts them between the shared
// parts. Each name listed afterwards must already be on the root, since it is read from there.
void furnish_single_player_table(const Table& table) {
    lay_table(table, {single_player_top_bar(table), buttons_above_hand(table), 1.3});
    list_translatable_widgets(
        table,
        {"called_label", "trump_label", "score_label", "help_button", "friend_button", "new_button",
         "load_button", "save_button", "settings_button", "history_button", "language_button", "login_button",
         "dashboard_button", "assign_button", "play_button", "auto_play_button", "game_menu"});
}

}  // namespace tessaly
