#include "OrvikCode/tessaly/online/course.h"

#include <utility>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/results.h"
#include "OrvikCode/tessaly/online/round_sheet.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/online/table_texts.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/round_record.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/table/turn.h"

namespace tessaly {
namespace {

bool is_round_on = false;
bool is_round_told = true;  // since the table was last connected

struct Told {
    Phase phase = Phase::over;
    bool may_lack_some = false;  // since then
};
Told last_told[2];
Told& told_by(Teller teller) { return last_told[static_cast<int>(teller)]; }

Phase reached = Phase::over;

// Seconds of silence after which it has ended: since the table was connected, and since the last trick.
constexpr double until_it_runs = 2, until_it_ends = 10;

}  // namespace

void begin_round() {
    reset_round();
    GameScreen::host_partner.reset();
    GameScreen::trump_suit = GameScreen::called_suit = Suit::none;
    GameScreen::is_baguo = false;
    next_result_counts();
    round_sheet = {};
    if (const auto& seat = GameScreen::human_player) {
        seat->last_call = Suit::none;
        seat->ready_to_play.set();  // taps on the hand wait until there is something to choose
    }
    end_any_step();
    last_told[0] = last_told[1] = {reached = Phase::deal};
    round_begins();
    post_for_round("clear table", [] {
        GameScreen::clear_host_label(true);
        GameScreen::clear_trick_display();
    });
    show_bottom(bottom_face_down);
}

namespace {

void leave_behind(Phase before, Phase now) {
    if (before == Phase::deal) {
        end_step(Step::call);
        stop_deal_sound();
        enable({"leave_button"});
        disable_calling_buttons();
    }
    if (before < Phase::tricks && now >= Phase::tricks) {
        if (end_step(Step::bottom)) hideshow_assign_button(true);
        end_step(Step::anti_call);
        disable_calling_buttons();
    }
}

void round_has_ended_unseen() {
    expect_result();
    round_is_over();
    show_status(round_end_text(""));
    clear_tricks(0.5);
}

}  // namespace

void round_is_at(Phase phase, Teller teller) {
    if (!is_at_table()) return;
    Told& told = told_by(teller);
    if (phase < told.phase && (phase == Phase::deal || told.may_lack_some)) begin_round();
    told = {phase};
    if (teller == Teller::table) is_round_told = true;
    if (phase > reached) leave_behind(std::exchange(reached, phase), phase);
}

bool is_round_in_tricks() { return reached >= Phase::tricks; }

void round_begins() {
    is_round_on = is_round_told = true;
    show_manager_buttons();
}

void forget_round() {
    is_round_on = false;
    last_told[0] = last_told[1] = {reached = Phase::over};
    end_any_step();
    stop_deal_sound();
}

void round_is_over() {
    forget_round();
    enable({"leave_button"});
    disable_calling_buttons();
    hideshow_assign_button(true);
    show_turn({});
    show_manager_buttons();
}

void is_heard_again(Teller teller) {
    Told& told = told_by(teller);
    told.may_lack_some = true;
    if (teller == Teller::user) return;
    is_round_told = false;
    if (told.phase < Phase::tricks) round_sheet.trump_clues.may_lack_call = true;
}

namespace {

void listen_for_round(double seconds) {
    if (!is_round_on || is_round_told) return;
    post_for_stay(
        "look for the round",
        [] {
            if (is_round_on && !is_round_told) round_has_ended_unseen();
        },
        seconds);
}

}  // namespace

void look_for_round() { listen_for_round(until_it_runs); }

void round_still_runs() {
    round_begins();
    if (!round_sheet.outcome(GameScreen::trump())) return;
    is_round_told = false;
    listen_for_round(until_it_ends);
}

void show_manager_buttons() {
    post_for_stay("manager's buttons", [] {
        if (!is_at_table()) return;  // not yet: entering it shows them
        const py::object table = GameScreen::root();
        table.attr("start_button").attr("disabled") = !is_table_host || is_round_on;
        table.attr("mute_button").attr("disabled") = !is_table_host;
    });
}

}  // namespace tessaly
