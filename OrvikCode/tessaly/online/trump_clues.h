// What may be trump when calls were lost in an outage. Whoever held both cards of a counter-call could have
// made it; and only under the right trump has everybody followed suit, and has each trick gone to whom it
// belongs.
#pragma once

#include <array>
#include <utility>
#include <vector>

#include "OrvikCode/rulecraft/trick.h"

namespace tessaly {

using rulecraft::Card;
using rulecraft::Cards;
using rulecraft::Suit;
using rulecraft::Trick;
using rulecraft::Trump;

// Players go by their numbers, 0 being the local one.
class TrumpClues {
  public:
    // What the players held before they played into the trick.
    void note_hands(const std::array<Cards, 4>& hands, const Trick& trick);
    void note_end(const Trick& trick);
    void note_leader(int leader);
    void note_outage() { may_lack_plays_ = true; }

    // Codes of a better counter-call than `call` that one of the others could have made. Black jokers and red
    // ones make the same trump: of these there is one at most.
    std::vector<Suit> better_calls(Suit call) const;
    bool could_be(const Trump& trump) const;

  private:
    struct Follow {
        Cards hand;
        Trick trick;  // the player's own cards come last
    };

    std::vector<Suit> pairs_;  // the codes of which one of the others has held both cards
    std::vector<Follow> follows_;
    std::vector<std::pair<Trick, int>> won_;  // with the winners
    Trick last_trick_;                        // until it is told who leads next
    bool may_lack_plays_ = false;             // since the last trick ended
};

}  // namespace tessaly
