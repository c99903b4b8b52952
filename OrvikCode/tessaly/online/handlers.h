// What the table does when the server reports something. Handlers run on the thread of their channel, as a
// worker of the current round: they may rest(), and what they show is dropped once the table has been left.
#pragma once

#include <map>
#include <optional>
#include <string_view>

#include "OrvikCode/tessaly/online/course.h"
#include "OrvikCode/tessaly/online/event_data.h"

namespace tessaly {

struct Handler {
    void (*follow)(const EventData&);
    std::optional<Phase> phase = {};  // of the round, which the event tells of
};
using Handlers = std::map<std::string_view, Handler>;

// By the event's name.
extern const Handlers table_handlers;  // what every seat is told
extern const Handlers own_handlers;    // what only this user is told

// Who sits at the table, and what they say.
void table_state(const EventData& event);
void seat_update(const EventData& event);
void table_dissolved(const EventData& event);
void game_state(const EventData& event);
void chat_message(const EventData& event);
void mute_message(const EventData& event);

// The course of a round.
void table_started(const EventData& event);
void table_not_ready(const EventData& event);
void game_crashed(const EventData& event);
void round_ended(const EventData& event);
void deal_started(const EventData& event);
void card_called(const EventData& event);
void card_assigned(const EventData& event);
void deal_finished(const EventData& event);
void bottom_laid(const EventData& event);
void anti_called(const EventData& event);
void anti_call_waiting(const EventData& event);
void anti_call_none(const EventData& event);
void called_card_revealed(const EventData& event);
void trick_started(const EventData& event);
void card_played(const EventData& event);
void partner_revealed(const EventData& event);
void total_score(const EventData& event);
void seat_scores(const EventData& event);
void bottom_shown(const EventData& event);
void round_winner(const EventData& event);

// Invitations and requests.
void invitation(const EventData& event);
void invitation_declined(const EventData& event);
void join_request(const EventData& event);
void join_answer(const EventData& event);
void join_ready(const EventData& event);

// The user's own hand and turn.
void own_deal(const EventData& event);
void own_deal_finished(const EventData& event);
void own_bottom(const EventData& event);
void own_bottom_timeout(const EventData& event);
void own_anti_call_offer(const EventData& event);
void own_anti_call(const EventData& event);
void own_turn(const EventData& event);
void own_result(const EventData& event);

}  // namespace tessaly
