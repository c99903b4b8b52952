/*
 * Checks the rules of a round on small hand-made tables: who may make a counter call, who defends
 * with the host, which play reveals a partner, which voids are noted, which tricks are kept and
 * how the score adds up. Several tests run a list of cases through one function and compare its
 * whole result. The functions get their state as arguments; only the void map is changed in place,
 * so the order of calls matters there alone.
 */
#include "OrvikCode/tessaly/round/round_rules.h"

#include <gtest/gtest.h>

namespace tessaly {
namespace {

using rulecraft::Rank;

constexpr Card called{Rank::seven, Suit::spades};
constexpr Card ace{Rank::ace, Suit::hearts};

TEST(Round, CounterCalls) {
    std::array<rulecraft::Seat, 4> seats;
    for (int i = 0; i < 4; ++i) seats[static_cast<std::size_t>(i)].player_id = i;
    // A call takes two cards of a suit: player 2, with a single heart, appears in no result below.
    // The jokers are entered before the hearts, yet the calls come back with hearts first.
    seats[1].calling_card_counts[Suit::red_joker] = 2;
    seats[1].calling_card_counts[Suit::hearts] = 2;
    seats[2].calling_card_counts[Suit::hearts] = 1;
    seats[3].calling_card_counts[Suit::clubs] = 2;
    const Seats table{&seats[0], &seats[1], &seats[2], &seats[3]};

    using Calls = std::vector<std::pair<int, std::vector<Suit>>>;
    const auto calls = [&table](int host, CardSpan bottom) {
        Calls found;
        for (const AntiCaller& caller : counter_calls(table, host, bottom))
            found.emplace_back(caller.player, caller.calls);
        return found;
    };
    const std::pair hearts_or_jokers(1, std::vector{Suit::hearts, Suit::red_joker});
    const std::pair clubs(3, std::vector{Suit::clubs});
    EXPECT_EQ(calls(0, {}), (Calls{hearts_or_jokers, clubs}));
    // Callers are listed in turn from the seat after the host. With host 2 the turn goes 3, 0, 1,
    // so the clubs come before the hearts.
    EXPECT_EQ(calls(2, {}), (Calls{clubs, hearts_or_jokers}));
    // The host has laid one of its clubs; for another player's pair that seven means nothing.
    const Cards bottom{{Rank::seven, Suit::clubs}, {Rank::two, Suit::hearts}};
    // Player 3 is the host here: two clubs less the one in the bottom leave one, too few for a
    // call.
    EXPECT_EQ(calls(3, bottom), Calls{hearts_or_jokers});
    EXPECT_EQ(calls(0, bottom), (Calls{hearts_or_jokers, clubs}));
}

TEST(Round, TheHostDefends) {
    // The hand called none is not empty: it holds an ace, which is not the called card.
    const Cards one{called}, two{called, called}, none{ace};
    struct Case {
        const char* what;
        std::array<Cards, 4> hands;
        int last_counter_caller;
        std::vector<int> defense, partners_of_host;
    };
    // Player 2 is the host throughout. With holders 0 and 3 and the last counter call made by 3,
    // the partner is 0; a last caller who holds both cards is the partner itself. A lone host is
    // listed as its own partner, so that list is not empty.
    const Case cases[] = {
        {"with the other holder", {none, none, one, one}, 2, {2, 3}, {3}},
        {"its card lies in the bottom", {one, none, none, none}, 2, {0, 2}, {0}},
        {"its card was taken up", {one, none, none, one}, 3, {0, 2}, {0}},
        {"both are with one player", {none, two, none, none}, 1, {1, 2}, {1}},
        {"alone", {none, none, two, none}, 2, {2}, {2}},
        {"alone, one card in the bottom", {none, none, one, none}, 2, {2}, {2}},
    };
    for (const Case& c : cases) {
        const rulecraft::Sides sides = sides_of(c.hands, 2, called, c.last_counter_caller);
        EXPECT_EQ(sides.defense, c.defense) << c.what;
        EXPECT_EQ(sides.partners[2], c.partners_of_host) << c.what;
    }
}

TEST(Round, Reveals) {
    struct Case {
        const char* what;
        int player;
        // What stays in the hand after the play. The lone host is revealed by its second card only
        // when no called card is left here.
        Cards played, left;
        bool is_1v3;
        Reveal reveal;
    };
    const Case cases[] = {
        {"another card", 1, {ace}, {}, false, Reveal::none},
        {"the partner", 1, {called}, {}, false, Reveal::by_partner},
        {"both at once", 2, {called, called}, {}, false, Reveal::both_cards},
        {"the host, one of two", 2, {called}, {called}, true, Reveal::none},
        {"the lone host's second", 2, {called}, {ace}, true, Reveal::second_card},
        {"the host with a partner", 2, {called}, {ace}, false, Reveal::none},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(reveal_of({c.player, c.played}, c.left, {2, c.is_1v3, called}), c.reveal) << c.what;
    }
}

TEST(Round, VoidsAreNotedOnceUnderTheLedSuit) {
    const Trump trump(Suit::spades);
    rulecraft::VoidMap voids = rulecraft::empty_void_map();
    // A leader has no suit to follow, so an ace played to an empty trick notes nothing.
    note_void(voids, {}, {0, {ace}}, trump);
    const Trick trick{{0, {called, called}}};
    // With spades as trump, the two and the seven both follow the trump lead, so player 1 gets no
    // void.
    note_void(voids, trick, {1, {{Rank::two, Suit::spades}, called}}, trump);
    note_void(voids, trick, {2, {{Rank::two, Suit::spades}, ace}}, trump);
    // Player 2 fails to follow a second time; the expected set still names it once, under the
    // trump suit and not under spades.
    note_void(voids, trick, {2, {ace, ace}}, trump);
    rulecraft::VoidMap expected = rulecraft::empty_void_map();
    expected[Suit::trump] = {2};
    EXPECT_EQ(voids, expected);
}

TEST(Round, LastTricks) {
    std::vector<Trick> history;
    // Each trick holds one play by a different player, which makes the five tricks
    // distinguishable.
    for (int i = 0; i < 5; ++i) history.push_back({{i, {}}});
    EXPECT_EQ(last_tricks(history, 20), history);
    EXPECT_EQ(last_tricks(history, 2), (std::vector<Trick>{history[3], history[4]}));
    EXPECT_TRUE(last_tricks(history, 0).empty());
}

TEST(Round, FinalScore) {
    struct Case {
        RoundScore score;
        int total;
        std::array<int, 3> reported;
    };
    // The bottom score is doubled once for each card of the last trick length: 60 + 15 × 2² = 120.
    // Table and bottom may reach 200 together; 181 + 20 is over it, and both count as nothing. A
    // length of 12 still gives 5 × 4096 = 20480, but is reported as 10.
    const Case cases[] = {
        {{60, 15, 1}, 90, {60, 15, 1}},  {{60, 15, 2}, 120, {60, 15, 2}},   {{60, 0, 0}, 60, {60, 0, 0}},
        {{35, 10, 4}, 195, {35, 10, 4}}, {{180, 20, 1}, 220, {180, 20, 1}}, {{181, 20, 1}, 0, {0, 0, 1}},
        {{0, 5, 12}, 20480, {0, 5, 10}},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(c.score.total(), c.total);
        const RoundScore sent = c.score.reported();
        EXPECT_EQ((std::array{sent.table_score, sent.bottom_score, sent.last_trick_length}), c.reported);
    }
}

}  // namespace
}  // namespace tessaly
