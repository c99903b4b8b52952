// Whether the cards that the local player selected are those that the rules force or allow.
// Copies are not counted: one equal card answers for any number of them.
#pragma once

#include <algorithm>

#include "OrvikCode/rulecraft/structure.h"

namespace tessaly {

using rulecraft::Cards;
using rulecraft::CardSpan;

inline bool all_cards_in(CardSpan cards, CardSpan pool) {
    return std::ranges::all_of(cards, [pool](auto card) { return rulecraft::contains(pool, card); });
}

// On a flush lead.
inline bool lead_suit_all_selected(CardSpan same_suit_cards, CardSpan selected) {
    return all_cards_in(same_suit_cards, selected);
}
inline bool selection_all_lead_suit(CardSpan selected, CardSpan same_suit_cards) {
    return all_cards_in(selected, same_suit_cards);
}
inline bool tractor_response_selected(const rulecraft::Tractors& candidate_tractors, CardSpan selected) {
    return std::ranges::all_of(candidate_tractors,
                               [selected](const Cards& piece) { return all_cards_in(piece, selected); });
}
inline bool response_pairs_selected(CardSpan response_pairs, CardSpan selected) {
    return all_cards_in(response_pairs, selected);
}

// On any lead.
inline bool selection_within_candidate(CardSpan selected, CardSpan candidate) {
    return all_cards_in(selected, candidate);
}
inline bool selection_within_possible_pairs(CardSpan selected, CardSpan possible_pairs) {
    return all_cards_in(selected, possible_pairs);
}
inline bool singles_within_candidate(CardSpan selected_singles, CardSpan candidate) {
    return all_cards_in(selected_singles, candidate);
}
inline bool must_play_cards_selected(CardSpan must_played_cards, CardSpan selected) {
    return all_cards_in(must_played_cards, selected);
}

}  // namespace tessaly
