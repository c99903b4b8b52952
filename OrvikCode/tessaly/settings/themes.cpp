/*
 * Changes the look of the running application in two independent parts: one for the background and
 * the texts, one for the buttons. Both go the same way: the shared globals are set, the matching
 * apply function runs, and then the tables from all_tables() are recoloured. The walk reads its
 * colours from the globals, so it has to come last.
 */
#include "OrvikCode/tessaly/settings/themes.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/table_screens.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using kit::from;

namespace {

void color_texts(const py::object& table) {
    table.attr("message_label").attr("color") = window_text_color;
    // A table need not have a menu.
    if (py::hasattr(table, "game_menu"))
        table.attr("game_menu").attr("set_menu_panel_color")(background_color, theme_main);
    for (const char* list : {"player_name_label", "player_title_label", "player_host_label"}) {
        for (const py::handle label : table.attr(list)) label.attr("color") = window_text_color;
    }
}

// A panel that lies over the table has a look of its own, and takes the colours for its buttons alone.
void color_buttons_within(const py::handle& part) {
    if (py::hasattr(part, "btn_bg_color")) {
        part.attr("btn_bg_color") = button_color;
        part.attr("btn_text_color") = bn_text_color;
        // Ends the walk at this panel, so that its children keep their own look.
        return;
    }
    // The two setters are tested one by one, because a widget may have just one of them. The walk
    // goes on to the children either way.
    if (py::hasattr(part, "set_text_color")) part.attr("set_text_color")(bn_text_color);
    if (py::hasattr(part, "set_bg_color")) part.attr("set_bg_color")(button_color);
    for (const py::handle child : part.attr("children")) color_buttons_within(child);
}

void color_buttons(const py::object& table) {
    color_buttons_within(table);
    // Follows the walk, which gives bn_text_color to the widgets it reaches that have
    // set_text_color.
    table.attr("score_label_2").attr("set_text_color")(score_label_color);
}

}  // namespace

void choose_color_theme(const std::string& name) {
    theme_main = name;
    kit::log_info("Theme_main selected: " + name);
    if (name != "Dark" && name != "Light") return;

    const py::object background = from("OrvikCode.widgetry", "AppBackground");
    background_color = background.attr("clear_color")(theme_main).cast<Color>();
    from("kivy.core.window", "Window").attr("clearcolor") = background_color;
    apply_color_theme();
    const py::object app = from("kivy.app", "App").attr("get_running_app")();
    app.attr("root_layout").attr("set_theme")(theme_main);
    for (const py::object& table : all_tables()) color_texts(table);
}

void choose_button_theme(const std::string& name) {
    const ButtonTheme* theme = find_theme(name);
    // Looked up for the log line alone, where an unknown name shows as None; `theme` decides what
    // happens.
    const py::object shown = application_module().attr("THEMES").attr("get")(name);
    kit::log_info("Theme selected: " + name + ", theme=" + py::str(shown).cast<std::string>());
    if (!theme) return;

    background_theme = name;
    apply_button_theme();
    for (const py::object& table : all_tables()) color_buttons(table);
}

}  // namespace tessaly
