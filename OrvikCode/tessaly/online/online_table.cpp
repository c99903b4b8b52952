/*
 * Takes the user to an online table and away again. on_enter_table first gets a place from the
 * server, then gives up the old table, opens the channel and at last shows the screen on the UI
 * thread; a failure in the last two steps gives the seat back. table_ws stands for the channel
 * that is open and also tells which table it belongs to, so it must be read before close_channel
 * empties it. Requests to join come in through join_table_callback, which enters at once or waits
 * for a place.
 */
#include "OrvikCode/tessaly/online/online_table.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/course.h"
#include "OrvikCode/tessaly/online/place_wait.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// What the server gives to somebody who sits down.
struct Place {
    py::object table_id;
    // Empty if the answer names no readable seat; entering goes on without it.
    std::optional<int> seat_no;
};

std::string as_text(const py::object& value) { return py::str(value); }

void warn(const std::string& title, const std::string& message) {
    kit::on_ui_thread("warning", [=] { open_warning_popup(title, message); });
}

void warn_not_joined() { warn(tr("加入牌桌", "Join Table"), tr("无法加入牌桌.", "Unable to join table.")); }

// The general message stands unless the server's reason can be read as text.
void warn_not_created(const py::object& reason) {
    std::string message = tr("无法创建牌桌。", "Unable to create table.");
    kit::read(reason, message);
    warn(tr("创建牌桌", "Create Table"), message);
}

std::optional<int> seat_in(const py::dict& answer) {
    int seat = 0;
    return kit::read(answer.attr("get")("seat_no"), seat) ? std::optional(seat) : std::nullopt;
}

std::optional<Place> create_table(const py::object& together_list) {
    const py::dict answer = api_client.attr("create_game_table")(together_list);
    const py::object get = answer.attr("get"), table_id = get("table_id");
    // Only an explicit false is a refusal here. What a new table can't do without is its id, which
    // is checked next.
    if (get("ok").equal(py::bool_(false))) {
        kit::log_error("Failed to create table: " + as_text(get("error")));
        warn_not_created(get("error"));
        return {};
    }
    if (table_id.is_none()) {
        kit::log_error("Failed to get table_id from response: " + as_text(answer));
        warn_not_created(py::none());
        return {};
    }
    return Place{table_id, seat_in(answer)};
}

std::optional<Place> join_table(const py::object& table_id) {
    const py::dict answer = api_client.attr("join_game_table")("table_id"_a = table_id);
    // Stricter than for a new table: the id was known before, so nothing but a plain True shows
    // that the seat was given.
    if (!answer.attr("get")("ok").is(py::bool_(true))) {
        kit::log_warning("Failed to join table " + as_text(table_id) + ".");
        warn_not_joined();
        return {};
    }
    return Place{table_id, seat_in(answer)};
}

void close_channel() {
    if (!table_ws.is_none()) table_ws.attr("disconnect")();
    table_ws = py::none();
}

void open_channel(const py::object& table_id) {
    const py::module_ application = application_module();
    // The channel is stored before it is started, because handlers of its first events may already
    // look at table_ws.
    table_ws = application.attr("GameTableWebSocketManager")(
        "api_client"_a = api_client, "table_id"_a = table_id,
        "ws_path_tpl"_a = "/ws/gametable/" + as_text(table_id) + "/", "ping_interval"_a = 70,
        "on_status"_a = application.attr("on_table_ws_status"),
        "on_event"_a = application.attr("on_table_ws_event"));
    answer_over(table_ws);
    table_ws.attr("start")();
}

py::object running_app() { return kit::from("kivy.app", "App").attr("get_running_app")(); }

void show_online_table() {
    GameScreen::screen_switch(true);
    // Player 0 is the user, so only the three others get an empty seat.
    for (int player = 1; player < 4; ++player) post_face(empty_seat(player, my_seat_no.value_or(0)));
    show_table_buttons();
    // Rank and suit are set before the player is made, who is given the trump as it stands then.
    GameScreen::trump_rank = rulecraft::lead_rank;
    GameScreen::trump_suit = Suit::none;
    GameScreen::human_player = std::make_shared<HumanPlayer>(0, GameScreen::trump());
}

bool is_at_home() {
    return GameScreen::game_app.is(py::getattr(running_app(), "single_player_screen", py::none()));
}

// The seat was taken, but there is no table to sit at.
void undo_entering() {
    // Takes back in order what on_enter_table did: the seat and channel, the stay, then the
    // screen, unless the table at home is still the one shown.
    give_up_seat();
    end_stay();
    if (!is_at_home()) kit::guarded("Going back", show_single_player_table);
    warn_not_joined();
}

}  // namespace

void give_up_seat() {
    if (table_ws.is_none()) return;
    // Guarded, so that the channel is closed even if the server can't be told.
    kit::guarded("Leaving the table",
                 [] { api_client.attr("leave_game_table")("table_id"_a = table_ws.attr("table_id")); });
    close_channel();
}

void on_enter_table(const py::object& table_id, bool is_host, const py::object& together_list) {
    // Asked before anything is touched: if the server refuses, the user keeps the table where he
    // is.
    const std::optional<Place> place = is_host ? create_table(together_list) : join_table(table_id);
    if (!place) return;

    // Entering the same table again must only replace the channel. Someone at table 7 who joins 7
    // once more would otherwise give up the very seat that the server has just confirmed.
    const bool is_same_table = !table_ws.is_none() && place->table_id.equal(table_ws.attr("table_id"));
    if (my_seat_no && !is_same_table) give_up_seat();
    else close_channel();
    end_stay();
    begin_stay();
    my_seat_no = place->seat_no;
    is_table_host = is_host;
    table_seats = table_seats_default;
    // Events may arrive from now on, before the screen is there; their handlers go through
    // wait_for_table first.
    const bool is_connected = kit::guarded("Connecting to the table", [&] { open_channel(place->table_id); });
    kit::on_ui_thread("enter table", [is_connected] {
        if (!is_connected || !kit::guarded("Showing the table", show_online_table)) undo_entering();
        // Also after a failed entry, so that no event is left waiting for a table that won't come.
        let_events_come();
    });
}

void on_leave_table() {
    give_up_seat();
    end_stay();
    show_single_player_table();
}

void create_table_callback(const py::object& together_list) {
    // None or an empty list creates no table.
    if (py::bool_(together_list)) on_enter_table(py::none(), true, together_list);
}

// An answer without a source means that the host must still decide. With one, the user was invited
// already: "approved" takes him in at once, "waiting" lets him wait for a place, and another
// status only leaves the message.
void join_table_callback(const py::object& table_id) {
    const py::object get = api_client.attr("request_join_game_table")(table_id, params.nickname).attr("get");
    if (!py::bool_(get("ok"))) {
        return status_line(tr("请求提交失败，稍后再试。", "Failed to submit the request. Try again later."));
    }
    if (get("source").is_none()) {
        return status_line(tr("请求提交成功，等待牌桌管理员回复 ...",
                              "Request submitted successfully, waiting for table host to repond ..."));
    }
    status_line(tr("你已经在牌桌邀请名单上。", "You are already on the invitation list for the table."));
    const py::object status = get("status");
    if (status.equal(py::str("approved"))) on_enter_table(table_id);
    else if (status.equal(py::str("waiting"))) wait_for_place();
}

std::optional<int> seat_no_to_player_no(const SeatNo& seat_no) { return player_at(seat_no, my_seat_no); }

}  // namespace tessaly
