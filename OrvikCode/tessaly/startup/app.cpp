/*
 * Takes the application from an empty window to the game table. run_application enters Kivy's
 * loop, and build shows the splash screen and starts a worker. On that worker
 * initialize_game_screen asks the server about the user, then posts load_gui_single, which makes
 * the table and switches to it. The steps share the globals and the attributes that build sets on
 * the app object, so build must set `sm` and `tour_overlay` before the worker starts.
 */
#include "OrvikCode/tessaly/startup/app.h"

#include "OrvikCode/tessaly/account/session.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/startup/language.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/startup/server.h"
#include "OrvikCode/tessaly/startup/sounds.h"
#include "OrvikCode/tessaly/startup/splash.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

void prepare_window(const py::object& app) {
    app.attr("title") = texts.window_title;
    app.attr("icon") = icon_file;
    const py::object window = from("kivy.core.window", "Window");
    // Only a desktop window gets a size from here; on a phone or tablet it is left alone.
    if (!IS_MOBILE) window.attr("size") = RUNNING_WINDOW_SIZE;
    background_color =
        from("OrvikCode.widgetry", "AppBackground").attr("clear_color")(theme_main).cast<Color>();
    window.attr("clearcolor") = background_color;
}

void choose_first_language() {
    const std::string detected = detect_default_language();
    params.first_time_run = false;
    params.language = detected;
    save_params();
    kit::log_info("First time run: detected system language as " + detected + ". Set game language to " +
                  detected + ".");
    set_gui_language(detected, true);
    if (!isConnected) tell_offline();
    kit::pause(0.5);
}

// Beside the UI thread, while the splash screen shows.
void ask_server_about_user() {
    if (!isConnected) return;
    // An expired sign-in is renewed first, and would be lost if the network has gone meanwhile.
    const bool has_sign_in = py::bool_(token_manager.attr("refresh_token"));
    // The tests run from cheap to dear: expiry is asked only when there is a refresh token, and
    // the network only when the sign-in has expired. A sign-in that is still valid goes straight
    // on to check_user_info.
    if (has_sign_in && token_manager.attr("is_expired")().cast<bool>() && !is_connected()) return;
    check_user_info(token_manager, api_client);
    if (IS_LOGGED_IN) {
        set_game_parameters(api_client);
    } else if (IS_MOBILE) {
        AdMob.attr("preloadInterstitial")(ad_unit(int_id_str));
    }
}

// Runs on the start-up worker, so work on widgets and sounds is posted instead of done here.
void initialize_game_screen(const py::object& app) {
    kit::pause(1);
    if (!NO_AUDIO_DRIVER) kit::post("load_sounds_async", load_sounds, 0.1);
    kit::guarded("Asking the server about the user", ask_server_about_user);
    // Must follow the question to the server, because local records are loaded only for a user who
    // is still not signed in after it.
    if (!IS_LOGGED_IN) load_local_records();
    // The lambda holds its own copy of `app`, since it runs after this function has returned and a
    // reference would dangle.
    kit::post(
        "load_gui_single", [app] { app.attr("load_gui_single")(); }, 0.1);
}

py::object build(const py::object& app) {
    prepare_window(app);
    keep_escape_from_ending();
    const py::object root_layout = from("OrvikCode.widgetry", "AppBackground")("theme"_a = theme_main);
    // Comes before the screens, because the tour overlay is given `language` when it is created.
    if (IS_FIRST_TIME_RUN) choose_first_language();

    const py::object sm = from("kivy.uix.screenmanager", "ScreenManager")(
        "transition"_a = from("kivy.uix.screenmanager", "SlideTransition")("direction"_a = "up"));
    const py::object splash_screen = call_room("SplashScreen", "name"_a = "splash");
    const py::object tour_overlay = call_room("TourOverlay", "language"_a = language);
    sm.attr("bind")("current_screen"_a = from("OrvikCode.widgetry", "shows_new"));
    sm.attr("add_widget")(splash_screen);
    sm.attr("current") = "splash";
    tour_overlay.attr("hide")();

    // Later steps find these objects only through the app's attributes, so they are all set before
    // the worker starts.
    app.attr("root_layout") = root_layout;
    app.attr("sm") = sm;
    app.attr("splash_screen") = splash_screen;
    app.attr("tour_overlay") = tour_overlay;
    kit::start_worker("start-up", [app] { app.attr("initialize_game_screen")(); });
    return kit::tree(root_layout, {sm, tour_overlay});
}

// Makes the table screen once. The default in getattr covers the first call, when the attribute
// may not exist yet; a later call finds the screen and returns, so the manager never gets a second
// "single_player" from here.
void make_table(const py::object& app) {
    if (!py::getattr(app, "single_player_screen", py::none()).is_none()) {
        kit::log_info("load_gui_single: SinglePlayerScreen already exists; just switching");
        return;
    }
    kit::log_info("load_gui_single: creating SinglePlayerScreen");
    follow_language();
    const py::object screen = call_room("SinglePlayerScreen", "name"_a = "single_player");
    app.attr("single_player_screen") = screen;
    app.attr("sm").attr("add_widget")(screen);
}

void start_tour(const py::object& app) {
    call_room("start_single_player_tour", "overlay"_a = app.attr("tour_overlay"),
              "screen"_a = app.attr("single_player_screen"), "language"_a = language);
}

// Python searches all that lives for garbage now and then, and everything stands still meanwhile. What has
// been made by now stays to the end, and the rest can wait for the next round, which begins with a search.
void search_garbage_less() {
    const py::module_ gc = py::module_::import("gc");
    // Collecting first keeps garbage from being frozen along with the rest. freeze then moves the
    // survivors to a permanent generation that later searches skip.
    gc.attr("collect")();
    gc.attr("freeze")();
    // The last number makes full searches rare: the oldest generation comes due after about 10 ×
    // 50 = 500 searches of the youngest, where a last value of 10 would make it about 100.
    gc.attr("set_threshold")(700, 10, 50);
}

void load_gui_single(const py::object& app) {
    make_table(app);
    // The screen must already be in the manager, which raises an error for a name it does not
    // know.
    app.attr("sm").attr("current") = "single_player";
    GameScreen::game_app = app.attr("single_player_screen");
    call_room("on_theme_selected", py::none(), background_theme);
    call_room("hideshow_assign_button", true);
    load_card_pictures();
    // Placed after the table and the card pictures are loaded, so that they are among the objects
    // frozen.
    search_garbage_less();
    if (IS_FIRST_TIME_RUN)
        kit::post(
            "start_tour", [app] { start_tour(app); }, 0.5);
    if (NO_AUDIO_DRIVER) {
        open_warning_popup(
            tr("声音设备", "Sound Device"),
            tr("未找到音频设备。音效已禁用。", "No audio device found. Sound effects are disabled."));
    }
}

}  // namespace

// Kivy finds build, on_start, on_pause and the other hooks by these names. The worker and the
// posted steps also call initialize_game_screen and load_gui_single through Python, so a renamed
// method must be renamed at its callers too.
py::object make_app_class() {
    return kit::KivyClass("AmbrelApp", from("kivy.app", "App"), "OrvikCode.tessaly")
        .method("build", build)
        .method("preload_sound",
                [](const py::object&, const py::object& path) { return preload_sound(py::str(path)); })
        .method("load_sounds_async", [](const py::object&) { load_sounds(); })
        .method("stop_sounds", [](const py::object&) { stop_sounds(); })
        .method("initialize_game_screen", initialize_game_screen)
        .method("load_gui_single", load_gui_single)
        // F1 would open a panel with the toolkit's own settings.
        .method("open_settings", [](const py::object&, const py::args&) {})
        .method("on_start", [](const py::object&) { on_start(); })
        .method("on_pause", [](const py::object&) { return on_pause(); })
        .method("on_resume", [](const py::object&) { return on_resume(); })
        .method("on_stop", [](const py::object&) { on_stop(); })
        .make();
}

void run_application(py::module_& module) {
    kit::log_info("==== Starting Ambrel... ====");
    // run returns only when the application has ended, which is why the exit line can simply
    // follow it.
    module.attr("AmbrelApp")().attr("run")();
    kit::log_info("==== Ambrel has exited. ====");
}

}  // namespace tessaly
