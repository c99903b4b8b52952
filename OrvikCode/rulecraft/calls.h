// Before the first trick: who calls trump, who plays with whom, who may counter-call.
#pragma once

#include <optional>

#include "OrvikCode/rulecraft/trump.h"

namespace rulecraft {

// The suit that the hand would call: the longest of those whose trump-rank card it holds.
Suit evaluate_hand_strength(CardSpan hand, Rank trump_rank = lead_rank);

struct TrumpCall {
    int owner;
    Suit suit;
};
// The first hand with a seven calls; nobody does when no hand holds one.
std::optional<TrumpCall> choose_trump(std::span<const Cards> hands);

struct Sides {
    std::vector<int> defense;                // the holders of the called card
    std::vector<int> attack;                 // everybody else
    std::vector<std::vector<int>> partners;  // by seat; a lone defender is its own partner
};
// `hands` by seat number. Throws std::invalid_argument when nobody holds the called card.
Sides find_partners(std::span<const Cards> hands, Card called_card);

// ♦ 1, ♣ 2, ♥ 3, ♠ 4, black jokers 5, red jokers 6; 0 for no call.
int anti_call_value(Suit call);

// Which of the counter-calls beat the call in force: all of them for the local player, for a computer player
// the weakest that its hand is strong enough for.
std::vector<Suit> check_anti_call(std::vector<Suit> anti_suits, CardSpan hand,
                                  Suit anti_called_trump = Suit::none, bool is_user = false);

}  // namespace rulecraft
