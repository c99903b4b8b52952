// What the round decides by itself, without a table: counter-calls, reveals, voids, the final score.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/tessaly/state/round_state.h"

namespace tessaly {

using rulecraft::CardSpan;
using rulecraft::Trump;

// Whether every player still has a card.
bool all_hold_cards(const Seats& seats);

// The four players in playing order.
std::array<int, 4> order_from(int first);

// Who holds which kinds of calling cards as a pair, the host first. The host cannot show a card that it has
// laid into the bottom.
std::vector<AntiCaller> counter_calls(const Seats& seats, int host, CardSpan bottom);

// A host with both called cards plays alone against three by burying one of them. A computer host with many
// trumps (cards that are or may become trump) keeps both.
bool holds_both(CardSpan hand, Card called_card);
Cards possible_trumps(CardSpan hand, Card called_card);
inline constexpr std::size_t TOO_MANY_TO_BURY = 15;

// The host defends with whoever holds the other called card, or alone. It may have laid its own card into the
// bottom, from where a counter-caller has perhaps taken it: then the partner is rather one of the others.
rulecraft::Sides sides_of(std::span<const Cards, 4> hands, int host, Card called_card,
                          int last_counter_caller);

// Whether a play tells everybody who plays with whom.
enum class Reveal { none, both_cards, by_partner, second_card };
struct Sight {
    int host;
    bool is_1v3;  // the local player defends alone
    Card called_card;
};
Reveal reveal_of(const rulecraft::Played& play, CardSpan hand_left, const Sight& sight);

// Notes the player as out of the led suit when the play does not follow it.
void note_void(rulecraft::VoidMap& voids, const Trick& trick, const rulecraft::Played& play,
               const Trump& trump);

// The newest tricks, oldest first.
std::vector<Trick> last_tricks(const std::vector<Trick>& history, int count);
// The counts from which the player chooses: every third one, and all.
std::vector<std::string> offered_counts(int all);

// The attackers' points, and what of them the server is told.
struct RoundScore {
    int table_score = 0;
    int bottom_score = 0;  // counts only when an attacker wins the last trick
    int last_trick_length = 0;

    bool is_abnormal() const { return table_score + bottom_score > 200; }
    int total() const;
    RoundScore reported() const;
};
inline constexpr int ATTACKERS_WIN_AT = 80;

}  // namespace tessaly
