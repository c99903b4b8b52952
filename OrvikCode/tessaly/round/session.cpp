/*
 * Begins, saves and loads games at the press of a button. Saving writes the record kept by the
 * running round to the device and then tells the server its id and score. Loading goes the other
 * way in two steps: load_game checks the local record, then start_load_game compares it with the
 * server's entry, restores the round and starts the worker that a new game uses too. The running
 * round is cleared only once these checks have passed, so a refused load leaves it alone.
 */
#include "OrvikCode/tessaly/round/session.h"

#include <algorithm>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/round_record.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr std::size_t TOO_LATE_TO_SAVE = 8;  // cards left in the hand
constexpr int HIGHEST_SAVED_SCORE = 200;

py::object local_store(const char* operation) { return kit::from("OrvikCode.diskkeep", operation); }

// New and loaded games both end here. The worker is given no hint which it is, so the shared state
// must be cleared or restored before this call.
void start_round() {
    finish_card_pictures();
    start_round_worker("round", [] { play_game_with_gui(); });
}

void refuse_to_save(const char* chn, const char* eng) {
    warn_soon(tr("保存游戏", "Save Game"), tr(chn, eng));
}

// What may be loaded: the same game that the server has, and not too often.
struct ServerRecord {
    std::string game_state_id;
    int game_state_load_count = 0;
    int game_state_total_scores = 0;

    // Self is deduced, so a single list of names serves both a const record and one being filled
    // in.
    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("game_state_id", self.game_state_id);
        f("game_state_load_count", self.game_state_load_count);
        f("game_state_total_scores", self.game_state_total_scores);
    }
};

// Returns an empty string if the record has no id; saving turns that into None for the server.
std::string state_id(const py::dict& record) {
    std::string id;
    if (record.contains("game_state_id")) kit::read(record["game_state_id"], id);
    return id;
}

void refuse_to_load(int load_count) {
    const std::string times = std::to_string(load_count - 1);
    warn_soon(tr("无法载入存档", "Cannot Load Saved Game"),
              tr("存档资料已被载入（", "The saved game state has been loaded ") + times +
                  tr("次），无法再载入。", " times, \nand cannot be loaded again."));
}

}  // namespace

void start_new_game() {
    kit::log_info("==== Starting a new game ... ====");
    kit::pause(0.3);
    clear_game_state();
    GameScreen::clear_host_label();
    hideshow_assign_button(true);
    kit::log_info("Cleared previous game state.");
    start_round();
}

// Starts no local worker: the server is asked to start the game. The connection is checked first
// because the table id is read from it.
void start_new_game_multiplayer() {
    kit::log_info("==== Starting playing with friends ... ====");
    if (table_ws.is_none() || !is_table_connected) {
        return status_line(
            tr("需要牌桌的服务器链接才能开始游戏。", "Need Table's server connection to start a new game."));
    }
    if (table_ws.attr("table_id").is_none()) {
        return status_line(tr("需要牌桌号才能开始游戏。", "Need Table ID to start a new game."));
    }
    clear_game_state();
    GameScreen::clear_host_label(true);
    table_ws.attr("start_game")();
}

void save_game_state_local() {
    // The player is tested here because the next check reads its hand.
    if (GameScreen::game_state.is_none() || !GameScreen::human_player) {
        kit::log_warning("No game state to save.");
        return refuse_to_save("没有游戏状态需要保存。", "No game state to save.");
    }
    // With 8 cards left saving is refused, with 9 it is still possible.
    if (GameScreen::human_player->hand.size() <= TOO_LATE_TO_SAVE) {
        return refuse_to_save("这一局马上结束了，没有必要保存游戏状态。",
                              "This round is almost done, no need to save game.");
    }
    if (!is_connected()) {
        return refuse_to_save("没有网络连接，无法保存游戏状态。",
                              "No network connection, unable to save game state.");
    }
    kit::log_info("Saving game state locally");
    // The round may go on while the server is asked: everything that belongs together is taken now.
    const py::dict record = GameScreen::game_state;
    // The server is never sent more than 200: a total of 215 goes out as 200.
    const int score = std::min(GameScreen::total_attack_score, HIGHEST_SAVED_SCORE);
    const std::string id = state_id(record);
    // Only a returned False counts as failure, not None. The device comes first, so that the
    // server does not learn of a record that could not be stored here.
    if (local_store("save_game_state")(record).is(py::bool_(false))) {
        return refuse_to_save("无法在本设备上保存游戏状态。", "The game could not be saved on this device.");
    }
    // A fresh save starts with a load count of zero.
    api_client.attr("update_game_state")(
        "game_state_id"_a = id.empty() ? py::object(py::none()) : py::str(id), "load_count"_a = 0,
        "game_state_total_score"_a = score);
}

void load_game() {
    kit::log_info("Loading saved game state...");
    const py::object saved_state = local_store("load_game_state")();
    // The type is tested first, so is_playable_record only ever gets a dict.
    if (!py::isinstance<py::dict>(saved_state) || !is_playable_record(saved_state)) {
        return status_line(tr("没有存档资料.", "No saved game state found."));
    }
    if (!IS_LOGGED_IN) return status_line(tr("请先登入账号.", "Please log in first."));
    status_line(tr("验证存档资料...", "Verifying saved game state..."));
    // The server is asked a moment later, which lets the status line above appear before the
    // request. The lambda keeps its own reference to the record.
    kit::post(
        "load game", [saved = py::dict(saved_state)] { start_load_game(saved); }, 0.1);
}

void start_load_game(const py::dict& saved_state) {
    const py::object answer = api_client.attr("get_game_state")();
    if (!py::isinstance<py::dict>(answer)) {
        return status_line(tr("无法获取存档资料.", "Cannot retrieve saved game state."));
    }
    ServerRecord server;
    kit::read_record(answer.cast<py::dict>(), server);
    if (server.game_state_id != state_id(saved_state)) {
        return status_line(tr("存档资料不匹配.", "Game state does not match the saved one."));
    }
    const int load_count = server.game_state_load_count;
    kit::log_info("Saved game state has been loaded " + std::to_string(load_count) +
                  " times, max load count is " + std::to_string(MAX_LOAD_COUNT) + ".");
    // A count of exactly MAX_LOAD_COUNT + 20 may still be loaded; one more is refused.
    if (load_count > MAX_LOAD_COUNT + 20) return refuse_to_load(load_count);

    // The text shows one less than the stored count, so 3 reads as 2. The lower bound keeps a
    // fresh save, with count 0, from showing -1.
    status_line(tr("存档资料已被载入（", "The saved game state has been loaded ") +
                std::to_string(std::max(load_count - 1, 0)) + tr("次。", " times."));
    // Counted before the round is restored, so the attempt counts even if restoring fails.
    api_client.attr("update_game_state")("load_count"_a = load_count + 1);
    // Clearing must come before restoring, or it would wipe what was just loaded.
    clear_game_state();
    restore_round(saved_state);
    // The server's score is set last and so wins over any score that restore_round may have put
    // there.
    GameScreen::total_attack_score = server.game_state_total_scores;
    hideshow_assign_button(true);
    enable({"new_button"});
    post_for_round("resume", start_round, 0.5);
}

}  // namespace tessaly
