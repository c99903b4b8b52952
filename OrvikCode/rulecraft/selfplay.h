// Whole rounds between four computer players, by simplified rules: opposite seats play together, nobody calls
// during the deal, and the bottom counts once.
#pragma once

#include <functional>

#include "OrvikCode/rulecraft/bot.h"

namespace rulecraft {

// A random number from 0 up to, not including, the one given.
using Random = std::function<int(int)>;

struct Deal {
    std::vector<Cards> hands;
    Cards bottom;
};
// Shuffles the deck and deals four hands of 25; the rest is the bottom.
Deal deal_cards(Cards& deck, const Random& random);

class Player {
  public:
    virtual ~Player() = default;
    virtual Cards hand() const = 0;
    virtual void set_hand(Cards hand) = 0;
    virtual Cards play(const Trick& trick) = 0;
};

class BotPlayer : public Player {
  public:
    BotPlayer(int id, const Trump& trump) : seat(id, trump) {}
    Cards hand() const override { return seat.hand; }
    void set_hand(Cards hand) override { seat.hand = std::move(hand); }
    Cards play(const Trick& trick) override { return bot_play(seat, trick); }

    Seat seat;
};

// Plays a dealt round and answers the attackers' points. The starting player leads and defends with the seat
// opposite.
int simulate_round(std::span<Player* const> players, const Trump& trump, int starting_player,
                   CardSpan bottom_cards, int bottom_owner);

void play_game(int rounds, const Random& random);

}  // namespace rulecraft
