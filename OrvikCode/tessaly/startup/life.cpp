// What the application does when the system starts, pauses, wakes and ends it.
#include "OrvikCode/tessaly/common/short_line.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/online_table.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/signin/deep_link.h"
#include "OrvikCode/tessaly/signin/google_scheme.h"
#include "OrvikCode/tessaly/startup/app.h"
#include "OrvikCode/tessaly/startup/server.h"
#include "OrvikCode/tessaly/startup/sounds.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// Kivy draws nothing before on_start is over, and a silent server can take seconds.
void show_splash_screen() {
    const py::object event_loop = kit::from("kivy.base", "EventLoop");
    // One idle pass of the event loop draws a frame now. Without a running application there is
    // nothing to draw, and the pass is left out.
    if (!kit::from("kivy.app", "App").attr("get_running_app")().is_none()) event_loop.attr("idle")();
}

void report_installation() {
    try {
        // The timeout keeps a server that does not respond from holding up the start for long;
        // requests applies it to connecting and to each wait for data.
        const py::object answer =
            py::module_::import("requests")
                .attr("post")(API_BASE_URL + "/ping/", "json"_a = install_meta, "timeout"_a = 2);
        const auto status = answer.attr("status_code").cast<int>();
        if (status == 200) {
            kit::log_info("Install meta Pinged successfully.");
        } else {
            kit::log_warning("Failed to Ping install meta: " + std::to_string(status) + " " +
                             answer.attr("text").cast<std::string>());
        }
    } catch (py::error_already_set& error) {
        kit::log_error("Error: " + py::str(error.value()).cast<std::string>());
    }
}

// The redirect may lie on the intent that woke the application.
void take_up_android_redirect() {
    const py::object activity =
        kit::from("jnius", "autoclass")("org.kivy.android.PythonActivity").attr("mActivity");
    const py::object intent = activity.attr("getIntent")();
    const py::object data = intent.attr("getData")();
    if (data.is_none()) return;
    const auto url = data.attr("toString")().cast<std::string>();
    // Tested before anything is cleared, so a link meant for something else stays on the intent.
    if (!url.starts_with(google_scheme_start)) return;

    // The intent remains with the activity after this call. With its data cleared and the flag
    // below lowered, the next on_resume does not take up the same redirect again.
    intent.attr("setData")(py::none());
    activity.attr("setIntent")(intent);
    mobile_oauth.attr("_oauth_in_progress") = false;
    // The address is captured as a copy, because the posted call may run after this function has
    // returned.
    kit::post("on_deep_link_url", [url] { on_deep_link_url("android", py::str(url)); });
}

void take_up_ios_redirect() {
    mobile_oauth.attr("_oauth_in_progress") = false;
    ios_consume_pending_deeplink(PLAT_FORM);
}

// An object without this attribute counts as not signing in.
bool is_signing_in() { return py::bool_(py::getattr(mobile_oauth, "_oauth_in_progress", py::bool_(false))); }

}  // namespace

void on_start() {
    show_splash_screen();
    // The steps below all talk to the server, so without a connection their timeouts are spared.
    if (!is_connected()) return;
    const py::object version = fetch_server_version(APP_VERSION_URL);
    // A network's own login page answers as well.
    if (!version.is_none() && is_short_line(version.cast<std::string>()))
        version_message(version.cast<std::string>());
    report_installation();
}

bool on_pause() {
    is_session_in_doubt = true;
    ws_mgr.attr("stop")();
    // Kivy ends an application whose on_pause does not return true.
    return true;
}

bool on_resume() {
    ws_mgr.attr("start")();
    // table_ws is none as long as there is no online table to reconnect.
    if (!table_ws.is_none()) table_ws.attr("try_now")();
    if (!is_signing_in()) return true;
    if (IS_ANDROID) {
        kit::guarded("Taking up a sign-in", take_up_android_redirect);
    } else if (IS_IOS) {
        kit::guarded("iOS on_resume deep link fallback error", take_up_ios_redirect);
    }
    return true;
}

void on_stop() {
    // Raised before anything is stopped or woken, so that a thread released by the lines below
    // already finds it set.
    shutdown_flag.set();
    ws_mgr.attr("stop")();
    give_up_seat();
    // A round worker may be waiting for the player. Setting the event before the wait below lets
    // it go on; if it stayed blocked, it would use up the time it is given to finish.
    if (GameScreen::human_player) GameScreen::human_player->ready_to_play.set();
    wait_for_round_worker(1);
    stop_sounds();
    kit::log_info("==== Bye! See you next time! ====");
}

}  // namespace tessaly
