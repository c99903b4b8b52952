/*
 * Checks which selections the table accepts as a lead or as an answer to one. The verdict holds a
 * reason for refusal and, for a lead of several parts, whether the other hands can beat it.
 * Hand-written cases fix the reasons, and further tests cover an uncertain trump and beatable
 * flushes. Finally, whole rounds of bot plays are put through the same check, so that the two sets
 * of rules cannot drift apart.
 */
#include "OrvikCode/tessaly/table/play_check.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "OrvikCode/rulecraft/bot.h"
#include "cards_of.h"

namespace tessaly {
namespace {

using rulecraft::Cards;
using rulecraft::FlushLead;
using rulecraft::Suit;
using rulecraft::Trick;
using rulecraft::Trump;

const Trump hearts(Suit::hearts);

TEST(Play, IsCheckedAgainstTheLead) {
    struct Case {
        const char *lead, *hand, *selected;
        Refusal refusal;
    };
    using enum Refusal;
    // With hearts as trump, RJ and 2♥ are one suit, so they may be led together. For an answer,
    // cards of the led suit come first: K♠ with two clubs must give K♠ and may add either club.
    // Within the suit, a held pair must answer a pair. After A♠ A♠ K♠ K♠ J♠, the tractor 6♠ 6♠ 5♠
    // 5♠ has to be played, and two loose pairs do not replace it.
    const Case cases[] = {
        {"", "A♠ K♦", "", nothing_selected},
        {"", "A♠ K♣", "A♠ K♣", mixed_suits},
        {"", "RJ 2♥ K♣", "RJ 2♥", none},
        {"", "K♣ K♣", "K♣ K♣", none},
        {"A♠", "K♠ 2♣", "", nothing_selected},
        {"A♠", "K♠ 2♣", "K♠ 2♣", wrong_count},
        {"A♠", "K♠ 2♣", "2♣", breaks_pattern},
        {"A♠", "K♠ 2♣", "K♠", none},
        {"A♠", "K♣ 2♣", "2♣", none},
        {"A♠ A♠", "K♠ K♠ Q♠ 2♣", "K♠ Q♠", breaks_pattern},
        {"A♠ A♠", "K♠ K♠ Q♠ 2♣", "K♠ K♠", none},
        {"A♠ A♠", "K♠ Q♠ J♠ 2♣", "K♠ 2♣", breaks_suit},
        {"A♠ A♠", "K♠ Q♠ J♠ 2♣", "K♠ J♠", none},
        {"A♠ A♠", "K♠ 2♣ 3♣", "2♣ 3♣", breaks_suit},
        {"A♠ A♠", "K♠ 2♣ 3♣", "K♠ 3♣", none},
        // A tractor is led: an equal one, else the pairs, else the suit.
        {"A♠ A♠ K♠ K♠", "6♠ 6♠ 5♠ 5♠ 3♠ 3♠", "6♠ 6♠ 3♠ 3♠", breaks_pattern},
        {"A♠ A♠ K♠ K♠", "6♠ 6♠ 5♠ 5♠ 3♠ 3♠", "6♠ 6♠ 5♠ 5♠", none},
        {"A♠ A♠ K♠ K♠", "9♠ 9♠ 5♠ 5♠ 3♠ 2♠", "9♠ 9♠ 3♠ 2♠", breaks_pattern},
        {"A♠ A♠ K♠ K♠", "9♠ 9♠ 5♠ 5♠ 3♠ 2♠", "9♠ 9♠ 5♠ 5♠", none},
        {"A♠ A♠ K♠ K♠", "9♠ 9♠ 5♠ 4♠ 3♠ 2♠", "5♠ 4♠ 3♠ 2♠", breaks_pattern},
        {"A♠ A♠ K♠ K♠", "9♠ 9♠ 5♠ 4♠ 3♠ 2♠", "9♠ 9♠ 3♠ 2♠", none},
        {"A♠ A♠ K♠ K♠", "9♠ 9♠ 5♠ 4♠ 3♠ 2♣", "9♠ 9♠ 3♠ 2♣", breaks_suit},
        // A flush is led.
        {"A♠ A♠ K♠", "9♠ 5♠ 4♣ 3♣", "9♠ 4♣ 3♣", breaks_suit},
        {"A♠ A♠ K♠", "9♠ 5♠ 4♣ 3♣", "9♠ 5♠ 3♣", none},
        {"A♠ A♠ K♠", "9♠ 9♠ 5♠ 4♠ 3♣", "9♠ 9♠ 3♣", breaks_suit},
        {"A♠ A♠ K♠", "9♠ 9♠ 5♠ 4♠ 3♠", "5♠ 4♠ 3♠", breaks_pattern},
        {"A♠ A♠ K♠", "9♠ 9♠ 5♠ 5♠ 3♠", "9♠ 5♠ 3♠", breaks_pattern},
        {"A♠ A♠ K♠", "9♠ 9♠ 5♠ 5♠ 3♠", "5♠ 5♠ 3♠", none},
        {"A♠ A♠ K♠ K♠ J♠", "6♠ 6♠ 5♠ 5♠ 9♠ 9♠ 2♠", "9♠ 9♠ 6♠ 6♠ 2♠", breaks_pattern},
    };
    for (const Case& c : cases) {
        // An empty lead text means that player 0 leads; otherwise player 3 has led those cards.
        const Trick trick = *c.lead ? Trick{{3, cards_of(c.lead)}} : Trick{};
        EXPECT_EQ(check_play(0, cards_of(c.hand), cards_of(c.selected), trick, {}, hearts).refusal, c.refusal)
            << c.lead << " | " << c.hand << " | " << c.selected;
    }
}

// The trump may be one of several, for want of news.
TEST(Play, IsRefusedOnlyIfNoPossibleTrumpAllowsIt) {
    const Trump possible[] = {hearts, Trump(Suit::clubs)};
    const auto refusal = [&](const char* selected) {
        // If hearts are trump, A♥ asks for a trump and 7♠ is one, so 2♦ would be refused. If clubs
        // are trump, A♥ asks for a plain heart, which the hand lacks, so 2♦ may go.
        return check_play(0, cards_of("7♠ 2♣ 2♦"), cards_of(selected), {{3, cards_of("A♥")}}, {}, possible)
            .refusal;
    };
    EXPECT_EQ(refusal("7♠"), Refusal::none) << "follows a trump";
    EXPECT_EQ(refusal("2♦"), Refusal::none) << "has no other heart if clubs are trump";
    const Trick lead{{3, cards_of("A♦")}};
    // Diamonds are a plain suit under both trumps and the hand holds 2♦, so no possibility excuses
    // 2♣.
    EXPECT_NE(check_play(0, cards_of("7♠ 2♣ 2♦"), cards_of("2♣"), lead, {}, possible).refusal, Refusal::none);
}

TEST(FlushLead, ThatCanBeBeatenIsHeldToTheWeakPart) {
    const Cards lead = cards_of("A♠ 9♠");
    const auto flush = [&](const char* other) {
        // Only the third hand varies; the clubs of the others cannot beat a spade. 10♠ beats the
        // 9♠ and forces that card alone to be led, while 8♠ beats neither part.
        const Cards hands[] = {lead, cards_of("3♣"), cards_of(other), cards_of("4♣")};
        return check_play(0, lead, lead, {}, hands, hearts).flush.value();
    };
    EXPECT_EQ(flush("10♠").status, FlushLead::fail_single);
    EXPECT_EQ(flush("10♠").cards, cards_of("9♠"));
    EXPECT_EQ(flush("8♠").status, FlushLead::success);
    // A single card is no flush, so the verdict carries no flush result.
    EXPECT_FALSE(check_play(0, lead, cards_of("9♠"), {}, {}, hearts).flush);
}

// Whatever is led, the local player can go on: what a computer player would play is accepted.
TEST(Play, OfAComputerPlayerIsAccepted) {
    std::mt19937 random(7);
    Cards deck = rulecraft::create_deck();
    for (int round = 0; round < 60; ++round) {
        std::ranges::shuffle(deck, random);
        const Trump trump(rulecraft::suits[static_cast<std::size_t>(round) % 4]);
        std::array<Cards, 4> hands;
        // Each player gets 25 of the 108 cards; the last eight are left out, as a bottom would be.
        for (std::size_t i = 0; i < 100; ++i) hands[i % 4].push_back(deck[i]);
        // Looking at one hand is enough: each player gives as many cards as the leader, so the
        // four hands run out together. The lead passes round by trick number and not to the
        // winner.
        for (int tricks = 0; !hands[0].empty(); ++tricks) {
            Trick trick;
            for (int i = 0; i < 4; ++i) {
                const int player = (tricks + i) % 4;
                Cards& hand = hands[static_cast<std::size_t>(player)];
                // A new seat for each play, so the bot chooses from its hand and the trick, with
                // nothing noted from earlier tricks.
                rulecraft::Seat seat(player, trump);
                seat.hand = hand;
                const Cards play = bot_play(seat, trick);
                const PlayVerdict verdict = check_play(player, hand, play, trick, hands, trump);
                // Stops the test at the first refusal and prints the lead, the hand and the play
                // needed to repeat it.
                ASSERT_EQ(verdict.refusal, Refusal::none)
                    << (trick.empty() ? "leads" : text(rulecraft::CardSpan(trick.front().cards))) << "\n"
                    << text(rulecraft::CardSpan(hand)) << "\n"
                    << text(rulecraft::CardSpan(play));
                trick.push_back({player, play});
            }
            // Cards leave the hands only after the fourth play, so during the trick the check is
            // given hands that still contain the cards already played.
            for (const auto& [player, cards] : trick)
                remove_once(hands[static_cast<std::size_t>(player)], cards);
        }
    }
}

}  // namespace
}  // namespace tessaly
