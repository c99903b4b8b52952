// A seat at the table as the rules know it: the computer player's, and the local player's as well.
#pragma once

#include <map>

#include "OrvikCode/rulecraft/trick.h"

namespace rulecraft {

// Seat numbers by the suit that these players are known to be out of; ♠ ♥ ♣ ♦ and `Suit::trump`.
using VoidMap = std::map<Suit, std::vector<int>>;
VoidMap empty_void_map();
std::string to_text(const VoidMap& map);

// Calling cards held: sevens by suit, jokers by colour.
using CallingCards = std::map<Suit, int>;
CallingCards empty_calling_cards();

struct Seat {
    int player_id = 0;
    std::vector<int> partner_id;
    Cards hand;
    CallingCards calling_card_counts = empty_calling_cards();
    Trump trump;
    int score = 0;
    VoidMap suit_empty_players = empty_void_map();
    bool is_flush_failed = false;
    Cards flush_failed_cards;
    bool is_anti_called = false;
    bool in_attack_team = false;
    int total_attack_score = 0;

    Seat() = default;
    Seat(int id, const Trump& round_trump) : player_id(id), trump(round_trump) {}

    bool is_partner(int player) const;
};

}  // namespace rulecraft
