// The events of both channels to the game server, on their way to their handlers.
#include "OrvikCode/tessaly/online/channels.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/handlers.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

const Handlers table_handlers = {
    {"game.crashed", game_crashed},
    {"table.chat_message", chat_message},
    {"table.mute_message", mute_message},
    {"table.started", table_started},
    {"table.not_ready", table_not_ready},
    {"round.ended", round_ended},
    {"deal.started", deal_started},
    {"card.called", card_called},
    {"card.assigned", card_assigned},
    {"deal.finished", deal_finished},
    {"card.bottom", bottom_laid},
    {"anti_call.called", anti_called},
    {"anti_call.waiting", anti_call_waiting},
    {"anti_call.none", anti_call_none},
    {"called_card.reveal", called_card_revealed},
    {"trick.started", trick_started},
    {"card.played", card_played},
    {"partner.revealed", partner_revealed},
    {"score.total", total_score},
    {"score.update", seat_scores},
    {"show.bottom", bottom_shown},
    {"round.winner", round_winner},
};

const Handlers own_handlers = {
    {"table.invite", invitation},
    {"invite.declined", invitation_declined},
    {"table.join_request", join_request},
    {"table.join_request_result", join_answer},
    {"table.join_request_ready", join_ready},
    {"card.dealt", own_deal},
    {"deal.finished", own_deal_finished},
    {"card.bottom", own_bottom},
    {"bottom.timeout", own_bottom_timeout},
    {"anti_call.calling", own_anti_call_offer},
    {"anti_call.called", own_anti_call},
    {"card.play", own_turn},
    {"round.result", own_result},
};

namespace {

// What the table channel sends besides notices.
const Handlers table_messages = {
    {"table_state", table_state},
    {"table_seat_update", seat_update},
    {"table_dissolved", table_dissolved},
};

// A map, or an object with these attributes.
py::object part(const py::object& event, const char* name) {
    return py::isinstance<py::dict>(event) ? event.attr("get")(name) : py::getattr(event, name, py::none());
}

void follow(const Handlers& handlers, const std::string& name, const py::object& data) {
    const auto handler = handlers.find(name);
    if (handler == handlers.end()) return;
    try {
        const ForCurrentRound work;
        handler->second(EventData(data.cast<py::dict>()));
    } catch (const RoundStopped&) {
        // The table was left meanwhile.
    } catch (...) {
        kit::log_exception("Passed over the table event " + name);
    }
}

void hand_over(const py::object& event, const Handlers& notices, const Handlers& messages) {
    const py::object data = part(event, "data");
    if (!py::isinstance<py::dict>(data)) return;
    std::string type, name;
    kit::read(part(event, "type"), type);
    if (type != "notify") return follow(messages, type, data);
    kit::read(data.attr("get")("event"), name);
    follow(notices, name, data);
}

}  // namespace

void on_table_ws_status(const py::object& status) {
    if (!wait_for_table()) return;
    is_table_connected = py::str("connected").equal(status);
    if (is_table_connected) return;
    table_falls_silent();
    if (py::str("refused").equal(status)) {
        return lose_seat(tr("牌桌已不存在，或您的座位已被取消。",
                            "The table is closed, or your seat there was given up."));
    }
    // Nobody is kept at a table that can't be reached, in the middle of a deal or not.
    stop_deal_sound();
    enable({"leave_button"});
}

void on_ws_status(const py::object& status) {
    if (!py::str("refused").equal(status)) return;
    kit::post("sign-in refused", [] {
        status_line(tr("服务器不再接受此次登录，请重新登录。",
                       "The server no longer accepts this sign-in. Please sign in again."));
    });
}

void on_table_ws_event(const py::object& event) {
    if (wait_for_table()) hand_over(event, table_handlers, table_messages);
}

void on_ws_event(const py::object& event) {
    wait_for_table();
    hand_over(event, own_handlers, {});
}

}  // namespace tessaly
