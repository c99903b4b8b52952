// What has to be right in a saved game before anybody plays on with it. The file comes from outside.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "OrvikCode/rulecraft/seat.h"

namespace tessaly {

using rulecraft::Card;
using rulecraft::Cards;
using rulecraft::Suit;
using rulecraft::Trick;

// A copy of those entries of a saved game that are checked, apart from the variables of the
// running round. The defaults describe no playable round: the host is missing and the hands are
// empty.
struct SavedRound {
    Suit called_suit = Suit::none, trump_suit = Suit::none;
    std::optional<int> host_player, saved_trick_winner;
    Cards bottom_cards;
    std::array<Cards, 4> saved_hands;
    std::array<std::vector<int>, 4> saved_partners;
    std::array<std::vector<int>, 2> saved_teams;
    std::vector<Trick> trick_history;
    rulecraft::VoidMap suit_empty_players;

    // Lists the members once for whoever walks over them by name. `Self` is deduced, so the same
    // list serves for filling a record and for reading a const one. The names must equal the keys
    // that `round_record` writes.
    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("called_suit", self.called_suit);
        f("trump_suit", self.trump_suit);
        f("host_player", self.host_player);
        f("saved_trick_winner", self.saved_trick_winner);
        f("bottom_cards", self.bottom_cards);
        f("saved_hands", self.saved_hands);
        f("saved_partners", self.saved_partners);
        f("saved_teams", self.saved_teams);
        f("trick_history", self.trick_history);
        f("suit_empty_players", self.suit_empty_players);
    }

    bool is_playable() const;
};

}  // namespace tessaly
