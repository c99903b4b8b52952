// Who may call trump while the cards are dealt, and who must when nobody did.
#pragma once

#include <optional>
#include <span>

#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/seat.h"

namespace tessaly {

using rulecraft::Card;
using rulecraft::Cards;
using rulecraft::CardSpan;
using rulecraft::Suit;

inline constexpr std::size_t CARDS_DEALT = 100;      // the rest of the deck is the bottom
inline constexpr int FIRST_COMPUTER_CALL_ROUND = 5;  // counted from 0

// The kind that the card counts for: sevens by suit, jokers by colour; none for all other cards.
Suit calling_kind(Card card);
void count_calling_card(rulecraft::CallingCards& counts, Card card);

// Gives the card to the seat.
void take_card(rulecraft::Seat& seat, Card card);

// The suit that a computer player calls after its newest card, or none.
Suit computer_call(const rulecraft::Seat& seat, int deal_round);

// The host when nobody called: the first seat with a single seven of a suit.
std::optional<rulecraft::TrumpCall> assign_host(std::span<const rulecraft::CallingCards> counts_by_seat);

}  // namespace tessaly
