// The part of the round in progress that the whole application reads; the rest is GameScreen's.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "OrvikCode/rulecraft/seat.h"
#include "kit/event_flag.h"

namespace tessaly {

using rulecraft::Card;
using rulecraft::Cards;
using rulecraft::Suit;
using rulecraft::Trick;

// The four players by number: the local player, then the computer players.
using Seats = std::array<rulecraft::Seat*, 4>;

inline constexpr double DEAL_WAIT_TIME = 0.2;  // base pause of the animated deal, in seconds

// Set, it asks a running round to end.
inline kit::EventFlag& shutdown_flag = *new kit::EventFlag;

inline Suit called_suit = Suit::none;  // of the card with which trump was called

inline bool is_anti_called = false;
inline std::optional<int> last_anti_called_player;
inline Suit anti_called_trump = Suit::none;  // a suit, or a joker for no trump suit
inline int anti_called_trump_value = 0;

struct AntiCaller {
    int player;
    std::vector<Suit> calls;  // still open to this player
};
inline std::vector<AntiCaller> anti_player_able_list;  // in the order in which they are asked

inline std::vector<int> defense_team, attack_team;
inline bool is_partner_revealed = false;

inline bool is_auto_play = false;
inline bool is_game_over = false;

inline std::vector<Trick> trick_history;
inline rulecraft::VoidMap suit_empty_players = rulecraft::empty_void_map();
inline std::optional<std::array<Cards, 4>> saved_hands;  // by player number; none when no round is under way
inline std::array<int, 4> saved_scores{};                // points taken in tricks, by player
inline std::array<std::vector<int>, 4> saved_partners;   // by player
inline std::array<std::vector<int>, 2> saved_teams;      // the defending side, the attacking side
inline std::optional<int> saved_trick_winner;            // leads the next trick

}  // namespace tessaly
