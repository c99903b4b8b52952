// One round at the single-player table, on a worker of its own: from the deal, or from a saved game, to the
// score and the records.
#pragma once

#include <memory>

#include "OrvikCode/tessaly/round/round_rules.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {

// Plays one round, whatever the number of `rounds`.
void play_game_with_gui(int rounds = 1);

// Thrown where a stopped round finds out that it is over.
struct RoundStopped {};

// Waits; throws when the round is stopped.
void rest(double seconds);
inline void go_on(bool may_go_on) {
    if (!may_go_on) throw RoundStopped();
}

// What the phases of a round hand to one another. The rest is GameScreen's and the module's.
struct Round {
    std::shared_ptr<HumanPlayer> human;
    std::array<rulecraft::Seat, 3> computers;
    Seats bots;

    bool is_baguo = false;  // the host has buried one of its two called cards
    bool is_1v3 = false;    // the local player defends alone
    int leader = 0;         // of the next trick: the winner of the last one

    explicit Round(const rulecraft::Trump& trump);

    rulecraft::Seat& seat(int player) { return *bots[static_cast<std::size_t>(player)]; }
    rulecraft::Seat& host() { return seat(*GameScreen::host_player); }
    bool is_attacker(int player) { return seat(player).in_attack_team; }
    std::array<Cards, 4> hands() const;
};

// The seven with which trump was called.
inline Card called_card() { return {GameScreen::trump_rank, called_suit}; }

// The phases, in their order. A new round:
Cards deal_cards_gui(Round& round);  // answers the bottom; empty when nobody can be host
void pick_up_bottom(Round& round, const Cards& bottom);
void lay_bottom(Round& round);
bool settle_trump(Round& round);  // counter-calls; answers false when they end the round
void form_sides(Round& round);
// A saved one:
bool take_up_saved_round(Round& round);  // answers false when there is nothing to play on with
// Both:
void make_table_ready(Round& round);
void play_tricks(Round& round);
void score_round(Round& round);
void leave_table_idle();

// What a play sounds like.
void play_sound_of(const Cards& cards, bool is_lead);

// How the scores stand: everybody's own until it is known who plays with whom, then the attackers'.
void show_scores();

}  // namespace tessaly
