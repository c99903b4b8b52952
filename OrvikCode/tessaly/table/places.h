// Where cards lie on a table. Positions are lower left corners, in pixels from the window's lower left
// corner.
#pragma once

#include <array>
#include <cstddef>
#include <vector>

namespace tessaly {

using Point = std::array<double, 2>;

// What the places depend on: the same for every table that is laid out with these seats and boxes.
struct TableSizes {
    Point window;
    Point card;  // of the hand; cards on the table are drawn at `on_table` of it
    Point step;  // from one overlapping card to the next
    double on_table = 0.8;
    bool is_mobile = false;
};

// Overlapping cards, first to last from left to right or from top to bottom.
struct CardRow {
    Point size;  // of the whole row
    Point card;  // of each card
    std::vector<Point> places;
};

CardRow hand_fan(const TableSizes& table, std::size_t cards);

CardRow bottom_face_down_row(const TableSizes& table);
CardRow bottom_face_up_row(const TableSizes& table, std::size_t cards);

// The boxes between which the seats put their cards.
struct Boxes {
    double bottom_width;  // of the box of the bottom cards
    double top_bar_height;
    double top_trick_height;  // of the trick box opposite the local player
};
// Player 0 at the bottom, 1 on the right, 2 at the top, 3 on the left.
CardRow trick_row(const TableSizes& table, const Boxes& boxes, int player, std::size_t cards);

// Both ends of a card's flight. `avatar` is the seat's avatar; the local player's cards fly to the upper edge
// of the bottom bar instead.
Point deck_point(const TableSizes& table);
Point seat_point(const TableSizes& table, int player, Point avatar, double bottom_bar_height);

}  // namespace tessaly
