/*
 * Checks the basic card rules: that cards survive the way through their texts, that cards outside
 * the deck are turned down, and that two separate ways of matching tractors agree. Small cases
 * cover discarding from a short hand and looking for partners when nobody holds the called card.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "OrvikCode/rulecraft/bottom.h"
#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/follow.h"
#include "OrvikCode/rulecraft/lists.h"

namespace rulecraft {
namespace {

TEST(Cards, AreReadBackFromTheirTexts) {
    std::set<int> codes;
    for (const Card card : create_deck(1)) {
        EXPECT_EQ(card_from(text(card.rank()), text(card.suit())), card);
        // Equal codes would collapse in the set, so 54 entries prove that no two kinds of card
        // share a code.
        codes.insert(card.code());
    }
    EXPECT_EQ(codes.size(), 54u);
    EXPECT_FALSE(card_from("BJ", "RJ"));
    EXPECT_FALSE(card_from("7", "BJ"));
    EXPECT_FALSE(card_from("7", "TRUMP"));
    EXPECT_FALSE(card_from("", ""));
}

TEST(Cards, OutsideTheDeckHaveNoOrder) {
    const Card stranger = Card::from_code(Card::kinds);
    const Trump trump(Suit::hearts);
    EXPECT_THROW(trump.value(stranger), UnknownCard);
    EXPECT_THROW(trump.suit_of(stranger), UnknownCard);
    // A single card is recognised by its count, without asking for its order, so even this card
    // does not throw.
    EXPECT_EQ(detect_pattern(Cards{stranger}, trump), Pattern::single);
}

// The quick test whether tractors can be cut to answer others must agree with the search for the cuts.
TEST(Tractors, CoverALeadExactlyWhenTheyCanBeCutToAnswerIt) {
    std::mt19937 random(1);
    const Trump trump(Suit::hearts);
    const Cards deck = create_deck();
    const auto some_pairs = [&] {
        return keep(deck, [&, last = Card{}, taken = false](Card card) mutable {
            // A new draw is made only when the card changes, so equal neighbours are kept or
            // dropped together and the result is made of pairs. This relies on the deck listing
            // both copies side by side.
            if (card != last) taken = random() % 3 != 0;
            last = card;
            return taken && card.suit() == Suit::spades;
        });
    };
    int covered = 0;
    for (int i = 0; i < 500; ++i) {
        const Cards lead = some_pairs();
        const Cards response = some_pairs();
        const auto answer = find_tractor_follow_response(get_pairs_tractors(lead, trump).tractors,
                                                         get_pairs_tractors(response, trump).tractors);
        const bool covers = Structure(response, trump).covers_tractors_of(Structure(lead, trump));
        EXPECT_EQ(covers, !answer.empty()) << text(CardSpan(lead)) << text(CardSpan(response));
        covered += covers;
    }
    // Keeps the comparison meaningful: were nearly every answer yes or no, two tests that agree by
    // chance would pass.
    EXPECT_GT(covered, 100);
    EXPECT_LT(covered, 400);
}

TEST(Bottom, OfASmallHandIsWhatItHas) {
    const Trump trump(Suit::hearts);
    // Picking up a whole single deck with an empty hand yields a hand of 54 cards to cut from.
    const Cards hand = pickup_bottom({}, create_deck(1), trump);
    const Discard few = discard_bottom(CardSpan(hand).first(12), trump);
    // Twelve cards are split into two for the bottom and ten to keep, so the bottom is not filled
    // up to its usual eight.
    EXPECT_EQ(few.bottom.size(), 2u);
    EXPECT_EQ(few.hand.size(), 10u);
}

TEST(Partners, NeedAHolderOfTheCalledCard) {
    const std::vector<Cards> hands(4, Cards{Card(Rank::two, Suit::hearts)});
    EXPECT_THROW(find_partners(hands, Card(Rank::seven, Suit::hearts)), std::invalid_argument);
}

}  // namespace
}  // namespace rulecraft
