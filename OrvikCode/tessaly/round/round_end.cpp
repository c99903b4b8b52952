// After the last trick: the score, the records, and a table that waits for the next game.
#include "OrvikCode/tessaly/account/login_dialog.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/records/records_popup.h"
#include "OrvikCode/tessaly/records/update_records.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// After the last trick, round.leader is its winner. Only if that player attacks do the bottom's
// points and the trick's length count; otherwise both keep their defaults.
RoundScore count_points(Round& round) {
    RoundScore score{.table_score = GameScreen::total_attack_score};
    if (round.is_attacker(round.leader)) {
        score.bottom_score = rulecraft::point_value(GameScreen::bottom_cards);
        // back() on an empty history would be undefined. The length is that of the trick's first
        // play: a led pair gives 2.
        if (!trick_history.empty()) {
            score.last_trick_length = static_cast<int>(trick_history.back().front().cards.size());
        }
    }
    return score;
}

// Sends the limited values of reported(), while the table goes on with the full ones. The answer
// of the pause is dropped on purpose: a stop is the caller's concern.
void report(const RoundScore& score) {
    if (!IS_LOGGED_IN) return;
    const RoundScore sent = score.reported();
    api_client.attr("update_game_progress")(py::dict("table_score"_a = sent.table_score,
                                                     "bottom_score"_a = sent.bottom_score,
                                                     "last_trick_length"_a = sent.last_trick_length));
    (void)pause(1);
}

void show_result(bool attackers_win, bool is_in_winning_team) {
    disable({"auto_play_button", "play_button"});
    post_for_round("final score", [] { GameScreen::update_score_display(); });
    show_status(attackers_win ? texts.protect_host_message_f : texts.protect_host_message_s);
    play_sound(is_in_winning_team ? sound_won : sound_lost);
    // Opened before the award is known; show_award later refreshes the same popup with it.
    post_for_round("records popup", [=] { open_records_popup(is_in_winning_team, language); });
}

void show_award(const Award& award, bool is_in_winning_team) {
    post_for_round("refresh records",
                   [=] { update_records_popup(award.is_level_up, award.is_title_level_up); });
    // A stop during this second drops the celebration, not the award, which is already recorded.
    if (!pause(1)) return;
    celebrate(award, is_in_winning_team);
}

constexpr kit::Text REMINDER_TITLE = {"登录提醒", "Login Reminder"};
constexpr kit::Text REMINDER = {
    "创建免费账号，登录后，\n您的游戏经验将保存在服务器，\n可在不同设备间同步。",
    "By creating a free account and logging in, \nyour game experience will be saved on the server, \n"
    "and can be synchronized across different devices."};

// Answers whether there was one to show.
bool show_advertisement() {
    // AdMob is tested for None first, since the attribute calls below need a real object.
    if (!IS_MOBILE || AdMob.is_none()) return false;
    // Stays false when the advertisement is not ready or the call fails, so that the caller falls
    // back to the reminder.
    bool is_shown = false;
    kit::guarded("Showing an advertisement", [&is_shown] {
        if (!AdMob.attr("isInterstitialReady")().cast<bool>()) return;
        AdMob.attr("showInterstitial")();
        is_shown = true;
    });
    return is_shown;
}

// An advertisement where there is one, else an invitation to sign in.
void remind_to_sign_in() {
    if (show_advertisement()) return;
    show_status("");
    post_for_round("sign-in reminder", [title = tr(REMINDER_TITLE), message = tr(REMINDER)] {
        open_warning_popup(title, message, true);
    });
    post_for_round("sign in", open_login_popup, 5);
}

void keep_on_server() {
    kit::log_info("Updating player records on server...");
    upload_records();
    (void)pause(1);
}

}  // namespace

// From the moment the points are counted the round has been played: a new game that is started meanwhile
// stops what is shown, not what is recorded.
void score_round(Round& round) {
    show_bottom(bottom_face_up);
    rest(0.5);

    // The rest above is the last place in this function where a stop throws. From here on
    // stopped() and pause() are only asked, so the report and the records are reached in any case.
    const RoundScore score = count_points(round);
    if (score.is_abnormal()) kit::log_warning("Abnormal scores!");
    // count_points has to read the old value first, as the points won in tricks. Calling it again
    // after this line would add the bottom a second time.
    const int total = GameScreen::total_attack_score = score.total();
    const bool attackers_win = total >= ATTACKERS_WIN_AT;
    // True for a winning attacker and also for a defender whose attackers failed, where both sides
    // of the comparison are false.
    const bool is_in_winning_team = attackers_win == round.human->in_attack_team;
    report(score);
    if (!stopped()) show_result(attackers_win, is_in_winning_team);
    if (pause(1)) clear_tricks();
    // Not tied to stopped(), unlike the display before and after it.
    const Award award = update_player_records(
        {.is_in_winning_team = is_in_winning_team, .is_1v3 = round.is_1v3, .total_score = total}, true);
    if (!stopped()) show_award(award, is_in_winning_team);
}

void leave_table_idle() {
    // Rounds played while logged in count as well.
    ++register_reminder_count;
    if (IS_LOGGED_IN) {
        keep_on_server();
    } else if (register_reminder_count >= REGISTER_REMINDER_ROUNDS) {
        // Starts the next interval: with a limit of 3, the reminder would be due after rounds 3, 6
        // and 9. It is reset even if a stop keeps the reminder from being shown.
        register_reminder_count = 0;
        if (!stopped()) remind_to_sign_in();
    }
    // Comes after the upload, so a stopped round still saves its records, but does not change the
    // buttons or is_game_over under a game that has started since.
    go_on(!stopped());
    is_game_over = true;
    enable({"new_button", "login_button", "history_button"});
    disable({"save_button"});
    kit::log_info("==== Game over for this round. =====");
}

}  // namespace tessaly
