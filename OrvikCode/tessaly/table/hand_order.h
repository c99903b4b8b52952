// The order in which the local player's trump-rank cards lie.
#pragma once

#include <string>
#include <utility>

#include "OrvikCode/rulecraft/cards.h"

namespace tessaly {

// The trump suit's cards first, then ♠ ♥ ♣ ♦. Everything between the first and the last card of the trump
// rank is ordered; in a sorted hand that is only these cards.
void sort_trump_rank_in_hand(rulecraft::Cards& hand, rulecraft::Rank trump_rank, rulecraft::Suit trump_suit);

// The sort key of such a card: not of the trump suit, then its suit's digit.
std::pair<int, int> trump_rank_card_key(rulecraft::Card card, rulecraft::Suit trump_suit);

// The digit by which card pictures tell the suits apart: 1 to 4, 5 for what is no suit.
int suit_digit(rulecraft::Suit suit);

// "102.png" for the ten of hearts, "RJ.png" for the red joker.
std::string picture_name(rulecraft::Card card);

}  // namespace tessaly
