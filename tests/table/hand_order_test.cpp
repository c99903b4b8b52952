/*
 * Checks the order of the sevens in a hand and the file names of the card pictures, with hands
 * written as text.
 */
#include "OrvikCode/tessaly/table/hand_order.h"

#include <gtest/gtest.h>

#include "cards_of.h"

namespace tessaly {
namespace {

using rulecraft::Rank;
using rulecraft::Suit;

TEST(HandOrder, PutsTheTrumpSuitsSevensFirst) {
    struct Case {
        Suit trump;
        const char *hand, *ordered;
    };
    // The sevens trade places among themselves, the trump suit's first, and the other cards stay
    // put; a lone seven between K♠ and 3♣ does not move.
    const Case cases[] = {
        {Suit::hearts, "RJ 7♣ 7♥ 7♠ 7♥ A♥", "RJ 7♥ 7♥ 7♠ 7♣ A♥"},
        {Suit::red_joker, "7♦ 7♠ 7♥ 2♣", "7♠ 7♥ 7♦ 2♣"},
        {Suit::none, "7♦ 7♣", "7♣ 7♦"},
        {Suit::diamonds, "K♠ 7♦ 3♣", "K♠ 7♦ 3♣"},
        {Suit::diamonds, "K♠ 3♣", "K♠ 3♣"},
        {Suit::diamonds, "", ""},
    };
    for (const Case& c : cases) {
        rulecraft::Cards hand = cards_of(c.hand);
        sort_trump_rank_in_hand(hand, Rank::seven, c.trump);
        EXPECT_EQ(hand, cards_of(c.ordered)) << c.hand;
    }
}

TEST(CardPictures, AreNamedByRankAndSuitDigit) {
    const rulecraft::Cards cards = cards_of("10♥ A♠ 7♦ Q♣ BJ RJ");
    // The digit after the rank is 1 for spades, 2 for hearts, 3 for clubs and 4 for diamonds;
    // jokers have none.
    const char* names[] = {"102.png", "A1.png", "74.png", "Q3.png", "BJ.png", "RJ.png"};
    for (std::size_t i = 0; i < cards.size(); ++i) EXPECT_EQ(picture_name(cards[i]), names[i]);
}

}  // namespace
}  // namespace tessaly
