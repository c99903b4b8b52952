/*
 * Checks when a computer player calls a suit and who becomes host when nobody called.
 */
#include "OrvikCode/tessaly/round/deal_rules.h"

#include <gtest/gtest.h>

namespace tessaly {
namespace {

using rulecraft::Rank;

// Each suit comes with its number of sevens and of other cards, which are twos. They go through
// `take_card`, which also keeps the seat's calling card counts.
rulecraft::Seat seat_with(std::initializer_list<std::pair<Suit, std::pair<int, int>>> sevens_and_others) {
    rulecraft::Seat seat;
    for (const auto& [suit, counts] : sevens_and_others) {
        for (int i = 0; i < counts.first; ++i) take_card(seat, {Rank::seven, suit});
        for (int i = 0; i < counts.second; ++i) take_card(seat, {Rank::two, suit});
    }
    return seat;
}

TEST(Deal, ComputerCalls) {
    struct Case {
        const char* what;
        rulecraft::Seat seat;
        int round;
        Suit call;
    };
    // A call needs round 5 or later, exactly one seven of the suit and six cards in it, the seven
    // included: {1, 5} is enough, {1, 4} is not. Hearts win over diamonds despite one card less.
    const Case cases[] = {
        {"six spades with one seven", seat_with({{Suit::spades, {1, 5}}}), 5, Suit::spades},
        {"too early", seat_with({{Suit::spades, {1, 5}}}), 4, Suit::none},
        {"five spades", seat_with({{Suit::spades, {1, 4}}}), 9, Suit::none},
        {"a pair of sevens", seat_with({{Suit::spades, {2, 9}}}), 9, Suit::none},
        {"the first suit in order", seat_with({{Suit::diamonds, {1, 6}}, {Suit::hearts, {1, 5}}}), 9,
         Suit::hearts},
    };
    for (const Case& c : cases) EXPECT_EQ(computer_call(c.seat, c.round), c.call) << c.what;
}

TEST(Deal, JokersCountButNeverCall) {
    rulecraft::Seat seat;
    for (int i = 0; i < 7; ++i) take_card(seat, Card::joker(Suit::red_joker));
    EXPECT_EQ(seat.calling_card_counts.at(Suit::red_joker), 7);
    EXPECT_EQ(computer_call(seat, 9), Suit::none);
}

TEST(Deal, HostWhenNobodyCalled) {
    const auto counts = [](std::initializer_list<std::pair<Suit, std::pair<int, int>>> held) {
        return seat_with(held).calling_card_counts;
    };
    // Seats are searched in order for a single calling card: seat 0 wins with clubs over seat 1
    // with spades. A pair does not count, so in the next case the first seat is passed over for
    // the third.
    const auto clubs =
        assign_host(std::array{counts({{Suit::clubs, {1, 0}}}), counts({{Suit::spades, {1, 0}}})});
    ASSERT_TRUE(clubs);
    EXPECT_EQ(clubs->owner, 0);
    EXPECT_EQ(clubs->suit, Suit::clubs);

    const auto later = assign_host(
        std::array{counts({{Suit::spades, {2, 0}}}), counts({}), counts({{Suit::diamonds, {1, 0}}})});
    ASSERT_TRUE(later);
    EXPECT_EQ(later->owner, 2);

    EXPECT_FALSE(assign_host(std::array{counts({{Suit::spades, {2, 0}}})}));
}

}  // namespace
}  // namespace tessaly
