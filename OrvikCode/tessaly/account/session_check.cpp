// Signing in with what is stored, and the day's sign-in.
#include <utility>

#include "OrvikCode/tessaly/account/days_in_a_row.h"
#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

// What is read here of a user's profile.
struct Profile {
    std::string avatar, last_login_date;  // empty until there is one
    int consecutive_login_days = 0;

    // Pairs each key of the server's map with the member it fills, for kit::read_record.
    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("avatar", self.avatar);
        f("last_login_date", self.last_login_date);
        f("consecutive_login_days", self.consecutive_login_days);
    }
};

// Answers whether the server opened a session, with which the presence channel then starts.
bool activate_session(const py::object& client) {
    const py::object answer = client.attr("activate_session")("device_id"_a = INSTALL_ID).attr("json")();
    // Only a real True counts: a missing entry, 1 or "true" is a refusal.
    if (!answer.attr("get")("ok").is(py::bool_(true))) return false;
    is_session_in_doubt = false;
    const py::object session_id = answer.attr("get")("session_id");
    ws_mgr.attr("_session_id") = session_id;
    ws_mgr.attr("start")();
    client.attr("session_id") = session_id;
    return true;
}

// on_login_success shows this text in place of its own message, and clears it before it runs the
// check.
void announce_award(int days) {
    const std::string bonus = std::to_string(sign_in_bonus(days));
    exp_award_msg =
        language == "CHN"
            ? "连续登录 " + std::to_string(days) + " 天，奖励 " + bonus + " 经验值！"
            : "Consecutive login " + std::to_string(days) + " days, bonus " + bonus + " exp awarded!";
    kit::log_info(exp_award_msg);
}

// Days go by the date in UTC, and a stored one counts as it is written.
void count_day(const py::object& client, const Profile& profile, const py::object& today) {
    // Dropping the time also drops its offset: 01:00+08:00 counts for its written day, though in
    // UTC it was 17:00 the day before.
    const py::object last =
        from("datetime", "datetime").attr("fromisoformat")(profile.last_login_date).attr("date")();
    const int days_since = (today - last).attr("days").cast<int>();
    kit::log_debug(py::str("Last login date: {}, today: {}, days diff: {}").format(last, today, days_since));

    // No value leaves the profile as it is; zero is written but earns no bonus.
    if (const auto days = days_in_a_row(days_since, profile.consecutive_login_days)) {
        client.attr("update_profile_settings")("last_login_date"_a = py::str(today),
                                               "consecutive_login_days"_a = *days);
        if (*days > 0) {
            client.attr("update_game_progress")(py::none(), "bonus_exp"_a = "login");
            announce_award(*days);
        }
    }
    // Fetched again, so that a bonus just given is in the local records too.
    update_local_records(client.attr("get_data_profile")());
}

// The level decides and experience only breaks a tie: level 5 with 10 exp is further than level 4
// with 900, and equal records are not further.
bool has_come_further(const PlayerRecords& one, const PlayerRecords& other) {
    return std::pair(one.current_level, one.current_exp) > std::pair(other.current_level, other.current_exp);
}

// A new account takes over what was played on this device before, up to the level that needs an account.
void begin_account(const py::object& tokens, const py::object& client, const py::object& today) {
    // Storing the date makes the next check take count_day instead, so the takeover is not tried
    // again.
    client.attr("update_profile_settings")("app_name"_a = APP_NAME, "last_login_date"_a = py::str(today),
                                           "consecutive_login_days"_a = 0);
    const std::optional<PlayerRecords> local = stored_records(tokens);
    if (!local || local->current_level > LOGIN_REMINDER_LEVEL || !has_come_further(*local, player_records))
        return;
    // upload_records is handed nothing, so the records must be in place first.
    player_records = *local;
    upload_records();
}

void take_profile(const py::object& tokens, const py::object& client, const py::dict& answer) {
    Profile profile;
    kit::read_record(answer, profile);
    if (profile.avatar.empty())
        client.attr("update_profile_settings")("avatar"_a = params.avatar_files.at(0));
    update_local_params(answer, client);
    kit::log_info("Logged in with valid token.");

    const py::object now = from("datetime", "datetime").attr("now")(from("datetime", "timezone").attr("utc"));
    const py::object today = now.attr("date")();
    // begin_account compares the stored records with player_records, so the account's own must be
    // taken in before it.
    update_local_records(answer);
    send_kept_records();
    if (profile.last_login_date.empty()) begin_account(tokens, client, today);
    else count_day(client, profile, today);
}

}  // namespace

// Without a refresh token it asks the server nothing and, unless signed in, falls back to the
// stored records. With one it renews an expired access token, opens a session and reads the
// profile, and take_profile does the rest.
void check_user_info(const py::object& tokens, const py::object& client) {
    // Made before the first request, so that is_gone can tell whether the user changed while the
    // server was answering.
    const Asker user;
    if (py::bool_(tokens.attr("refresh_token"))) {
        const bool is_over = tokens.attr("is_expired")().cast<bool>();
        if (is_over && !tokens.attr("refresh_access_token")().cast<bool>()) {
            IS_LOGGED_IN = false;
            return;
        }
        forget_account();
        if (!activate_session(client)) {
            kit::log_warning("Failed to activate session with existing token.");
            return;
        }
        const py::object profile = client.attr("get_data_profile")();
        // The answer belongs to a user who has left, so nothing of it may reach the globals.
        if (user.is_gone()) return;
        // An empty profile counts as not signed in.
        IS_LOGGED_IN = py::bool_(profile);
        if (IS_LOGGED_IN) take_profile(tokens, client, profile);
        else kit::log_warning("Failed to load user profile");
    }
    // Without stored records the current ones stay.
    if (!IS_LOGGED_IN) player_records = stored_records(tokens).value_or(player_records);
}

}  // namespace tessaly
