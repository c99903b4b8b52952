/*
 * Merges the bottom into the host's hand and chooses what a computer player lays back. The choice
 * relies on the order that the merge's sorting gives: the first ten cards are set aside, and the
 * rest are scored so that the least useful go first. A host playing alone follows another rule,
 * which draws on the whole hand and gives up the called suit.
 */
#include "OrvikCode/rulecraft/bottom.h"

#include <algorithm>

#include "OrvikCode/rulecraft/lists.h"

namespace rulecraft {
namespace {

// The ten strongest cards stay in the hand unless its owner plays alone.
constexpr std::size_t never_laid_back = 10;
constexpr std::size_t bottom_size = 8;

// Eight cards for a host that plays alone: its cards of the called suit as far as they go, and one called
// card.
Cards discard_alone(CardSpan hand, const Cards& candidates, Card called_card, const Trump& trump) {
    constexpr std::size_t others = bottom_size - 1;
    // The called card has the trump rank, so this filter leaves it out and it is added separately
    // at the end.
    const Cards called_suit = keep(
        hand, [&](Card card) { return card.suit() == called_card.suit() && card.rank() != trump.rank(); });

    Cards discarded;
    const auto fill_from = [&](const Cards& cards, const Cards& except) {
        for (const Card card : cards)
            if (discarded.size() < others && !contains(except, card)) discarded.push_back(card);
    };
    // With four cards of the called suit, three more come from the scored candidates, and the
    // called card makes eight. With seven or more, pairs fill the places before single cards.
    if (called_suit.size() < others) {
        discarded = called_suit;
        fill_from(candidates, called_suit);
    } else {
        const Cards pairs = get_pairs_duplicated(called_suit, trump);
        fill_from(pairs, {});
        fill_from(called_suit, pairs);
    }
    discarded.push_back(called_card);
    return discarded;
}

}  // namespace

Cards pickup_bottom(CardSpan hand, CardSpan bottom, const Trump& trump) {
    Cards all = joined(hand, bottom);
    sort_hand(all, trump);
    return all;
}

Discard discard_bottom(CardSpan hand, const Trump& trump, std::optional<Suit> alone_with) {
    const CardSpan rest = hand.subspan(std::min(never_laid_back, hand.size()));
    Cards candidates(rest.begin(), rest.end());
    // Only the candidates are examined, so a card whose twin is among the ten kept ones does not
    // count as a pair.
    const Structure structure(candidates, trump);
    Cards in_tractors;
    for (std::size_t i = 0; i < structure.tractor_count(); ++i) {
        const CardSpan tractor = structure.tractor(i);
        in_tractors.insert(in_tractors.end(), tractor.begin(), tractor.end());
    }
    // The lower, the sooner a card is laid back.
    const auto discard_score = [&](Card card) {
        const bool high = card.rank() == Rank::ace || card.rank() == Rank::king;
        // The first matching case counts: a king in a tractor gets 200, a paired king 110 and a
        // single king 150.
        return trump.value(card) + (contains(in_tractors, card)         ? 200
                                    : contains(structure.pairs(), card) ? 110
                                    : high                              ? 150
                                                                        : 0);
    };
    std::ranges::stable_sort(candidates, {}, discard_score);

    Discard result;
    if (alone_with) {
        result.bottom = discard_alone(hand, candidates, Card(trump.rank(), *alone_with), trump);
        result.hand.assign(hand.begin(), hand.end());
        remove_once(result.hand, result.bottom);
    } else {
        // A hand of 33 leaves 23 candidates: 8 are laid back and 15 rejoin the ten. A hand of 15
        // has just 5 to lay back.
        const auto cut = std::min(bottom_size, candidates.size());
        result.bottom.assign(candidates.begin(), candidates.begin() + static_cast<std::ptrdiff_t>(cut));
        result.hand = joined(hand.first(hand.size() - rest.size()), CardSpan(candidates).subspan(cut));
    }
    sort_hand(result.hand, trump);
    return result;
}

}  // namespace rulecraft
