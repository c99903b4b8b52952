// The events of both channels to the game server, on their way to their handlers.
#include "OrvikCode/tessaly/online/channels.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/handlers.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/round_sheet.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

// An entry without a phase, such as a chat message, leaves the course of the round alone. The
// phase is the one that holds once the event has happened: after "deal.finished" the round is at
// the bottom.
const Handlers table_handlers = {
    {"game.crashed", {game_crashed, Phase::over}},
    {"table.chat_message", {chat_message}},
    {"table.mute_message", {mute_message}},
    {"table.started", {table_started}},
    {"table.not_ready", {table_not_ready}},
    {"round.ended", {round_ended, Phase::over}},
    {"deal.started", {deal_started, Phase::deal}},
    {"card.called", {card_called, Phase::deal}},
    {"card.assigned", {card_assigned, Phase::deal}},
    {"deal.finished", {deal_finished, Phase::bottom}},
    {"card.bottom", {bottom_laid, Phase::anti_calls}},
    {"anti_call.called", {anti_called, Phase::anti_calls}},
    {"anti_call.waiting", {anti_call_waiting, Phase::anti_calls}},
    {"anti_call.none", {anti_call_none, Phase::anti_calls}},
    {"called_card.reveal", {called_card_revealed, Phase::tricks}},
    {"trick.started", {trick_started, Phase::tricks}},
    {"card.played", {card_played, Phase::tricks}},
    {"partner.revealed", {partner_revealed, Phase::tricks}},
    {"score.total", {total_score, Phase::tricks}},
    {"score.update", {seat_scores, Phase::tricks}},
    {"show.bottom", {bottom_shown, Phase::tricks}},
    {"round.winner", {round_winner, Phase::over}},
};

// Some names also stand in table_handlers with another handler, and "card.bottom" with another
// phase: told to all it means anti_calls, told to this user it means bottom. So the two maps can't
// be merged.
const Handlers own_handlers = {
    {"table.invite", {invitation}},
    {"invite.declined", {invitation_declined}},
    {"table.join_request", {join_request}},
    {"table.join_request_result", {join_answer}},
    {"table.join_request_ready", {join_ready}},
    {"card.dealt", {own_deal, Phase::deal}},
    {"deal.finished", {own_deal_finished, Phase::bottom}},
    {"card.bottom", {own_bottom, Phase::bottom}},
    {"bottom.timeout", {own_bottom_timeout, Phase::bottom}},
    {"anti_call.calling", {own_anti_call_offer, Phase::anti_calls}},
    {"anti_call.called", {own_anti_call, Phase::anti_calls}},
    {"card.play", {own_turn, Phase::tricks}},
    {"round.result", {own_result}},
};

namespace {

// What the table channel sends besides notices.
const Handlers table_messages = {
    {"table_state", {table_state}},
    {"table_seat_update", {seat_update}},
    {"table_dissolved", {table_dissolved}},
    {"game_state", {game_state}},
};

// A map, or an object with these attributes.
py::object part(const py::object& event, const char* name) {
    // Either way a part that is absent comes back as None, and the caller need not know which form
    // it got.
    return py::isinstance<py::dict>(event) ? event.attr("get")(name) : py::getattr(event, name, py::none());
}

// Takes one event to its handler. A name that the map lacks is ignored, and nothing thrown by a
// handler gets out to the channel, so one bad event doesn't keep the next from being followed.
void follow(Teller teller, const Handlers& handlers, const std::string& name, const py::object& data) {
    const auto found = handlers.find(name);
    if (found == handlers.end()) return;
    const Handler& handler = found->second;
    try {
        // This has to come before the work is tied to the current round: round_is_at may begin a
        // new one, and the handler belongs to that.
        if (handler.phase) round_is_at(*handler.phase, teller);
        const ForCurrentRound work;
        handler.follow(EventData(data.cast<py::dict>()));
    } catch (const RoundStopped&) {
        // The table was left meanwhile.
    } catch (...) {
        kit::log_exception("Passed over the table event " + name);
    }
}

// Finds the name under which an event is filed. With type "notify" it is the "event" field within
// the data, so "card.played" is looked up among the notices. Otherwise the type is the name, as
// with "game_state", and is looked up among the messages. An event whose data is no map is
// dropped.
void hand_over(Teller teller, const py::object& event, const Handlers& notices, const Handlers& messages) {
    const py::object data = part(event, "data");
    if (!py::isinstance<py::dict>(data)) return;
    std::string type, name;
    kit::read(part(event, "type"), type);
    if (type != "notify") return follow(teller, messages, type, data);
    kit::read(data.attr("get")("event"), name);
    follow(teller, notices, name, data);
}

}  // namespace

void on_table_ws_status(const py::object& status) {
    if (!wait_for_table()) return;
    is_table_connected = py::str("connected").equal(status);
    // The leave button depends on is_table_connected, so this must follow the assignment: a user
    // cut off during the deal may then leave.
    show_table_buttons();
    // From here on only "disconnected" and "refused" are left. Both count as an outage, but a
    // refusal also costs the seat.
    if (is_table_connected) return is_heard_again(Teller::table);
    table_falls_silent();
    may_have_left_unseen = true;
    round_sheet.note_outage();
    if (py::str("refused").equal(status)) {
        return lose_seat(tr("牌桌已不存在，或您的座位已被取消。",
                            "The table is closed, or your seat there was given up."));
    }
    stop_deal_sound();
}

void on_ws_status(const py::object& status) {
    // Whatever is not "connected" puts the session in doubt; only "refused" ends the sign-in.
    is_session_in_doubt = !py::str("connected").equal(status);
    if (!is_session_in_doubt) is_heard_again(Teller::user);
    else if (py::str("refused").equal(status)) on_sign_in_lost();
}

void on_table_ws_event(const py::object& event) {
    if (wait_for_table()) hand_over(Teller::table, event, table_handlers, table_messages);
}

void on_ws_event(const py::object& event) {
    // The result is not asked, unlike for the table's own channel: invitations and answers to join
    // requests also reach a user who sits nowhere. With no messages passed along, only a "notify"
    // can find a handler.
    wait_for_table();
    hand_over(Teller::user, event, own_handlers, {});
}

}  // namespace tessaly
