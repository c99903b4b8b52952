// Pairs and tractors. A pair is written as one card, a tractor as its two or three pair cards.
#pragma once

#include <array>
#include <vector>

#include "OrvikCode/rulecraft/trump.h"

namespace rulecraft {

using Tractors = std::vector<Cards>;

// The pairs and tractors of any cards, found without allocating.
class Structure {
  public:
    Structure(CardSpan cards, const Trump& trump);

    // In display order; the pairs inside tractors are among them.
    CardSpan pairs() const { return {pairs_.data(), pair_count_}; }

    std::size_t tractor_count() const { return tractor_count_; }
    CardSpan tractor(std::size_t i) const { return pairs().subspan(tractors_[i].first, tractors_[i].length); }
    // How many pairs lie inside tractors.
    std::size_t pairs_in_tractors() const;
    bool has_singles() const { return has_singles_; }

    // Whether these tractors can be cut to the number and lengths of the lead's; false when it has none.
    bool covers_tractors_of(const Structure& lead) const;

  private:
    struct Run {
        std::uint8_t first;
        std::uint8_t length;
    };
    std::size_t pair_count_ = 0;
    std::size_t tractor_count_ = 0;
    bool has_singles_ = false;
    std::array<Card, Card::codes> pairs_;
    std::array<Run, Card::codes / 2> tractors_;
};

// Calls `found(first, length)` for each tractor among pair cards in display order. The search is greedy from
// the strongest pair down: a run of four gives a tractor of three and a lone pair.
template <class Found>
void each_tractor(CardSpan pairs, const Trump& trump, Found found) {
    const auto follows = [&](std::size_t i) {
        return i < pairs.size() && trump.value(pairs[i]) == trump.value(pairs[i - 1]) - 1 &&
               trump.suit_of(pairs[i]) == trump.suit_of(pairs[i - 1]);
    };
    for (std::size_t i = 0; i < pairs.size();) {
        const std::size_t length = !follows(i + 1) ? 1 : !follows(i + 2) ? 2 : 3;
        if (length > 1) found(i, length);
        i += length;
    }
}

struct PairsTractors {
    Cards pairs;
    Tractors tractors;
};
PairsTractors get_pairs_tractors(CardSpan cards, const Trump& trump);
Cards get_pairs(CardSpan cards, const Trump& trump);
// Each pair as its two cards.
Cards get_pairs_duplicated(CardSpan cards, const Trump& trump);

// Visits every way of cutting runs of the given lengths out of the groups, earlier groups and earlier starts
// first, until `visit(way)` answers true. What is left of a cut group can answer a later length.
template <class T, class Visit>
bool each_cut(const std::vector<std::vector<T>>& groups, std::span<const std::size_t> lengths,
              std::vector<std::vector<T>>& way, Visit& visit) {
    if (lengths.empty()) return visit(way);
    const std::size_t length = lengths.front();
    for (std::size_t i = 0; i < groups.size(); ++i) {
        const std::vector<T>& group = groups[i];
        for (std::size_t start = 0; start + length <= group.size(); ++start) {
            const auto cut = group.begin() + static_cast<std::ptrdiff_t>(start);
            const auto end = cut + static_cast<std::ptrdiff_t>(length);
            std::vector<T> rest(group.begin(), cut);
            rest.insert(rest.end(), end, group.end());
            std::vector<std::vector<T>> left = groups;
            if (rest.empty()) left.erase(left.begin() + static_cast<std::ptrdiff_t>(i));
            else left[i] = std::move(rest);
            way.emplace_back(cut, end);
            if (each_cut(left, lengths.subspan(1), way, visit)) return true;
            way.pop_back();
        }
    }
    return false;
}

// The first way to answer each of the lead's tractors with a run of its length; empty when there is none.
template <class T>
std::vector<std::vector<T>> find_tractor_follow_response(const std::vector<std::vector<T>>& lead_tractors,
                                                         const std::vector<std::vector<T>>& candidates) {
    std::vector<std::size_t> lengths;
    for (const auto& tractor : lead_tractors) lengths.push_back(tractor.size());
    std::vector<std::vector<T>> way;
    auto first = [](const auto&) { return true; };
    each_cut(candidates, std::span<const std::size_t>(lengths), way, first);
    return way;
}

}  // namespace rulecraft
