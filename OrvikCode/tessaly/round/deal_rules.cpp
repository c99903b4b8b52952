/*
 * Keeps a tally of calling cards beside each hand as it fills, and reads the trump calls from
 * those tallies. take_card raises tally and hand together, so they agree during the deal;
 * computer_call and assign_host accept a suit only when its tally is exactly 1.
 */
#include "OrvikCode/tessaly/round/deal_rules.h"

#include <algorithm>

namespace tessaly {

using rulecraft::CallingCards;
using rulecraft::suits;

Suit calling_kind(Card card) {
    return card.is_joker() || card.rank() == rulecraft::lead_rank ? card.suit() : Suit::none;
}

void count_calling_card(CallingCards& counts, Card card) {
    if (const Suit kind = calling_kind(card); kind != Suit::none) ++counts[kind];
}

void take_card(rulecraft::Seat& seat, Card card) {
    count_calling_card(seat.calling_card_counts, card);
    seat.hand.push_back(card);
}

Suit computer_call(const rulecraft::Seat& seat, int deal_round) {
    if (deal_round < FIRST_COMPUTER_CALL_ROUND) return Suit::none;
    for (const Suit suit : suits) {
        // The seven itself counts towards the length: with five more cards of its suit it makes 6
        // and is called, with four more it makes 5 and is not.
        const auto length = std::ranges::count(seat.hand, suit, &Card::suit);
        if (seat.calling_card_counts.at(suit) == 1 && length > 5) return suit;
    }
    return Suit::none;
}

std::optional<rulecraft::TrumpCall> assign_host(std::span<const CallingCards> counts_by_seat) {
    for (int seat = 0; const CallingCards& counts : counts_by_seat) {
        for (const Suit suit : suits) {
            // The lowest seat wins, and within it the first suit in the order of `suits`.
            if (counts.at(suit) == 1) return rulecraft::TrumpCall{seat, suit};
        }
        ++seat;
    }
    return std::nullopt;
}

}  // namespace tessaly
