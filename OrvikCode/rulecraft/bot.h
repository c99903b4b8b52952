// The computer player.
#pragma once

#include "OrvikCode/rulecraft/context.h"

namespace rulecraft {

// The cards that a computer player in this seat plays on the trick so far; an empty trick is led.
// The hand keeps them: taking them out is the caller's. Throws std::out_of_range for an empty hand that
// leads.
Cards bot_play(const Seat& seat, const Trick& trick);

// The steps of the above.

// By fixed rules: aces with their kings, tractors, pairs, high cards, suits that everybody else is out of.
Cards choose_lead(const Seat& seat);

// Whether a partner's lead can be left to win.
bool lead_strong_cards(const Seat& seat, CardSpan cards);

// The trick as the seat sees it; everything but the obligation and the partner's strength.
struct Situation {
    FollowContext context;
    bool not_to_beat = false;  // a partner's play should be left to win
};
Situation look_at_trick(const Seat& seat, const Trick& trick);

// Answers a flush by rules of its own.
Cards answer_flush(const Seat& seat, const Situation& situation);

// Completes the context of any other follow; answers the cards from which it is made.
Cards look_at_hand(const Seat& seat, FollowContext& context);
Cards choose_follow(const Seat& seat, const FollowContext& context, CardSpan candidate);

}  // namespace rulecraft
