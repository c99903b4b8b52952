// From the single-player table to the multiplayer table, and back.
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_record.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/tour/single_player_tour.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

void slide_to(const py::object& app, const char* screen, const char* direction) {
    const py::object manager = app.attr("sm");
    // A slide that is still under way would take its old screen away in the end, which is the new one by
    // then.
    manager.attr("transition").attr("stop")();
    manager.attr("transition") = from("kivy.uix.screenmanager", "SlideTransition")("direction"_a = direction);
    manager.attr("current") = screen;
}

py::object multiplayer_screen(const py::object& app) {
    py::object screen = py::getattr(app, "multi_player_screen", py::none());
    if (screen.is_none()) {
        screen = application_module().attr("MultiPlayerScreen")("name"_a = "multi_player");
        app.attr("multi_player_screen") = screen;
        app.attr("sm").attr("add_widget")(screen);
    }
    return screen;
}

// The colours may have been changed at the other table.
void color_table() {
    application_module().attr("on_theme_main_selected")(py::none(), "theme_main_name"_a = theme_main);
    application_module().attr("on_theme_selected")(py::none(), "theme_name"_a = background_theme);
}

void to_multiplayer_table(const py::object& app) {
    end_single_player_tour();
    const py::object screen = multiplayer_screen(app);
    slide_to(app, "multi_player", "up");
    GameScreen::game_app = screen;
    const py::object table = GameScreen::root();
    table.attr("score_label_2").attr("font_size") = GameScreen::font_size;
    color_table();
    GameScreen::clear_host_label(true);
    status_line(tr("等待好友加入 。。。", "Waiting for friends to join ..."));
}

void to_single_player_table(const py::object& app) {
    slide_to(app, "single_player", "down");
    GameScreen::game_app = app.attr("single_player_screen");
    GameScreen::clear_host_label();
    // A round that was left while it was dealt or laid its bottom had disabled them.
    const py::object table = GameScreen::root();
    table.attr("new_button").attr("disabled") = false;
    table.attr("login_button").attr("disabled") = false;
    status_line(tr("回到单人模式。", "Returned to single player mode."));
}

}  // namespace

void GameScreen::screen_switch(bool single_to_multiple) {
    const py::object app = from("kivy.app", "App").attr("get_running_app")();
    clear_game_state();
    host_partner.reset();
    clear_trick_display();
    if (single_to_multiple) to_multiplayer_table(app);
    else to_single_player_table(app);
    show_user();
    hideshow_assign_button(true);
    is_showing_bottom = bottom_hidden;
    clear_bottom_display();
    kit::post("update_ui", update_ui, 0.1);
}

}  // namespace tessaly
