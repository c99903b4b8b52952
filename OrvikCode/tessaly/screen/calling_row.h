#pragma once

#include <functional>

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

struct CallingRow {
    int columns;
    double center_x;
    double suit_width, play_width;  // shares of one suit button and of Play
    std::function<void(int)> call;  // with the index of the suit: ♠ ♥ ♣ ♦, the black jokers, the red ones
};

// The buttons above the hand: six suits to call, Assign and Play. All start disabled.
py::object calling_row(const Table& table, const CallingRow& row);

}  // namespace tessaly
