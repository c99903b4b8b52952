/*
 * Works out from the events of both channels whether the round has moved on, started anew or gone
 * silent. round_is_at compares each phase with what the same channel told last, then with the
 * furthest phase reached by either, and ends a step or begins a round accordingly. Where an end
 * may have been missed, a delayed check ends the round or the deal unless times_told has changed
 * meanwhile. The buttons are shown again after such changes, since they depend on this state.
 */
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

namespace tessaly {
namespace {

bool is_round_on = false;
unsigned times_told = 0;  // that it runs

struct Told {
    Phase phase = Phase::over;
    bool may_lack_some = false;  // since then
};
Told last_told[2];
Told& told_by(Teller teller) { return last_told[static_cast<int>(teller)]; }

// The furthest that either channel has told, while last_told keeps them apart. Only begin_round
// can take it back.
Phase reached = Phase::over;
bool is_deal_silent = false;  // no card has come since an outage: all are dealt

// Seconds of silence after which the round has ended: since the table was connected, and while somebody may
// think about the last trick. And those after which the deal has.
constexpr double until_it_runs = 2, until_it_ends = 65, until_all_are_dealt = 4;

}  // namespace

bool is_round_running() { return is_round_on; }
bool is_dealing() { return is_round_on && reached == Phase::deal && !is_deal_silent; }

void begin_round(Phase phase) {
    reset_round();
    GameScreen::host_partner.reset();
    GameScreen::trump_suit = GameScreen::called_suit = Suit::none;
    GameScreen::is_baguo = false;
    next_result_counts();
    round_sheet = {};
    round_sheet.may_lack_news = phase != Phase::deal;
    if (const auto seat = GameScreen::human_player) seat->last_call = Suit::none;
    forget_question();
    // Both channels start afresh. If the table tells of the new deal while the user's channel
    // still stood at tricks, the first "card.dealt" would otherwise look like a step back and
    // begin a second round.
    last_told[0] = last_told[1] = {Phase::deal};
    reached = phase;
    round_begins();
    post_for_round("clear table", [] {
        GameScreen::clear_host_label(true);
        GameScreen::clear_trick_display();
    });
    show_bottom(bottom_face_down);
}

void round_is_at(Phase phase, Teller teller) {
    if (!is_at_table()) return;
    Told& told = told_by(teller);
    // From tricks back to deal is a new round in any case. From tricks back to bottom is one only
    // after an outage, when the deal between may have been lost; without an outage it is just a
    // late event.
    if (phase < told.phase && (phase == Phase::deal || told.may_lack_some)) begin_round(phase);
    told = {phase};
    ++times_told;
    if (std::exchange(is_deal_silent, false)) show_table_buttons();
    // end_round leaves `reached` as it was, so a round ended for its silence can be taken up again
    // here. After round_is_over it stands at over, and this doesn't apply.
    if (!is_round_on && reached < Phase::over) round_begins();  // it was taken for ended
    // An event from the slower channel ends nothing: once the bottom is reached, a card told at
    // the deal leaves the step as it is.
    if (phase <= reached) return;
    reached = phase;
    end_step();
    stop_deal_sound();
    show_table_buttons();
}

bool is_round_in_tricks() { return reached >= Phase::tricks; }

void round_begins() {
    is_round_on = true;
    ++times_told;
    show_table_buttons();
}

namespace {

void put_round_away() {
    is_round_on = false;
    forget_question();
    stop_deal_sound();
    show_whose_turn({});
    show_table_buttons();
}

// Unless something is told of the round meanwhile.
void post_for_silence(void (*work)(), double seconds) {
    // The count is copied now and compared when the time is up, so a single event in between makes
    // the check do nothing.
    post_for_stay(
        "silence",
        [work, told = times_told] {
            if (is_round_on && told == times_told) work();
        },
        seconds);
}

void end_round() {
    expect_result();
    put_round_away();
    show_news(round_end_text(""));
    clear_tricks(0.5);
}

void end_deal() {
    is_deal_silent = true;
    forget_question();
    stop_deal_sound();
    show_news("");
    show_table_buttons();
}

}  // namespace

void round_is_over() {
    // With both channels at over, the next deal told by either is a step back and so begins a new
    // round.
    last_told[0] = last_told[1] = {reached = Phase::over};
    put_round_away();
}

void is_heard_again(Teller teller) {
    told_by(teller).may_lack_some = true;
    expect_repetition();
}

void look_for_round() {
    if (is_round_on && told_by(Teller::table).may_lack_some) post_for_silence(end_round, until_it_runs);
}

void round_still_runs() {
    // Raises times_told before the checks below copy it, so checks posted earlier lapse.
    round_begins();
    if (is_dealing()) post_for_silence(end_deal, until_all_are_dealt);
    if (round_sheet.outcome(GameScreen::trump())) post_for_silence(end_round, until_it_ends);
}

void show_table_buttons() {
    post_for_stay("table's buttons", [] {
        if (!is_at_table()) return;  // not yet: entering it shows them
        const py::object table = GameScreen::root();
        table.attr("start_button").attr("disabled") = !is_table_host || is_round_on;
        table.attr("mute_button").attr("disabled") = !is_table_host;
        table.attr("leave_button").attr("disabled") = is_dealing() && is_table_connected;
    });
}

}  // namespace tessaly
