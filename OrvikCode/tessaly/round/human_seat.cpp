/*
 * Gets the cards for one trick from the local player or, in that player's place, from a computer
 * player. play opens the seat for a press of the Play button, and wait_for_choice then polls on
 * the worker until a press, auto-play, the time limit or a stop ends the wait. How the wait ended
 * decides whether player_choice or computer_choice supplies the cards. The table's buttons steer
 * this wait through the seat's events and is_auto_play.
 */
#include "OrvikCode/tessaly/round/human_seat.h"

#include "OrvikCode/rulecraft/bot.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/round_rules.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"
#include "kit/worker.h"

namespace tessaly {
namespace {

// 600 polls of 0.1 seconds make 60 seconds. The time a replay of tricks takes is not counted.
constexpr int THINKING_POLLS = 600;  // of a tenth of a second

// What a computer player would play in this seat.
Cards computer_choice(const HumanPlayer& seat, const Trick& trick) {
    // A snapshot, because computer_play lets the UI thread run while the bot thinks, and a click
    // could change the real seat. Fields not copied here keep their defaults, so anything more
    // that the bot should consider must be added.
    rulecraft::Seat stand_in(seat.player_id, seat.trump);
    stand_in.score = seat.score;
    stand_in.partner_id = seat.partner_id;
    stand_in.suit_empty_players = seat.suit_empty_players;
    stand_in.hand = seat.hand;
    return computer_play(stand_in, trick);
}

void prompt() { show_status(texts.play_message_0); }

// Answers whether the seat may go on waiting.
bool serve_history_request(HumanPlayer& seat, const Trick& trick) {
    lower_cards(seat);
    if (!replay_as_requested(trick) || !pause(2)) return false;
    prompt();
    // Cleared only after the replay, so that further presses during it do not start another one.
    seat.ready_to_show_trick_history.clear();
    return pause(3);
}

Cards play_after_time_out(const HumanPlayer& seat, const Trick& trick, bool is_multi) {
    show_status(texts.play_message_6);
    GameScreen::flush_msg = texts.play_message_6;  // it stays after the play
    kit::log_info("Thinking time is up, using auto play.");
    // Stays on for the following tricks too, until the player switches back.
    is_auto_play = true;
    Cards cards = computer_choice(seat, trick);
    disable({"history_button"});
    if (!is_multi) {
        enable({"auto_play_button"});
        set_on_table("auto_play_button", "text", texts.manual_button_text);
    }
    return cards;
}

// Answers whether the player has chosen; not, when auto-play is switched on or the time is up.
bool wait_for_choice(HumanPlayer& seat, const Trick& trick) {
    for (int polls = THINKING_POLLS; polls > 0 && !is_auto_play; --polls) {
        // The short wait bounds how late a stop, auto-play or a history request is noticed.
        seat.ready_to_play.wait(0.1);
        if (stopped() || !seat.is_asked()) break;
        if (seat.ready_to_show_trick_history.is_set() && !serve_history_request(seat, trick)) break;
    }
    // Asked afresh instead of remembered from the loop, so a press during the very last poll still
    // counts.
    return !seat.is_asked();
}

}  // namespace

Cards player_choice(HumanPlayer& seat) {
    // exchange resets the flag while reading it, so the forced cards are used for one play only.
    if (!std::exchange(seat.is_flush_failed, false)) return seat.selection();
    const Cards forced = std::exchange(seat.flush_failed_cards, {});
    kit::log_info("Player " + std::to_string(seat.player_id) +
                  " played flush failed cards: " + rulecraft::text(forced));
    return forced;
}

Cards computer_play(const rulecraft::Seat& seat, const Trick& trick) {
    // Covers the whole search, during which the UI thread can run.
    const kit::Unlocked ui_thread_goes_on;
    return rulecraft::bot_play(seat, trick);
}

bool replay_as_requested(const Trick& in_progress) {
    return GameScreen::replay_tricks(last_tricks(trick_history, num_tricks_chosen), in_progress);
}

Cards play(const std::shared_ptr<HumanPlayer>& seat, const Trick& trick, bool is_multi) {
    GameScreen::human_player = seat;
    GameScreen::trick_in_progress = trick;
    if (stopped()) return {};
    if (!seat->selected_cards.empty()) lower_cards(*seat);
    if (is_auto_play) {
        show_status("");
        return computer_choice(*seat, trick);
    }
    // Must come before the button is enabled; the other way round, a quick press would be wiped
    // out.
    seat->ready_to_play.clear();
    enable({"play_button"});
    prompt();
    const bool has_chosen = wait_for_choice(*seat, trick);
    if (stopped()) return {};
    if (has_chosen) return player_choice(*seat);
    seat->ready_to_play.set();  // from here on a press comes too late
    disable({"play_button"});
    // If auto-play is on here, the player switched it on during the wait; otherwise the time ran
    // out.
    return is_auto_play ? computer_choice(*seat, trick) : play_after_time_out(*seat, trick, is_multi);
}

void auto_play_toggle(const py::object& button) {
    const auto name = [](bool on) { return on ? "True" : "False"; };
    kit::log_info(std::string("Toggling auto play from ") + name(is_auto_play) + " to " +
                  name(!is_auto_play));
    is_auto_play = !is_auto_play;
    // The label names the mode that the next press leads to.
    button.attr("text") = is_auto_play ? texts.manual_button_text : texts.auto_button_text;
    // With auto-play on, play never reaches wait_for_choice, where history requests are served.
    GameScreen::root().attr("history_button").attr("disabled") = is_auto_play;
}

}  // namespace tessaly
