// Every way of choosing a number of cards.
#pragma once

#include <numeric>

#include "OrvikCode/rulecraft/cards.h"

namespace rulecraft {

// Visits each choice of `count` positions in lexicographic order, until `visit(cards)` answers true.
// The cards stand in pool order and are only valid during the visit.
template <class Visit>
bool each_choice(CardSpan pool, std::size_t count, Visit visit) {
    if (count > pool.size()) return false;
    std::vector<std::size_t> positions(count);
    std::iota(positions.begin(), positions.end(), std::size_t{0});
    Cards chosen(pool.begin(), pool.begin() + static_cast<std::ptrdiff_t>(count));
    for (;;) {
        if (visit(CardSpan(chosen))) return true;
        std::size_t i = count;
        while (i > 0 && positions[i - 1] == pool.size() - count + i - 1) --i;
        if (i == 0) return false;
        std::size_t next = positions[i - 1] + 1;
        for (--i; i < count; ++i, ++next) {
            positions[i] = next;
            chosen[i] = pool[next];
        }
    }
}

// The same, but each multiset of cards once: a second copy is only taken together with the first.
template <class Visit>
void each_distinct_choice(CardSpan pool, std::size_t count, Visit visit) {
    constexpr std::size_t none = static_cast<std::size_t>(-1);
    std::vector<std::size_t> earlier_copy(pool.size(), none);
    for (std::size_t i = 0; i < pool.size(); ++i)
        for (std::size_t j = 0; j < i; ++j)
            if (pool[j] == pool[i]) earlier_copy[i] = j;
    std::vector<char> taken(pool.size(), false);
    Cards chosen(count);
    const auto choose = [&](const auto& self, std::size_t from, std::size_t done) -> void {
        if (done == count) return visit(CardSpan(chosen));
        for (std::size_t i = from; i + (count - done) <= pool.size(); ++i) {
            if (earlier_copy[i] != none && !taken[earlier_copy[i]]) continue;
            taken[i] = true;
            chosen[done] = pool[i];
            self(self, i + 1, done + 1);
            taken[i] = false;
        }
    };
    choose(choose, 0, 0);
}

}  // namespace rulecraft
