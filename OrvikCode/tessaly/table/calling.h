// Calling and counter-calling trump.
#pragma once

#include <string>
#include <vector>

#include "OrvikCode/rulecraft/seat.h"

namespace tessaly {

// The order of the six calling buttons.
inline constexpr std::array suit_and_jokers{rulecraft::Suit::spades,      rulecraft::Suit::hearts,
                                            rulecraft::Suit::clubs,       rulecraft::Suit::diamonds,
                                            rulecraft::Suit::black_joker, rulecraft::Suit::red_joker};

// The card that a call is made with: a seven, or a joker.
rulecraft::Card calling_card(rulecraft::Suit call);

// The name that the user reads; empty when the language file has none.
std::string suit_name(rulecraft::Suit suit);

// Lights the suits that the player may call: those of which the hand holds a single seven. The status line
// says so, or `otherwise`. UI thread only.
void offer_first_call(const rulecraft::CallingCards& held, const std::string& otherwise);

// Answers the server's offer of a counter-call, once; `none` passes. UI thread only.
void answer_anti_call(rulecraft::Suit call);

// Lights the buttons of these calls alone; of none. UI thread only.
void light_calls(const std::vector<rulecraft::Suit>& calls);
void switch_off_calls();

}  // namespace tessaly
