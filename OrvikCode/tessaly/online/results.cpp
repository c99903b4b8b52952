/*
 * Sees to it that a finished round enters the user's records once, whichever way its result
 * arrives. The server's result goes through take_result; expect_result works one out from the
 * round sheet and offers it ten seconds later. Both set the same shared flag, and only the first
 * to do so reaches on_round_results. There a worker thread updates the records, shows them and
 * uploads them.
 */
#include "OrvikCode/tessaly/online/results.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/course.h"
#include "OrvikCode/tessaly/online/round_sheet.h"
#include "OrvikCode/tessaly/online/seats.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/records/records_popup.h"
#include "OrvikCode/tessaly/records/update_records.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/ui_thread.h"
#include "kit/worker.h"

namespace tessaly {
namespace {

constexpr double longest_wait = 10;  // seconds for a result

// Of the round in progress, and of the one before: its result can come late.
std::shared_ptr<bool> is_counted = std::make_shared<bool>(false), was_last_counted = is_counted;

int people_at_table() {
    return static_cast<int>(
        std::ranges::count_if(table_seats, [](const auto& seat) { return is_taken(seat.second); }));
}

}  // namespace

// A new flag is made instead of clearing the old one, as delayed work may still hold that one for
// its own round.
void next_result_counts() { was_last_counted = std::exchange(is_counted, std::make_shared<bool>(false)); }

// Outside the tricks a result belongs to the round before: one that comes during the next deal is
// checked against the older flag.
void take_result(const RoundResult& result, bool ask_server) {
    if (!std::exchange(is_round_in_tricks() ? *is_counted : *was_last_counted, true))
        on_round_results(result, ask_server);
}

void expect_result(std::optional<bool> host_wins) {
    const std::optional<Outcome> outcome = round_sheet.outcome(GameScreen::trump());
    const std::vector<int>& defense = round_sheet.defense();
    if (!outcome || defense.empty()) return;
    const bool is_defender = std::ranges::count(defense, 0) > 0;
    // The two sides are compared: a defender wins if the host does, and an attacker, false, wins
    // if the host's victory is false too.
    const RoundResult result{.is_in_winning_team = is_defender == host_wins.value_or(outcome->host_wins),
                             .is_1v3 = defense.size() == 1,
                             .total_score = outcome->total,
                             .num_user = std::max(people_at_table(), 1)};
    kit::post(
        "missed result",
        [result, is_its = is_counted, user = Asker()] {
            const bool goes_on = is_its == is_counted && is_round_running();  // after all
            // The flag is set last, so a round that goes on or a user who is gone doesn't use it
            // up.
            if (!goes_on && !user.is_gone() && !std::exchange(*is_its, true)) on_round_results(result, false);
        },
        longest_wait);
}

void on_round_results(const RoundResult& result, bool ask_server) {
    kit::start_worker("round results", [=] {
        // Only what is shown depends on the table: the records count for a player who has left it, too.
        const ForCurrentRound work;
        const Asker user;
        const bool has_won = result.is_in_winning_team;
        post_for_round(
            "records popup", [has_won] { open_records_popup(has_won, language); }, 0.1);
        play_sound(has_won ? sound_won : sound_lost);
        const Award award = update_player_records(result, ask_server);
        // The records are updated by now; a pause that is cut short skips only the display.
        if (pause(1)) {
            post_for_round(
                "refresh records",
                [award] { update_records_popup(award.is_level_up, award.is_title_level_up); }, 0.1);
            show_bottom(bottom_face_down);
            celebrate(award, has_won);
        }
        if (!user.is_gone()) upload_records();
    });
}

}  // namespace tessaly
