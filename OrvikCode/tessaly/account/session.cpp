/*
 * Carries out the change of user once tokens have come or the user leaves. Signing in saves the
 * tokens, opens up the account's buttons, and then runs check_user_info, which reads those tokens
 * and may leave an award text in exp_award_msg for the status line. Signing out shuts down what
 * shows or follows the user, sends the last data, and only then puts the defaults back. The server
 * requests run guarded one by one, so that a failure in one does not stop the rest.
 */
#include "OrvikCode/tessaly/account/session.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/panels.h"
#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/place_wait.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/settings/table_screens.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/type_check.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// The online table lacks the account's buttons, and the first table may be yet to come.
void set_buttons(std::initializer_list<const char*> buttons, const char* attribute, const py::object& value) {
    for (const py::object& table : all_tables()) {
        for (const char* name : buttons) {
            const py::object button = py::getattr(table, name, py::none());
            if (!button.is_none()) button.attr(attribute) = value;
        }
    }
}

void drop_loaded_ads() {
    if (AdMob.attr("isInterstitialReady")().cast<bool>()) AdMob.attr("clearInterstitial")();
    AdMob.attr("clearRewarded")();
}

void reset_to_defaults() {
    player_records = player_records_default;
    forget_account();
    params = params_default;
    // Taken from params, so the defaults must be in there first.
    avatar_files = params.avatar_files;
    save_params();
}

}  // namespace

bool on_login_success(const py::object& response) {
    kit::require(response, PyDict_Type, "response");
    const auto answer = response.cast<py::dict>();
    if (!says(answer, "access_token") || !says(answer, "refresh_token")) {
        status_line(tr(sign_in_failed));
        return false;
    }
    // Signing out counts too, so a number noted before either no longer matches.
    ++sign_in_number;
    token_manager.attr("save_tokens")(answer["access_token"], answer["refresh_token"]);
    IS_LOGGED_IN = true;
    set_buttons({"login_button"}, "text", py::str(texts.logout_button_text));
    set_buttons({"dashboard_button", "save_button", "load_button"}, "disabled", py::bool_(false));

    exp_award_msg.clear();  // it was another user's
    kit::guarded("Checking the new session", [] { check_user_info(token_manager, api_client); });
    GameScreen::show_user();
    status_line(exp_award_msg.empty() ? tr("登录成功", "Successfully logged in.") : exp_award_msg);
    kit::guarded("Asking for the game's parameters", [] { set_game_parameters(api_client); });
    set_buttons({"history_button"}, "disabled", py::bool_(false));
    kit::log_info("Logged in successfully.");
    enable_warning_button();
    if (IS_MOBILE) kit::guarded("Dropping the loaded advertisements", drop_loaded_ads);
    return true;
}

void on_logout_success(LastUpload upload) {
    ++sign_in_number;
    IS_LOGGED_IN = false;
    kit::guarded("Closing what shows the user's data", clear_tables);
    kit::guarded("Leaving the presence channel", [] { ws_mgr.attr("stop")(); });
    ws_mgr.attr("_session_id") = py::none();
    end_wait_for_place();
    set_buttons({"login_button"}, "text", py::str(texts.login_button_text));
    set_buttons({"dashboard_button"}, "disabled", py::bool_(true));
    // Both uploads must run before reset_to_defaults, which overwrites the records and settings,
    // and before the server is told to end the session.
    if (upload == LastUpload::yes) {
        kit::guarded("Sending the last records", upload_records);
        // Settings need more than records do: the account must have been read and the session must
        // not be in doubt.
        if (is_account_read() && !is_session_in_doubt)
            kit::guarded("Sending the last settings", upload_settings);
    }
    reset_to_defaults();
    GameScreen::show_user();
    // A failure here is only logged: this device is signed out by now.
    kit::guarded("Signing out at the server", [] { api_client.attr("logout")(); });
    kit::log_info("Logged out.");
    status_line(tr("已登出游戏。", "Logged out."));
}

}  // namespace tessaly
