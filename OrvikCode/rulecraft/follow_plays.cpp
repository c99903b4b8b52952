/*
 * Lists the plays with which a hand may follow a lead. The candidate pool is topped up from the
 * hand if it is too small, then searched in full or, when the choices are too many, through a
 * short selection of likely plays. On both paths a FollowTest decides which plays reach the
 * visitor.
 */
#include "OrvikCode/rulecraft/follow_plays.h"

#include <algorithm>
#include <functional>

#include "OrvikCode/rulecraft/choices.h"
#include "OrvikCode/rulecraft/lists.h"

namespace rulecraft {
namespace {

// n choose k, or anything above `limit` once it is passed.
long long combinations(std::size_t n, std::size_t k, long long limit) {
    if (k > n) return 0;
    long long total = 1;
    // Each division is exact, as after step i the total is itself a binomial: 5 choose 2 goes 5,
    // then 5 * 4 / 2 = 10.
    for (std::size_t i = 1; i <= std::min(k, n - k) && total <= limit; ++i)
        total = total * static_cast<long long>(n - i + 1) / static_cast<long long>(i);
    return total;
}

}  // namespace

FollowTest::FollowTest(CardSpan hand, const Trump& trump, const FollowContext& context, CardSpan pool)
    : trump_(trump),
      hand_(hand),
      size_(static_cast<std::size_t>(context.required_count)),
      matched_suit_(context.matched_suit),
      matched_pattern_(context.matched_pattern != 0),
      lead_suit_(context.lead_suit),
      lead_pattern_(context.lead_pattern) {
    if (matched_suit_ == Holding::shorter)
        mandatory_ = CardSets(keep(hand, [&](Card card) { return trump.suit_of(card) == lead_suit_; }));
    // No more pairs are demanded than the pool holds or the lead has room for: with 3 pairs in the
    // pool and 4 cards required, min(3, 2) gives 2.
    if (lead_pattern_ == Pattern::tractor || lead_pattern_ == Pattern::pairs)
        required_pairs_ = std::min(std::popcount(CardSets(pool).twice), (context.required_count + 1) / 2);
}

bool FollowTest::admits(CardSpan play) const {
    if (play.size() != size_) return false;
    const CardSets cards(play);
    // A third copy does not show in the sets, but in their size.
    if (cards.size() != play.size() || !hand_.includes(cards)) return false;
    // A hand short of the led suit must play all it has of it; the remaining cards are free.
    if (matched_suit_ == Holding::shorter) return cards.includes(mandatory_);
    if (matched_suit_ == Holding::none) return true;
    for (const Card card : play)
        if (trump_.suit_of(card) != lead_suit_) return false;
    if (matched_pattern_) return detect_pattern(play, trump_) == lead_pattern_;
    return std::popcount(cards.twice) >= required_pairs_;
}

void each_legal_follow(CardSpan hand, const Trump& trump, const FollowContext& context, CardSpan candidate,
                       long long max_combinations, const std::function<void(CardSpan)>& visit) {
    const auto required = static_cast<std::size_t>(context.required_count);
    Cards pool(candidate.begin(), candidate.end());
    if (pool.size() < required) {
        // Removing the candidate's cards first keeps a card from being counted twice in the pool.
        Cards rest(hand.begin(), hand.end());
        remove_once(rest, candidate);
        pool = joined(pool, rest);
    }
    // The test needs the topped-up pool, because it counts the available pairs in it.
    const FollowTest test(hand, trump, context, pool);
    if (combinations(pool.size(), required, max_combinations) <= max_combinations) {
        each_distinct_choice(pool, required, [&](CardSpan play) {
            if (test.admits(play)) visit(play);
        });
        return;
    }
    std::vector<CardSets> seen;
    for (const Cards& play : bounded_candidate_subsets(pool, required, trump)) {
        const CardSets cards(play);
        // Different sources can yield the same cards in another order; each set is tested once.
        if (std::ranges::find(seen, cards) != seen.end()) continue;
        seen.push_back(cards);
        if (test.admits(play)) visit(play);
    }
}

// Takes both ends of seven orderings, then each run of neighbours in ascending order. A pool of 30
// with 5 required gives at most 14 + 26 = 40 plays instead of 142506. Repeats are left for the
// caller to drop, and legality is not checked.
std::vector<Cards> bounded_candidate_subsets(CardSpan pool, std::size_t required, const Trump& trump) {
    Cards ascending(pool.begin(), pool.end());
    sort_ascending(ascending, trump);
    const auto split = [&](auto wanted) {
        return std::pair(keep(ascending, wanted), keep(ascending, std::not_fn(wanted)));
    };
    const Cards descending(ascending.rbegin(), ascending.rend());
    const auto [points, others] = split(is_point_card);
    const auto [trumps, side_cards] = split([&](Card card) { return trump.is_trump(card); });
    const Cards pairs = get_pairs_duplicated(pool, trump);

    std::vector<Cards> plays;
    // A pool that is too small gives no plays.
    if (pool.size() < required) return plays;
    for (const Cards& source :
         {ascending, descending, joined(others, points), joined(points, others), joined(side_cards, trumps),
          joined(trumps, side_cards), joined(pairs, without(ascending, pairs))}) {
        if (source.size() < required) continue;
        plays.emplace_back(source.begin(), source.begin() + static_cast<std::ptrdiff_t>(required));
        plays.push_back(last(source, required));
    }
    for (std::size_t start = 0; start + required <= ascending.size(); ++start) {
        const CardSpan run = CardSpan(ascending).subspan(start, required);
        plays.emplace_back(run.begin(), run.end());
    }
    return plays;
}

}  // namespace rulecraft
