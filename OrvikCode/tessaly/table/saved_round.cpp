/*
 * Tests a saved round as a whole: the single values must be in range, and the parts must also fit
 * each other. The small tests each cover one kind of part, and `is_playable` joins them, stopping
 * at the first that fails. It changes nothing and gives no reason, just yes or no.
 */
#include "OrvikCode/tessaly/table/saved_round.h"

#include <algorithm>

#include "OrvikCode/rulecraft/calls.h"

namespace tessaly {
namespace {

bool is_player(int number) { return number >= 0 && number < 4; }
bool are_players(const std::vector<int>& numbers) { return std::ranges::all_of(numbers, is_player); }

// Sorting both teams together finds missing, repeated and unknown players in one comparison: {0,
// 2} and {1, 3} give 0 1 2 3, while {0, 1} and {1, 3} give 0 1 1 3 and fail. The teams may differ
// in size.
bool are_sides(const std::array<std::vector<int>, 2>& teams) {
    std::vector<int> everybody = teams[0];
    everybody.insert(everybody.end(), teams[1].begin(), teams[1].end());
    std::ranges::sort(everybody);
    return everybody == std::vector{0, 1, 2, 3};
}

bool is_whole(const Trick& trick) {
    return trick.size() == 4 && !trick.front().cards.empty() &&
           std::ranges::all_of(trick, is_player, &rulecraft::Played::player);
}

// Counts bottom, hands and past tricks together, by card code. One copy in a hand and two in the
// tricks make three, which is refused.
bool is_within_deck(const SavedRound& round) {
    std::array<int, Card::codes> copies{};
    const auto count = [&copies](const Cards& cards) {
        for (const Card card : cards) ++copies[static_cast<std::size_t>(card.code())];
    };
    count(round.bottom_cards);
    for (const Cards& hand : round.saved_hands) count(hand);
    for (const Trick& trick : round.trick_history)
        for (const rulecraft::Played& play : trick) count(play.cards);
    return std::ranges::max(copies) <= 2;
}

}  // namespace

bool SavedRound::is_playable() const {
    // The first hand sets the size the other three must have, and it may not be zero. A missing
    // trick winner counts as player 0, just as `restore_round` fills it in.
    const std::size_t cards_left = saved_hands.front().size();
    const auto has_as_many = [cards_left](const Cards& hand) { return hand.size() == cards_left; };
    return std::ranges::count(rulecraft::suits, called_suit) && rulecraft::anti_call_value(trump_suit) &&
           host_player && is_player(*host_player) && is_player(saved_trick_winner.value_or(0)) &&
           cards_left > 0 && std::ranges::all_of(saved_hands, has_as_many) && are_sides(saved_teams) &&
           std::ranges::all_of(saved_partners, are_players) &&
           std::ranges::all_of(suit_empty_players, are_players, &rulecraft::VoidMap::value_type::second) &&
           std::ranges::all_of(trick_history, is_whole) && is_within_deck(*this);
}

}  // namespace tessaly
