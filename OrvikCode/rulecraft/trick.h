// Who takes a trick, and what it counts.
#pragma once

#include "OrvikCode/rulecraft/patterns.h"

namespace rulecraft {

struct Played {
    int player;
    Cards cards;
    bool operator==(const Played&) const = default;
};
// In playing order, the lead first.
using Trick = std::vector<Played>;

// Of equal plays the earlier one wins. Throws std::out_of_range without a lead.
int get_winner(const Trick& trick, const Trump& trump);

int calculate_score(const Trick& trick);

// The bottom counts double for each card led in the last trick.
int calculate_total_score(int table_score, int bottom_score, int last_trick_length);

// The best play so far: what a further play has to beat.
class Standing {
  public:
    Standing(const Trick& trick, const Trump& trump);

    int winner() const { return winner_; }
    const Lead& lead() const { return lead_; }
    bool is_beaten_by(CardSpan play) const {
        return lead_.is_answered_by(play) && lead_.value_of(play) > value_;
    }

  private:
    Lead lead_;
    int winner_;
    int value_;
};

}  // namespace rulecraft
