// Ranks the complete legal follows of a computer player.
#pragma once

#include <array>
#include <bit>

#include "OrvikCode/rulecraft/context.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {

// Cards as two sets: those that are there, and those that are there twice.
struct CardSets {
    std::uint64_t held = 0;
    std::uint64_t twice = 0;

    CardSets() = default;
    explicit CardSets(CardSpan cards) {
        for (const Card card : cards) {
            twice |= held & card.bit();
            held |= card.bit();
        }
    }
    std::size_t size() const {
        return static_cast<std::size_t>(std::popcount(held)) + static_cast<std::size_t>(std::popcount(twice));
    }
    int count(Card card) const { return ((held & card.bit()) != 0) + ((twice & card.bit()) != 0); }
    bool includes(const CardSets& part) const { return !(part.held & ~held) && !(part.twice & ~twice); }
    bool operator==(const CardSets&) const = default;
};

// What a play takes from the hand. All that is the same for every play is worked out once. Plays and fillers
// that the hand does not hold throw std::invalid_argument where cards are taken out.
class HandValue {
  public:
    HandValue(CardSpan hand, const Trump& trump);

    // The retention value of the hand's pairs, tractors and other cards.
    double structure_value() const { return structure_value(hand_.twice, size_); }
    // How much of it survives the play; pairs spent as a whole are rewarded.
    double structure_preservation(CardSpan play) const;
    // What cards cost that only make up the number; single side cards are the preferred junk.
    double junk_filler_preservation(CardSpan filler) const;
    // Rewards emptied side suits and single copies spent.
    double hand_shape(CardSpan play) const;

    // Under a lead of which the hand has too few cards: the score of what is played beside them.
    double shorter_suit_filler(CardSpan play, Suit lead_suit) const;

  private:
    int pairs_in_tractors(std::uint64_t pairs) const;
    double structure_value(std::uint64_t pairs, int size) const;
    CardSets taken_from_hand(CardSpan play) const;

    Trump trump_;
    CardSets hand_;
    int size_;
    std::array<int, 8> suit_counts_{};  // by effective suit
    Cards pairs_;                       // in display order
    std::uint64_t in_tractors_ = 0;
    int tractor_pairs_ = 0;
};

double raw_card_cost(CardSpan play, const Trump& trump);
// By how much the play's top card overshoots that of the cards now winning.
double winning_margin_penalty(CardSpan play, CardSpan winner_cards, const Trump& trump);

// Single cards that support the partner's side:
// an opponent led a low trump, a partner put a ten-point card on it, and the play is a top trump;
bool should_rescue_partner_ten_on_low_trump(const Seat& seat, const FollowContext& context, CardSpan play);
// a partner led a side card below the ace, the hand has none of that suit, and the play is a trump;
bool should_trump_partner_low_side_suit(const Seat& seat, const FollowContext& context, CardSpan play);
// a partner led a trump below the ace, and the play ranks above the ace.
bool should_take_over_low_partner_trump(const Seat& seat, const FollowContext& context, CardSpan play);

// Scores the plays of one decision and keeps the best. Seat and context must outlive it.
class Evaluator {
  public:
    Evaluator(const Seat& seat, const FollowContext& context);

    double score(CardSpan play) const;

    // Considers a play. Of equal scores the one whose lowest card is stronger ranks higher.
    void offer(CardSpan play);
    bool has_choice() const { return kept_ > 0; }
    // Logs the ranking and answers the best play. Throws std::invalid_argument when none was offered.
    Cards choose() const;

  private:
    double trick_terms(CardSpan play, bool wins) const;
    bool ranks_higher(CardSpan play, double score, const RankedPlay& other) const;

    const Seat& seat_;
    const FollowContext& context_;
    Standing standing_;
    HandValue hand_;
    bool partner_winning_;
    std::vector<RankedPlay> ranking_;  // best first; only the first `kept_` are in use
    std::size_t kept_ = 0;
};

}  // namespace rulecraft
