/*
 * Works out where cards lie on the table, by arithmetic on the sizes passed in, without touching
 * widgets or keeping state. Each row function finds its length with extent, places it in the
 * window and lets row step out the corners. The y axis points up, as in Kivy. Trick cards are
 * scaled by on_table once, bottom cards twice.
 */
#include "OrvikCode/tessaly/table/places.h"

namespace tessaly {
namespace {

Point scaled(Point size, double by) { return {size[0] * by, size[1] * by}; }

CardRow row(Point card, std::size_t cards, Point first, Point step) {
    CardRow row{{}, card, {}};
    for (std::size_t i = 0; i < cards; ++i) {
        const auto n = static_cast<double>(i);
        row.places.push_back({first[0] + n * step[0], first[1] + n * step[1]});
    }
    return row;
}

// From the first card's outer edge to the last one's.
double extent(std::size_t cards, double step, double card) {
    // Five cards 100 wide at a step of 30 take 4 * 30 + 100 = 220. The count becomes a double
    // before the subtraction, so zero cards cannot wrap around.
    return (static_cast<double>(cards) - 1) * step + card;
}

// Cards of the bottom are smaller still than the others on the table.
Point bottom_card(const TableSizes& table) { return scaled(table.card, table.on_table * table.on_table); }

double bottom_height(const TableSizes& table) {
    // With a window 800 high, cards 200 high and on_table 0.75, this is 400 + 50 = 450.
    const double y = 0.5 * table.window[1] + table.card[1] * (1 - table.on_table);
    return table.is_mobile ? y : y + table.step[1] * table.on_table;
}

}  // namespace

// For zero cards places stays empty, so a caller that reads places.front() must stop before, as
// draw_hand does.
CardRow hand_fan(const TableSizes& table, std::size_t cards) {
    const double width = extent(cards, table.step[0], table.card[0]);
    const Point first{0.5 * (table.window[0] - width), table.is_mobile ? 0 : 0.04 * table.window[1]};
    CardRow fan = row(table.card, cards, first, {table.step[0], 0});
    fan.size = {width, table.card[1]};
    return fan;
}

CardRow bottom_face_down_row(const TableSizes& table) {
    const Point card = bottom_card(table);
    return {card, card, {{0.44 * table.window[0], bottom_height(table)}}};
}

CardRow bottom_face_up_row(const TableSizes& table, std::size_t cards) {
    const Point card = bottom_card(table);
    const double step = table.step[0] * table.on_table;
    const double width = extent(cards, step, card[0]);
    // The factor 0.48 puts the row a little left of centre: 384 instead of 400 for a row 200 wide
    // in a window of 1000.
    CardRow bottom = row(card, cards, {0.48 * (table.window[0] - width), bottom_height(table)}, {step, 0});
    bottom.size = {width, card[1]};
    return bottom;
}

CardRow trick_row(const TableSizes& table, const Boxes& boxes, int player, std::size_t cards) {
    const auto [width, height] = table.window;
    const Point card = scaled(table.card, table.on_table);
    const Point step = scaled(table.step, table.on_table);

    if (player == 0 || player == 2) {
        const double total = extent(cards, step[0], card[0]);
        // Centred, then moved left by half a card: a row 300 wide of cards 100 wide starts at 300
        // in a window of 1000.
        const double x = 0.5 * (width - total) - 0.5 * card[0];
        const double y = player == 0 ? 0.5 * height - card[1] * table.on_table
                                     : height - boxes.top_bar_height - boxes.top_trick_height - 0.5 * step[1];
        CardRow across = row(card, cards, {x, y}, {step[0], 0});
        across.size = {total, card[1]};
        return across;
    }
    const double total = extent(cards, step[1], card[1]);
    // Seat 1 starts at the right edge of a centred area bottom_width wide: 650 for a width of 300
    // in a window of 1000.
    const double x = player == 1 ? 0.5 * (width + boxes.bottom_width)
                                 : 0.4 * (width - boxes.bottom_width) - card[0] * table.on_table;
    // The step is negative because later cards lie lower: from 500 with a step of 40 they go to
    // 460, then 420.
    CardRow down = row(card, cards, {x, 0.5 * (height + total)}, {0, -step[1]});
    down.size = {card[0], total};
    return down;
}

Point deck_point(const TableSizes& table) {
    const Point card = scaled(table.card, table.on_table);
    return {0.5 * table.window[0] - card[0], 0.5 * table.window[1] + 0.5 * card[1]};
}

Point seat_point(const TableSizes& table, int player, Point avatar, double bottom_bar_height) {
    // The local seat ignores the avatar and takes the deck's x, so a card flies straight up or
    // down.
    if (player == 0) return {deck_point(table)[0], bottom_bar_height};
    const Point away = scaled(table.card, table.on_table * table.on_table);
    // Seat 1 is shifted left of its avatar, seats 2 and 3 right, and seat 2 also down.
    return {avatar[0] + (player == 1 ? -away[0] : away[0]), avatar[1] + (player == 2 ? -away[1] : away[1])};
}

}  // namespace tessaly
