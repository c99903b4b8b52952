// Small steps on lists of cards, of which the rules are made.
#pragma once

#include <algorithm>
#include <iterator>

#include "OrvikCode/rulecraft/cards.h"

namespace rulecraft {

template <class Wanted>
Cards keep(CardSpan cards, Wanted wanted) {
    Cards kept;
    std::ranges::copy_if(cards, std::back_inserter(kept), wanted);
    return kept;
}

// Without any copy of the cards in `others`.
inline Cards without(CardSpan cards, CardSpan others) {
    return keep(cards, [&](Card card) { return !contains(others, card); });
}

inline Cards joined(CardSpan first, CardSpan second) {
    Cards all(first.begin(), first.end());
    all.insert(all.end(), second.begin(), second.end());
    return all;
}

// The last `count` cards, all of them when there are fewer.
inline Cards last(CardSpan cards, std::size_t count) {
    const CardSpan end = cards.last(std::min(count, cards.size()));
    return {end.begin(), end.end()};
}

}  // namespace rulecraft
