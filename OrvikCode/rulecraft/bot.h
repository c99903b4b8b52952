// The computer player.
#pragma once

#include "OrvikCode/rulecraft/context.h"

namespace rulecraft {

// The cards that a computer player in this seat plays on the trick so far; an empty trick is led.
// The hand keeps them: taking them out is the caller's. Throws std::out_of_range for an empty hand that
// leads.
Cards bot_play(const Seat& seat, const Trick& trick);

// The lead, by fixed rules: aces with their kings, tractors, pairs, high cards, suits that everybody else is
// out of. Nothing only for an empty hand.
Cards choose_lead(const Seat& seat);

// Whether a partner's lead is strong enough to be left to win.
bool lead_strong_cards(CardSpan cards, const Trump& trump);

// The trick as the seat sees it, before it has looked at what it must play.
struct Situation {
    FollowContext context;
    bool not_to_beat = false;  // a partner's play should be left to win
};
Situation look_at_trick(const Seat& seat, const Trick& trick);

// A flush is answered by rules of its own.
Cards answer_flush(const Seat& seat, const Situation& situation);

// Any other lead: the context is completed by what the hand can do; answers the cards to choose from.
Cards look_at_hand(const Seat& seat, FollowContext& context);
// The best complete legal play.
Cards choose_follow(const Seat& seat, const FollowContext& context, CardSpan candidate);

}  // namespace rulecraft
