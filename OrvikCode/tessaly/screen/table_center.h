#pragma once

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// Where the cards that a player has put into the trick are shown.
py::object trick_box(const Table& table, int player);

// Between two players: their tricks, and the bottom cards in the middle.
py::object middle_row(const Table& table);

}  // namespace tessaly
