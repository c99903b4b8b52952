/*
 * Checks where cards are drawn for given window and card sizes: the hand, the bottom, the tricks
 * before the players and the flights of dealt cards. The functions work out points from sizes
 * alone, so no window is needed. Heights are measured from the lower edge.
 */
#include "OrvikCode/tessaly/table/places.h"

#include <gtest/gtest.h>

namespace tessaly {
namespace {

void expect_at(Point place, double x, double y) {
    // Scaled sizes such as 83.2 have no exact binary form, hence a tolerance instead of equality.
    EXPECT_NEAR(place[0], x, 1e-9);
    EXPECT_NEAR(place[1], y, 1e-9);
}

const TableSizes start{.window = {800, 600}, .card = {65, 75}, .step = {15, 22.5}};

TEST(HandFan, IsCentredAboveTheLowerEdge) {
    const CardRow fan = hand_fan(start, 25);
    // The width is one card and 24 steps, 65 + 24 × 15 = 425, which leaves (800 - 425) / 2 = 187.5
    // on the left.
    expect_at(fan.size, 425, 75);
    expect_at(fan.places.front(), 187.5, 24);
    expect_at(fan.places.back(), 187.5 + 24 * 15, 24);
    expect_at(hand_fan(start, 1).places.front(), 367.5, 24);

    TableSizes phone = start;
    phone.is_mobile = true;
    expect_at(hand_fan(phone, 25).places.front(), 187.5, 0);
}

TEST(Bottom, LiesAboveTheMiddle) {
    TableSizes table{.window = {1000, 600}, .card = {130, 150}, .step = {30, 45}};
    const CardRow back = bottom_face_down_row(table);
    // Cards in the bottom are drawn at 0.64 of their size: 130 and 150 become 83.2 and 96.
    expect_at(back.card, 83.2, 96);
    expect_at(back.places.at(0), 440, 366);

    const CardRow cards = bottom_face_up_row(table, 8);
    // Steps shrink to 0.8, from 30 to 24, so eight cards take 83.2 + 7 × 24 = 251.2.
    expect_at(cards.size, 251.2, 96);
    expect_at(cards.places.front(), 359.424, 366);
    expect_at(cards.places.back(), 359.424 + 168, 366);

    table.is_mobile = true;
    expect_at(bottom_face_down_row(table).places.at(0), 440, 330);
}

TEST(TrickRows, LieAtTheirSeats) {
    const TableSizes table{.window = {800, 600}, .card = {100, 140}, .step = {30, 25}};
    const Boxes boxes{.bottom_width = 200, .top_bar_height = 40, .top_trick_height = 100};
    struct Case {
        int player;
        Point size, first, step;
    };
    // Cards and steps are both scaled by 0.8 here. Players 0 and 2 have rows running right, 80 + 2
    // × 24 = 128 wide; players 1 and 3 have columns running down, 112 + 2 × 20 = 152 high.
    const Case cases[] = {
        {0, {128, 112}, {296, 210.4}, {24, 0}},
        {1, {80, 152}, {500, 376}, {0, -20}},
        {2, {128, 112}, {296, 450}, {24, 0}},
        {3, {80, 152}, {176, 376}, {0, -20}},
    };
    for (const Case& c : cases) {
        const CardRow row = trick_row(table, boxes, c.player, 3);
        expect_at(row.size, c.size[0], c.size[1]);
        for (std::size_t i = 0; i < 3; ++i) {
            const auto n = static_cast<double>(i);
            expect_at(row.places.at(i), c.first[0] + n * c.step[0], c.first[1] + n * c.step[1]);
        }
    }
}

TEST(Flights, GoFromTheDeckToTheSeats) {
    const TableSizes table{.window = {800, 600}, .card = {100, 150}, .step = {30, 25}};
    expect_at(deck_point(table), 320, 360);
    // Player 0 is reached straight from the deck, at the height given last; the empty point plays
    // no part in the result.
    expect_at(seat_point(table, 0, {}, 90), 320, 90);
    // The other seats are aimed at from the point given, shifted by 64 across and 96 up or down:
    // 700 - 64 = 636 and 300 + 96 = 396.
    expect_at(seat_point(table, 1, {700, 300}, 90), 636, 396);
    expect_at(seat_point(table, 2, {400, 500}, 90), 464, 404);
    expect_at(seat_point(table, 3, {20, 300}, 90), 84, 396);
}

}  // namespace
}  // namespace tessaly
