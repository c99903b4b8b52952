/*
 * Enters a finished round into the local player's records and spreads the outcome to the table,
 * the device and the status line. When the server is asked, its profile may replace player_records
 * and the round's total, so that step comes before the round is added. Keeping and showing follow,
 * as they need the new values.
 */
#include "OrvikCode/tessaly/records/update_records.h"

#include "OrvikCode/rulecraft/trick.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"

namespace tessaly {
namespace {

// The scores of the user's last round, as the server knows them.
struct ServerScores {
    // -1 stands for a score the profile didn't bring, since 0 is a possible score.
    int table_score = -1, bottom_score = -1, last_trick_length = -1;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("table_score", self.table_score);
        f("bottom_score", self.bottom_score);
        f("last_trick_length", self.last_trick_length);
    }
    bool is_complete() const { return table_score >= 0 && bottom_score >= 0 && last_trick_length >= 0; }
};

void take_from_server(RoundResult& result) {
    const Asker user;
    const py::object profile = api_client.attr("get_data_profile")();
    if (user.is_gone()) return;
    // Without a profile the round still counts, with the total that the caller gave.
    if (!py::isinstance<py::dict>(profile) || py::len(profile) == 0) {
        kit::log_info("Failed to load profile. Cannot update player records to server.");
        return;
    }
    update_local_records(profile);
    ServerScores scores;
    kit::read_record(profile.cast<py::dict>(), scores);
    // One missing score is enough to keep the caller's total, though the profile's records have
    // been taken by now.
    if (!scores.is_complete()) return;
    result.total_score =
        rulecraft::calculate_total_score(scores.table_score, scores.bottom_score, scores.last_trick_length);
}

std::string sign_in_reminder() {
    const std::string level = std::to_string(LOGIN_REMINDER_LEVEL);
    return tr("你的经验值已经达到第 ", "Your EXP has reached level ") + level +
           tr(" 级了！去注册登录保存游戏进度。", ". Please sign in to save your progress!");
}

}  // namespace

LevelRules level_rules() { return {BASE_LEVEL_EXP, EXP_ADDITIONAL_MAX, EXP_BONUS}; }

Award update_player_records(RoundResult result, bool ask_server) {
    if (ask_server) take_from_server(result);
    // The exchange sets the bonus to zero as it is read, so it counts for one round only.
    const Award award = add_round(player_records, result, level_rules(), std::exchange(AD_BONUS_EXP, 0));
    // Casting hands over the values of this moment, so the player at the table, if there is one,
    // needs it again after each round.
    if (GameScreen::human_player) GameScreen::human_player->player_records = py::cast(player_records);
    keep_for_account();
    show_status(tr("你获得了 ", "You gained ") + std::to_string(award.exp) + tr(" 经验值！", " EXP!"));
    // Compares the level after the round. Up to the reminder level the records are kept for
    // everybody; above it this step keeps nothing, and whoever isn't signed in is reminded after
    // each round.
    if (player_records.current_level <= LOGIN_REMINDER_LEVEL) {
        keep_on_device(py::cast(player_records));
    } else if (!IS_LOGGED_IN) {
        show_status(sign_in_reminder());
    }
    return award;
}

}  // namespace tessaly
