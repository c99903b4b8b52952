// From the button to the dialog: who may see the dashboard, and what it knows.
#include "OrvikCode/tessaly/dashboard/dashboard.h"

#include "OrvikCode/tessaly/account/login_dialog.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/dashboard/dashboard_dialog.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

constexpr kit::Text no_user_data = {"无法读取用户数据。", "Unable to read user data."};

// Each field falls back on its own. A nickname that is missing, unreadable or empty leaves the
// local default, and a profile without the password flag counts as having a password. The e-mail
// and the user id are None where the profile lacks them.
DashboardContext context_of(const py::dict& profile, const std::string& language) {
    DashboardContext dashboard{.language = language, .nickname = params_default.nickname};
    std::string nickname;
    if (profile.contains("nickname") && kit::read(profile["nickname"], nickname) && !nickname.empty())
        dashboard.nickname = nickname;
    if (profile.contains("has_usable_password_flag"))
        dashboard.has_password = py::bool_(profile["has_usable_password_flag"]);
    dashboard.user_email = profile.attr("get")("email");
    dashboard.my_user_id = profile.attr("get")("user_id");
    return dashboard;
}

}  // namespace

void initialize_dashboard() {
    status_line(tr("正在加载用户面板...", "Loading dashboard..."));
    // The short delay gives the status line a chance to be drawn first, as fetching the profile
    // holds up the calling thread.
    kit::post(
        "open_dashboard", [] { open_dashboard_popup(); }, 0.1);
}

// Checks run from the cheapest to the dearest: connection, sign-in, token, and only then the
// request to the server. Each one that fails ends the opening.
void open_dashboard_popup(const std::optional<std::string>& own_language) {
    // Reads the global language at each call, not once, as the profile may change it on the way.
    const auto say = [&](const kit::Text& text) { return text.in(own_language.value_or(language)); };
    if (!is_connected()) return warn_soon(say({"没有连接网络", "No Network Connection"}), say(no_user_data));
    if (!IS_LOGGED_IN) {
        status_line(say({"请先登录以访问用户面板。", "Please log in first to access the dashboard."}));
        kit::log_warning("You need to log in first to access the dashboard.");
        return open_login_popup();
    }
    if (!py::bool_(token_manager.attr("access_token"))) return kit::log_warning("No access token.");
    const py::object profile = api_client.attr("get_data_profile")();
    if (profile.is_none()) {
        kit::log_warning("Failed to load user profile for dashboard.");
        return warn_soon(say({"会员中心", "Dashboard"}), say(no_user_data));
    }

    // Has to come before context_of: it may change the language that the next line reads, and the
    // records and settings that the dialog shows.
    update_local_params(profile, api_client);
    const DashboardContext dashboard = context_of(profile, own_language.value_or(language));
    // Derived from the profile on each opening, so it also follows a password that was set since
    // the last one.
    LOGGED_IN_METHOD = dashboard.has_password ? "pass" : "oauth";
    show_dashboard(dashboard);
    // Takes away the loading text of initialize_dashboard.
    status_line("");
}

}  // namespace tessaly
