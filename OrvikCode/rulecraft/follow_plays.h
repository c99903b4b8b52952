// The complete plays that can be made of some cards on a lead.
#pragma once

#include <functional>

#include "OrvikCode/rulecraft/evaluator.h"

namespace rulecraft {

// Tells which plays follow the lead as the hand must.
class FollowTest {
  public:
    // `pool`: the cards from which the plays are made.
    FollowTest(CardSpan hand, const Trump& trump, const FollowContext& context, CardSpan pool);
    bool admits(CardSpan play) const;

  private:
    Trump trump_;
    CardSets hand_;
    CardSets mandatory_;  // the hand's cards of the led suit
    std::size_t size_;
    Holding matched_suit_;
    bool matched_pattern_;
    Suit lead_suit_;
    Pattern lead_pattern_;
    int required_pairs_ = 0;
};

// More combinations than this are not tried one by one.
inline constexpr long long most_combinations = 25000;

// Visits each legal play once. A pool that is too small is widened with the rest of the hand.
void each_legal_follow(CardSpan hand, const Trump& trump, const FollowContext& context, CardSpan candidate,
                       long long max_combinations, const std::function<void(CardSpan)>& visit);

// A small, varied choice of plays from a large pool: both ends of seven orderings, and every run of
// neighbours in value order.
std::vector<Cards> bounded_candidate_subsets(CardSpan pool, std::size_t required, const Trump& trump);

}  // namespace rulecraft
