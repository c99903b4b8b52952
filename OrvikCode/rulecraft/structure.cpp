/*
 * Finds pairs and tractors by marking cards as bits in two 64-bit sets. `Structure` keeps the
 * sorted pair cards in a fixed array and its tractors as index ranges into it, so a copy stays
 * valid on its own. The free functions give the same results as vectors.
 */
#include "OrvikCode/rulecraft/structure.h"

namespace rulecraft {
namespace {

using PairCards = std::array<Card, Card::codes>;

// The pair cards in display order, equal places in order of first occurrence; answers how many there are.
std::size_t collect_pairs(CardSpan cards, const Trump& trump, PairCards& pairs, bool& has_singles) {
    std::uint64_t held = 0;
    std::uint64_t twice = 0;
    for (const Card card : cards) {
        // This must come before the card is marked as held, or its first copy would already count
        // as a pair.
        twice |= held & card.bit();
        held |= card.bit();
    }
    has_singles = held != twice;
    std::size_t count = 0;
    for (const Card card : cards) {
        if (!(twice & card.bit())) continue;
        // With the bit cleared, the second copy of the card is passed over.
        twice &= ~card.bit();
        std::size_t at = count++;
        // Insertion by place; the strict comparison keeps equals in order, so places 4, 2, 4
        // become 2, 4, 4 with the first 4 still ahead.
        for (; at > 0 && trump.place(card) < trump.place(pairs[at - 1]); --at) pairs[at] = pairs[at - 1];
        pairs[at] = card;
    }
    return count;
}

}  // namespace

Structure::Structure(CardSpan cards, const Trump& trump) {
    // `pairs()` reads `pair_count_`, so this must be set before tractors are sought.
    pair_count_ = collect_pairs(cards, trump, pairs_, has_singles_);
    if (pair_count_ == 1) trump.value(pairs_[0]);  // a lone pair must be of the deck, too
    each_tractor(pairs(), trump, [&](std::size_t first, std::size_t length) {
        tractors_[tractor_count_++] = {static_cast<std::uint8_t>(first), static_cast<std::uint8_t>(length)};
    });
}

std::size_t Structure::pairs_in_tractors() const {
    std::size_t count = 0;
    for (std::size_t i = 0; i < tractor_count_; ++i) count += tractors_[i].length;
    return count;
}

bool Structure::covers_tractors_of(const Structure& lead) const {
    // Tractors have two or three pairs, and what is left of a cut one answers nothing more.
    const std::size_t threes = pairs_in_tractors() - 2 * tractor_count_;
    // What exceeds two pairs for each tractor counts the threes: lengths 3, 3 and 2 give 8 - 6 =
    // 2.
    const std::size_t lead_threes = lead.pairs_in_tractors() - 2 * lead.tractor_count_;
    return lead.tractor_count_ > 0 && tractor_count_ >= lead.tractor_count_ && threes >= lead_threes;
}

PairsTractors get_pairs_tractors(CardSpan cards, const Trump& trump) {
    const Structure structure(cards, trump);
    PairsTractors found;
    found.pairs.assign(structure.pairs().begin(), structure.pairs().end());
    for (std::size_t i = 0; i < structure.tractor_count(); ++i) {
        // This is a view into the local `structure`, so its cards are copied out before that ends.
        const CardSpan tractor = structure.tractor(i);
        found.tractors.emplace_back(tractor.begin(), tractor.end());
    }
    return found;
}

Cards get_pairs(CardSpan cards, const Trump& trump) {
    PairCards pairs;
    bool singles = false;
    const std::size_t count = collect_pairs(cards, trump, pairs, singles);
    return {pairs.begin(), pairs.begin() + static_cast<std::ptrdiff_t>(count)};
}

Cards get_pairs_duplicated(CardSpan cards, const Trump& trump) {
    Cards both;
    for (const Card card : get_pairs(cards, trump)) both.insert(both.end(), 2, card);
    return both;
}

}  // namespace rulecraft
