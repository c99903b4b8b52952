/*
 * Lights one seat by comparing each avatar's index with the player; an empty optional equals no
 * index, so all seats go dark.
 */
#include "OrvikCode/tessaly/table/turn.h"

#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"

namespace tessaly {

void light_seat(std::optional<int> player) {
    int seat = 0;
    for (const py::handle avatar : GameScreen::root().attr("player_img"))
        avatar.attr("parent").attr("is_on_turn") = seat++ == player;
}

void show_turn(std::optional<int> player) {
    post_for_round("show_turn", [player] { light_seat(player); });
}

}  // namespace tessaly
