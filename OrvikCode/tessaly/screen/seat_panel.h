#pragma once

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// How a player sits at the table.
struct SeatPanel {
    int player;
    Hint size_hint;
    double info_height;  // share of the panel that the texts take
    const char* halign;
    double text_center_x;
    double frame_delay;       // seconds a picture of an animated avatar stays
    bool text_first = false;  // the avatar stands towards the middle of the table
};

constexpr SeatPanel own_seat{0, {0.3, 1}, 0.8, "left", 0.5, 1.3};
constexpr SeatPanel right_seat{1, {0.22, 0.8}, 0.3, "left", 0.6, 3.9};
constexpr SeatPanel top_seat{2, {0.25, 1}, 0.8, "left", 0.5, 3.7};
constexpr SeatPanel left_seat{3, {0.2, 0.8}, 0.3, "right", 0.4, 4.1, true};

// The lists of seat widgets that go by player number, four empty places each.
void make_player_lists(const Table& table);

// The avatar beside the player's name, title, and host mark or points.
py::object seat_panel(const Table& table, const SeatPanel& seat);

}  // namespace tessaly
