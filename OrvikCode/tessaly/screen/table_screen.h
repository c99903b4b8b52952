// The table as every screen shows it; a screen adds what stands at the top right and above the hand.
#pragma once

#include <initializer_list>
#include <vector>

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

struct TopBar {
    int columns;
    double gap;  // share between the score and the seat
    std::vector<py::object> left, right;
};

// Across the table: called suit, trump and score, then the seat opposite, between a screen's own buttons.
py::object top_bar(const Table& table, const TopBar& own);

struct TableParts {
    py::object top_bar, buttons_above_hand;
    double own_frame_delay;  // of the local player's avatar, as in SeatPanel
};

void lay_table(const Table& table, const TableParts& own);

// A change of language or font size reaches these.
void list_translatable_widgets(const Table& table, std::initializer_list<const char*> names);

}  // namespace tessaly
