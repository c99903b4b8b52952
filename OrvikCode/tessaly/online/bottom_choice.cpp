/*
 * Decides whether burying the called card makes the host play alone, and takes a buried card off
 * the count for its suit: a count of 2 becomes 1.
 */
#include "OrvikCode/tessaly/online/bottom_choice.h"

namespace tessaly {

BottomChoice choose_bottom(Cards cards, Card called_card, bool holds_both, CallingCards counts) {
    const bool is_baguo = holds_both && rulecraft::contains(cards, called_card);
    const auto called = counts.find(called_card.suit());
    if (is_baguo && called != counts.end()) --called->second;
    return {std::move(cards), is_baguo, std::move(counts)};
}

}  // namespace tessaly
