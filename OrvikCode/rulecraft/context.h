// Everything a computer player has worked out about a trick before it chooses its follow.
#pragma once

#include "OrvikCode/rulecraft/follow.h"
#include "OrvikCode/rulecraft/seat.h"

namespace rulecraft {

struct FollowContext {
    Trick trick;
    int lead_player = 0;
    Cards lead_cards;
    Pattern lead_pattern = Pattern::invalid;
    Suit lead_suit = Suit::none;
    int required_count = 0;
    Holding matched_suit = Holding::none;
    int matched_pattern = 0;
    int current_winner = 0;
    Cards current_winner_cards;
    int current_trick_score = 0;
    bool is_last_player = false;
    bool partner_is_strong = false;  // a partner is winning and likely to keep the trick
    bool partner_is_lead = false;
    bool has_strong_lead = false;  // winning the lead is worth something
    bool must_beat = false;        // this trick would carry the attackers to the points that decide the round
};

}  // namespace rulecraft
