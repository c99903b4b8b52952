// What a hand must play on a lead.
#pragma once

#include "OrvikCode/rulecraft/patterns.h"

namespace rulecraft {

// How much of the led suit a hand holds.
enum class Holding : std::uint8_t { none, shorter, enough };
std::string_view text(Holding holding);  // "enough", "shorter"; empty for none
Holding holding_from(std::string_view text);

struct Obligation {
    Holding matched_suit;
    // Whether the hand can answer exactly; under `shorter` the number of cards of the led suit.
    int matched_pattern;
    // The cards from which the follow is made. Exact answers stand one after another, so that a card can
    // occur in several of them.
    Cards candidate;
};
Obligation find_matching_pattern(CardSpan hand, CardSpan lead_cards, const Trump& trump);

}  // namespace rulecraft
