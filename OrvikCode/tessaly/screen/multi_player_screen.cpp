// The table at which friends play over the game server.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/screen/action_buttons.h"
#include "OrvikCode/tessaly/screen/calling_row.h"
#include "OrvikCode/tessaly/screen/screens.h"
#include "OrvikCode/tessaly/screen/table_screen.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

// The seven other columns of the bar, if all were used, would follow from top_bar: it adds its six
// widgets before the two boxes on the right, and nothing stands on the left.
py::object multi_player_top_bar(const Table& table) {
    const Action start{"start_button", texts.start_button_text, "start_new_game_multiplayer", 2};
    const Action leave{"leave_button", texts.leave_button_text, "on_leave_table", 2};
    const Action notice{"chat_button", texts.chat_button_text, "open_chat_popup", 2};
    const Action mute{"mute_button", texts.mute_button_text, "open_mute_popup", 2, false};
    return top_bar(table, {
                              .columns = 9,
                              .gap = 0.1,
                              .left = {},
                              .right = {action_box(table, "start_box", 0.17, {start, leave}),
                                        action_box(table, "chat_box", 0.17, {notice, mute})},
                          });
}

}  // namespace

void furnish_multi_player_table(const Table& table) {
    // Eight columns hold six suits, Assign and Play. A grid shares out its width by weight, so the
    // hints need not add up to 1: six times 0.125, 0.15 and 0.2 make 1.1, and Play gets about 18
    // percent.
    lay_table(table, {multi_player_top_bar(table),
                      calling_row(table, {8, 0.5, 0.125, 0.2, GameScreen::calling_trump_multi}), 3.3});
    // The names are looked up on the root, so this has to follow the building of the table.
    list_translatable_widgets(
        table, {"called_label", "trump_label", "score_label", "start_button", "chat_button", "mute_button",
                "leave_button", "assign_button", "play_button"});
}

}  // namespace tessaly
