/*
 * Lays out the middle of the table: the places for the four tricks, the deck, the bottom cards and
 * the two seats at the sides. The trick boxes of players 1 and 3 go into the middle row, while
 * those of players 0 and 2 are placed on the table by the caller. All positions are shares of the
 * parent except that of the deck, which is worked out in window units.
 */
#include "OrvikCode/tessaly/screen/table_center.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/screen/seat_panel.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

struct TrickPlace {
    Hint size_hint;
    At vertical;
};

// By player number. The middle row places those of players 1 and 3 itself.
constexpr TrickPlace trick_places[] = {
    {{0.3, 0.16}, {"center_y", 0.35}},
    {{0.1, 1}, {"center_y", 0.5}},
    {{0.3, 0.16}, {"y", 0.9}},
    {{0.1, 1}, {"center_y", 0.5}},
};

py::object free_layout(Hint size_hint) {
    return from("kivy.uix.floatlayout", "FloatLayout")("size_hint"_a = size_hint);
}

// The deck lies just left of the middle until the first bottom cards take its place.
py::object deck() {
    // With a window of 1000 by 600, cards of 100 by 150 and a scale of 1, the deck is placed at
    // 400, 375. The window is read once, when the table is built.
    const auto [window_width, window_height] = from("kivy.core.window", "Window").attr("size").cast<Size>();
    const double width = GameScreen::card_width * CARD_DISPLAY_SCALE;
    const double height = GameScreen::card_height * CARD_DISPLAY_SCALE;
    const py::object image = picture(CARD_BACK);
    // Without this the layout would replace the size set next.
    image.attr("size_hint") = Hint{};
    image.attr("size") = Size{width, height};
    image.attr("pos") =
        Size{0.5 * window_width - width, 0.5 * window_height + height * CARD_DISPLAY_SCALE / 2};
    return image;
}

}  // namespace

py::object trick_box(const Table& table, int player) {
    // The number is used as an index without a check, so it must be from 0 to 3.
    const TrickPlace& place = trick_places[player];
    return table.keep_for_player("player_trick_box", player, "player" + std::to_string(player) + "_trick_box",
                                 placed(free_layout(place.size_hint), {{"center_x", 0.5}, place.vertical}));
}

// The seven children fill the columns from left to right, which puts player 3 on the left and
// player 1 on the right.
py::object middle_row(const Table& table) {
    const py::object row = from("kivy.uix.gridlayout", "GridLayout")(
        "cols"_a = 7, "size_hint"_a = Hint{1, 0.45}, "padding"_a = table_gap(), "spacing"_a = table_gap());
    return tree(placed(row, {{"x", 0}, {"y", 0.385}}),
                {
                    spacer({0.02, 1}),
                    seat_panel(table, left_seat),
                    trick_box(table, 3),
                    tree(placed(table.keep("bottom_card_box", free_layout({0.3, 1})),
                                {{"center_x", 0.5}, {"center_y", 0.5}}),
                         {table.keep("deck_img", deck())}),
                    trick_box(table, 1),
                    seat_panel(table, right_seat),
                    spacer({0.05, 1}),
                });
}

}  // namespace tessaly
