/*
 * Switches the interface between English and Chinese while it runs. The language is set and saved
 * first, and only then are the tables redrawn and the choice uploaded. The redraw goes two ways:
 * widgets in a table's translatable_widgets are looked up by the text they show, while titles,
 * player names and the host label are written anew from the current texts.
 */
#include "OrvikCode/tessaly/settings/language_switch.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/panels.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/table_screens.h"
#include "OrvikCode/tessaly/startup/language.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/record.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

// Each caption with the same one in the other language, both ways. Without the file the captions stay.
py::dict other_captions() {
    py::dict captions;
    kit::guarded("Reading the captions", [&captions] {
        const py::object text =
            from("pathlib", "Path")(language_file).attr("read_text")("encoding"_a = "utf-8");
        captions = from("json", "loads")(text).cast<py::dict>();
    });
    return captions;
}

// A second pass over the same table would turn its captions back, since the dictionary holds both
// directions. all_tables() therefore has to list each table once.
void translate(const py::object& table, const py::dict& captions) {
    for (const py::handle widget : table.attr("translatable_widgets")) {
        const py::object text = widget.attr("text");
        // The text is its own default, so a caption that the dictionary lacks stays as it is.
        widget.attr("text") = captions.attr("get")(text, text);
    }
}

// The same text in the new language; one that is not in the language files is let go.
std::string in_new_language(const py::object& message, const py::dict& former_texts) {
    // The two dicts are joined by field name: if the message equals the former text of a field,
    // the new text of that same field is returned. When several fields had that text, the first
    // one counts.
    const py::dict new_texts = kit::to_dict(texts);
    for (const auto& [name, text] : former_texts) {
        if (text.equal(message)) return new_texts[name].cast<std::string>();
    }
    return "";
}

void show_user_title(const py::object& table) {
    const std::string title = title_text(player_records.current_title_level);
    table.attr("player0_title_label").attr("text") = title;
    table.attr("title_value_label").attr("text") = title;
}

void show_host_and_partner(const py::object& table) {
    if (!GameScreen::host_player) return;
    table.attr("player_host_label")[py::int_(*GameScreen::host_player)].attr("text") = texts.player_host_text;
    GameScreen::update_partner_label();
}

}  // namespace

void show_other_language() {
    if (GameScreen::game_app.is_none()) return;  // the first table will be built in it
    kit::guarded("Closing what speaks the former language", clear_tables);
    const py::dict captions = other_captions();
    const py::object app = from("kivy.app", "App").attr("get_running_app")();
    // Serves the log line alone; which tables are translated is up to all_tables().
    const bool has_multiplayer = !py::getattr(app, "multi_player_screen", py::none()).is_none();
    kit::log_info(has_multiplayer ? "Translate Multiplayer screen UI" : "No multiplayre screen found");
    for (const py::object& table : all_tables()) translate(table, captions);
    // Copied before follow_language(), because the message on show can only be recognised by its
    // former wording.
    const py::dict former_texts = kit::to_dict(texts);
    follow_language();
    from("kivy.core.window", "Window").attr("set_title")(texts.window_title);

    const py::object table = GameScreen::root();
    status_line(in_new_language(table.attr("message_label").attr("text"), former_texts));
    show_user_title(table);
    // Player 0 is the user, who has a nickname in place of a numbered name.
    for (int player = 1; player < 4; ++player) {
        table.attr("player_name_label")[py::int_(player)].attr("text") =
            texts.player_name_text + std::to_string(player);
    }
    show_host_and_partner(table);
}

void change_gui_language(const py::object&) {
    // Whatever is not "ENG" counts as Chinese, so the result is one of these two codes.
    const std::string other = language == "ENG" ? "CHN" : "ENG";
    kit::log_info("Changing GUI language from " + language + " to " + other);
    set_language(other);
    params.language = language;
    save_params();
    show_other_language();
    upload_language();
}

}  // namespace tessaly
