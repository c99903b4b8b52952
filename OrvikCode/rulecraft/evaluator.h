// Ranks the complete legal follows of a computer player.
#pragma once

#include <array>

#include "OrvikCode/rulecraft/context.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {

// A play as two sets of cards: those it holds, and those it holds twice.
struct CardSets {
    std::uint64_t held = 0;
    std::uint64_t twice = 0;

    CardSets() = default;
    explicit CardSets(CardSpan cards) {
        for (const Card card : cards) add(card);
    }
    void add(Card card) {
        twice |= held & card.bit();
        held |= card.bit();
    }
    int count(Card card) const { return ((held & card.bit()) != 0) + ((twice & card.bit()) != 0); }
    bool holds(const CardSets& part) const { return !(part.held & ~held) && !(part.twice & ~twice); }
};

// What a play takes from the hand. Everything that is the same for all plays is worked out once.
class HandValue {
  public:
    HandValue(CardSpan hand, const Trump& trump);

    // The strength spent.
    double raw_card_cost(CardSpan play) const;
    // How much of the hand's pairs and tractors survives the play.
    double structure_preservation(CardSpan play) const;
    // What cards cost that are thrown in only to make up the number; lone side cards are the preferred junk.
    double junk_filler_preservation(CardSpan filler) const;
    // Emptied side suits and single copies spent.
    double hand_shape(CardSpan play) const;

    // The retention value of the whole hand.
    double structure_value() const;
    // The cards of `play` that are not of the led suit; all that the hand has of it must be among them.
    std::size_t fillers(CardSpan play, Suit lead_suit, std::span<Card> out) const;

  private:
    // How many pairs lie inside tractors when only these pairs are left.
    int pairs_in_tractors(std::uint64_t pairs) const;
    void must_hold(const CardSets& play) const;

    const Trump& trump_;
    CardSets hand_;
    int size_;
    std::array<int, 8> suit_counts_{};  // by effective suit
    std::size_t pair_count_ = 0;
    std::array<Card, Card::codes> pairs_;  // in display order
    std::uint64_t tractor_pairs_ = 0;
    int tractor_pair_count_ = 0;
};

// By how much the play overshoots the cards now winning, weighted.
double winning_margin_penalty(CardSpan play, CardSpan winner_cards, const Trump& trump);

// Single cards that support the partner's side.
// An opponent led a low trump, a partner put a ten-point card on it, and the play is a top trump.
bool should_rescue_partner_ten_on_low_trump(const Seat& seat, const FollowContext& context, CardSpan play);
// The partner led a side card below the ace, the hand has none of that suit, and the play is a trump.
bool should_trump_partner_low_side_suit(const Seat& seat, const FollowContext& context, CardSpan play);
// The partner led a trump below the ace, and the play ranks above the ace.
bool should_take_over_low_partner_trump(const Seat& seat, const FollowContext& context, CardSpan play);

// Scores the plays of one decision and keeps the best. Seat and context must outlive it.
class Evaluator {
  public:
    Evaluator(const Seat& seat, const FollowContext& context);

    double score(CardSpan play) const;

    // Considers a play; of equal scores the one whose lowest card is stronger ranks higher.
    void offer(CardSpan play);
    // The best play offered. Throws std::invalid_argument when there was none. Logs the ranking.
    Cards choose() const;

  private:
    bool ranks_higher(double score, CardSpan play, const RankedPlay& other) const;

    const Seat& seat_;
    const FollowContext& context_;
    Standing standing_;
    HandValue hand_;
    bool partner_winning_;
    std::size_t kept_;  // how many plays the ranking holds
    std::vector<RankedPlay> ranking_;
};

}  // namespace rulecraft
