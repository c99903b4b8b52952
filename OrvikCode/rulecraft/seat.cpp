/*
 * Builds the maps that a new `Seat` starts with, writes a `VoidMap` as text, and answers who is a
 * partner.
 */
#include "OrvikCode/rulecraft/seat.h"

#include <algorithm>

#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {

VoidMap empty_void_map() {
    VoidMap map;
    // Indexing alone inserts an empty list, so the suit has its key before any player is known to
    // be out of it.
    for (const Suit suit : suits) map[suit];
    map[Suit::trump];
    return map;
}

std::string to_text(const VoidMap& map) {
    std::string list = "{";
    for (const auto& [suit, players] : map)
        list += (list.size() > 1 ? ", '" : "'") + std::string(text(suit)) + "': " + to_text(players);
    return list + "}";
}

CallingCards empty_calling_cards() {
    CallingCards counts;
    for (const Suit suit : suits) counts[suit] = 0;
    counts[Suit::black_joker] = counts[Suit::red_joker] = 0;
    return counts;
}

bool Seat::is_partner(int player) const { return std::ranges::find(partner_id, player) != partner_id.end(); }

}  // namespace rulecraft
