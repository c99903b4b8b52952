/*
 * Checks what a `RoundSheet` concludes from hands and plays: the possible trump, plays not yet
 * told, the final score and the host's partner. Hands are noted as four lists by player, and a
 * later, smaller set tells which cards have gone. An outage is tried on a copy of the sheet, so
 * that both share the same past and differ only in what may have been missed.
 */
#include "OrvikCode/tessaly/online/round_sheet.h"

#include <gtest/gtest.h>

#include "tests/table/cards_of.h"

namespace tessaly {
namespace {

const Trump clubs(Suit::clubs), hearts(Suit::hearts);

// `cards` is in order of play, not by player: with leader 3 they belong to players 3, 0, 1 and 2.
Trick trick_of(int leader, std::array<const char*, 4> cards) {
    Trick trick;
    for (int i = 0; i < 4; ++i)
        trick.push_back({(leader + i) % 4, cards_of(cards[static_cast<std::size_t>(i)])});
    return trick;
}

void play(RoundSheet& sheet, const Trick& trick) {
    for (const auto& one : trick) sheet.note_play(one, trick.front().player);
}

TEST(RoundSheet, TricksTellWhichMissedCallMadeTrump) {
    RoundSheet sheet;
    sheet.note_hands({cards_of("7♠ 7♠ 2♣"), cards_of("7♣ 7♣ 3♦"), cards_of("7♥ 7♥ 4♦"), cards_of("A♦ K♦ Q♦")},
                     {});
    const Trick trick = trick_of(3, {"A♦", "2♣", "7♣", "7♥"});
    play(sheet, trick);
    // Players 1 and 2 were dealt pairs of sevens in clubs and hearts. The pair of spades is player
    // 0's own and is not listed.
    const std::vector<Suit> others_calls{Suit::clubs, Suit::hearts};
    EXPECT_EQ(sheet.trump_clues.better_calls(Suit::diamonds), others_calls)
        << "also after the cards were played";
    EXPECT_EQ(sheet.trump_clues.better_calls(Suit::clubs), std::vector{Suit::hearts});

    RoundSheet with_jokers;
    with_jokers.note_hands({cards_of("2♣"), cards_of("BJ BJ"), cards_of("RJ RJ"), cards_of("A♦")}, {});
    EXPECT_EQ(with_jokers.trump_clues.better_calls(Suit::spades).size(), 1u) << "either makes the same trump";
    EXPECT_TRUE(with_jokers.trump_clues.better_calls(Suit::black_joker).empty());

    EXPECT_TRUE(sheet.trump_clues.could_be(clubs) && sheet.trump_clues.could_be(hearts));

    RoundSheet with_outage = sheet;
    with_outage.trump_clues.note_outage();
    for (RoundSheet* one : {&sheet, &with_outage}) {
        one->note_new_trick(hearts);
        // Player 1 leads this trick. With clubs as trump, player 1 won the last one with 7♣; with
        // hearts it would have been player 2 with 7♥. So hearts are ruled out unless a trick was
        // missed.
        one->note_play({1, cards_of("3♦")}, 1);
    }
    EXPECT_TRUE(sheet.trump_clues.could_be(clubs));
    EXPECT_FALSE(sheet.trump_clues.could_be(hearts));
    EXPECT_TRUE(with_outage.trump_clues.could_be(hearts)) << "another trick may have come between";
}

TEST(RoundSheet, WhoeverDoesNotFollowSuitTellsTheTrump) {
    RoundSheet sheet;
    // The sevens led ask for trump. Player 3 answers with hearts but still holds A♠ and K♦, and
    // player 1 adds 8♥ while holding 2♣; with spades, diamonds or clubs as trump, those had to be
    // played.
    const Trick trick{{2, cards_of("7♥ 7♥")}, {3, cards_of("K♥ 5♥")}, {1, cards_of("7♦ 8♥")}};
    sheet.note_hands({cards_of("2♣"), cards_of("2♣"), cards_of("A♣"), cards_of("A♠ K♦")}, trick);
    EXPECT_TRUE(sheet.trump_clues.could_be(hearts));
    for (const Suit other : {Suit::spades, Suit::clubs, Suit::diamonds})
        EXPECT_FALSE(sheet.trump_clues.could_be(Trump(other)));
}

TEST(RoundSheet, KnowsWhetherTheLastTrickHasYetToBeTold) {
    RoundSheet sheet;
    EXPECT_TRUE(sheet.holds_all_before({}, {})) << "nobody has played";
    sheet.note_hands({cards_of("A♦ K♦"), cards_of("2♦ 3♦"), cards_of("4♦ 5♦"), cards_of("6♦ 8♦")}, {});
    const std::array next{cards_of("K♦"), cards_of("3♦"), cards_of("5♦"), cards_of("8♦")};
    // Each hand went from two cards to one and no play explains it; the trick noted next does.
    EXPECT_FALSE(sheet.holds_all_before(next, {}));
    play(sheet, trick_of(0, {"A♦", "2♦", "4♦", "6♦"}));
    EXPECT_TRUE(sheet.holds_all_before(next, {}));
}

TEST(RoundSheet, KnowsThePlaysThatTheTableTellsLate) {
    RoundSheet sheet;
    sheet.note_hands({cards_of("A♦ K♦"), cards_of("2♦ 3♦"), cards_of("4♦ 5♦"), cards_of("6♦ 8♦")}, {});
    EXPECT_FALSE(sheet.is_known_play(cards_of("A♦")));
    sheet.note_play({0, cards_of("A♦")}, 0);
    RoundSheet with_outage = sheet;
    with_outage.note_outage();
    // Only player 0's play was told, yet each hand lost a card, so 2♦, 4♦ and 6♦ must have been
    // played as well.
    for (RoundSheet* one : {&sheet, &with_outage})
        one->note_hands({cards_of("K♦"), cards_of("3♦"), cards_of("5♦"), cards_of("8♦")}, {});
    EXPECT_FALSE(with_outage.lacks_known_plays()) << "they are lost";
    for (const char* late : {"2♦", "4♦", "6♦"}) EXPECT_TRUE(sheet.is_known_play(cards_of(late)));
    EXPECT_FALSE(sheet.is_known_play(cards_of("K♦")));
}

TEST(RoundSheet, TellsTheOutcomeOnceTheLastTrickCanBeOver) {
    struct Case {
        const char *what, *own, *next;
        int leader;
        std::optional<int> total;
    };
    // Players 1 and 3 defend, so the attackers have 70. In the first case A♥ wins 15 points with
    // 10♥ and 5♥. Of the 200 points in the cards, 70, 80 and 15 are placed, which leaves 35 for
    // the bottom: 70 + 15 + 2 * 35 = 155.
    const Case cases[] = {
        {"the attackers take the last trick and twice the bottom", "A♥", "10♥", 0, 155},
        {"the host takes it", "3♥", "A♥", 0, 70},
        {"two tricks are left", "3♥ 4♥", "A♥ 2♥", 0, {}},
    };
    for (const Case& c : cases) {
        RoundSheet sheet;
        sheet.note_defense({1, 3});
        sheet.note_scores({70, 80, 0, 0});
        const bool is_last = cards_of(c.own).size() == 1;
        sheet.note_hands({cards_of(c.own), cards_of(c.next), cards_of(is_last ? "5♥" : "5♥ 6♥"),
                          cards_of(is_last ? "8♥" : "8♥ 9♥")},
                         {});
        const auto outcome = sheet.outcome(hearts);
        EXPECT_EQ(outcome ? std::optional(outcome->total) : std::nullopt, c.total) << c.what;
    }
}

TEST(RoundSheet, KnowsThePartnerButNamesNobodyBeforeTheCardIsPlayed) {
    const Card called = cards_of("7♠").front();
    RoundSheet sheet;
    sheet.note_hands({cards_of("2♣ 3♣"), cards_of("7♠ 4♣"), cards_of("7♠ 5♣"), cards_of("6♣ 8♣")}, {});
    sheet.find_defense(1, called, 1);
    // Player 1 holds one 7♠, so the partner is the other holder, player 2, known from the hands
    // before the card is played.
    EXPECT_EQ(sheet.defense(), (std::vector{1, 2}));
    EXPECT_FALSE(sheet.is_defense_out(called));
    sheet.note_play({2, cards_of("7♠")}, 2);
    EXPECT_TRUE(sheet.is_defense_out(called));
}

}  // namespace
}  // namespace tessaly
