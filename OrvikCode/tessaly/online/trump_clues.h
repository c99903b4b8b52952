// What may be trump when a counter-call was lost in an outage: whoever held both its cards could have made
// it, and under the right one each trick went to whom it belongs.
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
    void note_hands(const std::array<Cards, 4>& hands);
    void note_end(const Trick& trick);
    void note_leader(int leader);
    void note_outage() { may_lack_plays_ = true; }

    // Codes of a better counter-call than `call` that one of the others could have made.
    std::vector<Suit> better_calls(Suit call) const;
    bool could_be(const Trump& trump) const;

    bool may_lack_call = false;

  private:
    std::vector<Suit> pairs_;                 // the codes of which one of the others has held both cards
    std::vector<std::pair<Trick, int>> won_;  // with the winners
    Trick last_trick_;                        // until it is told who leads next
    bool may_lack_plays_ = false;             // since the last trick ended
};

}  // namespace tessaly
