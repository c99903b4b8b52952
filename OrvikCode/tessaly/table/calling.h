// Calling and counter-calling trump.
#pragma once

#include <string>

#include "OrvikCode/rulecraft/cards.h"

namespace tessaly {

// The order of the six calling buttons.
inline constexpr std::array suit_and_jokers{rulecraft::Suit::spades,      rulecraft::Suit::hearts,
                                            rulecraft::Suit::clubs,       rulecraft::Suit::diamonds,
                                            rulecraft::Suit::black_joker, rulecraft::Suit::red_joker};

// The card that a call is made with: a seven, or a joker.
rulecraft::Card calling_card(rulecraft::Suit call);

// The name that the user reads; empty when the language file has none.
std::string suit_name(rulecraft::Suit suit);

// Disables the six buttons. UI thread only.
void switch_off_calls();

}  // namespace tessaly
