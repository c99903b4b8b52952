/*
 * Moves the user's choices between the settings file, the variables in use and the account on the
 * server. At the start load_settings takes `params` from the defaults, lays a stored file over
 * them, copies them into the variables and only then derives language, colours and button theme.
 * Later update_local_params puts a profile's language, avatar and nickname into both places and
 * saves them, while upload_settings sends those three the other way. A change to `params` alone
 * does not reach the variables in use.
 */
#include "OrvikCode/tessaly/state/settings.h"

#include <algorithm>

#include "OrvikCode/tessaly/common/short_line.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/settings/language_switch.h"
#include "OrvikCode/tessaly/startup/avatar_name.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

const ButtonTheme* find_theme(std::string_view name) {
    const auto* found = std::ranges::find(THEMES, name, &ButtonTheme::name);
    return found == std::end(THEMES) ? nullptr : found;
}

void apply_color_theme() {
    window_text_color = window_text_color_both.in(theme_main);
    input_bg_color = input_bg_color_both.in(theme_main);
    input_text_color = input_text_color_both.in(theme_main);
}

void apply_button_theme() {
    // A stored name that THEMES lacks gets "Afternoon". That entry has to stay in the table,
    // because the result is used without a further check.
    const ButtonTheme* theme = find_theme(background_theme);
    if (!theme) theme = find_theme("Afternoon");
    button_color = theme->button_bg;
    bn_text_color = theme->bn_text_color;
}

void set_language(const std::string& to_language) {
    // Whatever is not exactly "CHN" counts as English, so a damaged entry or an empty text gives
    // "ENG" and "en".
    language = to_language == "CHN" ? "CHN" : "ENG";
    preferred_language = server_language(language);
    // It has texts of its own for a user without connection.
    if (!api_client.is_none()) api_client.attr("language") = preferred_language;
}

// Both the shown list and the stored one.
void set_avatar(std::size_t player, const std::string& file) {
    for (std::vector<std::string>* files : {&avatar_files, &params.avatar_files}) {
        // Fills up with empty names when the list is too short: player 2 in an empty list leaves
        // players 0 and 1 without a name.
        if (files->size() <= player) files->resize(player + 1);
        (*files)[player] = file;
    }
}

void take_nickname(const std::string& nickname) {
    const std::string line = short_line(nickname);
    params.nickname = line.empty() ? params_default.nickname : line;
}

void save_params() { from("OrvikCode.diskkeep", "save_params")(params); }

namespace {

// Four names; what is missing or no name falls back to the default of its seat.
std::vector<std::string> stored_avatars(const py::dict& stored) {
    std::vector<std::string> avatars = avatar_files_default;
    if (!stored.contains("avatar_files") || !py::isinstance<py::list>(stored["avatar_files"])) return avatars;
    const auto list = stored["avatar_files"].cast<py::list>();
    // Stops at the shorter list: two stored names replace seats 0 and 1 and leave the defaults of
    // 2 and 3, and a fifth stored name is ignored.
    for (std::size_t seat = 0; seat < std::min(avatars.size(), list.size()); ++seat) {
        std::string name;
        if (kit::read(list[seat], name) && !name.empty()) avatars[seat] = name;
    }
    return avatars;
}

void read_stored_params() {
    kit::log_info("Loading params from file: " +
                  py::str(from("OrvikCode.diskkeep", "params_path")()).cast<std::string>());
    const py::dict stored = from("OrvikCode.diskkeep", "load_params")();
    // Emptied first, since the default "Dark" would hide that the file has no such entry; the
    // check below relies on it.
    params.theme_main.clear();
    kit::read_record(stored, params);
    params.avatar_files = stored_avatars(stored);
    take_nickname(params.nickname);

    background_theme = params.background_theme;
    // A file from before there were colour themes: its background theme means nothing.
    if (params.theme_main.empty()) {
        background_theme = "Default";
        params.theme_main = theme_main;
    }
    theme_main = params.theme_main == "light" || params.theme_main == "Light" ? "Light" : "Dark";
}

}  // namespace

void load_settings() {
    params_default.music_file = bgmusic_path + "/bg_music" + SOUND_FILE_EXT;
    params = params_default;
    if (from("os.path", "exists")(from("OrvikCode.diskkeep", "params_path")()).cast<bool>()) {
        read_stored_params();
    } else {
        kit::log_info("No saved params found. Using default params.");
        save_params();
    }

    avatar_files = params.avatar_files;
    // A picture from the server belongs to a signed-in user; the session check brings it back.
    if (!DEBUG && avatar_files[0].starts_with("http")) avatar_files[0] = avatar_files_default[0];
    // Takes over a replaced picture as well, so that a later save writes the same one that is in
    // use.
    params.avatar_files = avatar_files;

    music_file = params.music_file;
    music_on = params.music_on;
    sound_effect_on = params.sound_effect_on;
    IS_FIRST_TIME_RUN = params.first_time_run;
    set_language(params.language);
    apply_color_theme();
    apply_button_theme();
}

void update_local_params(py::object profile_data, py::object api_client) {
    if (!profile_data || !py::bool_(profile_data)) return;
    const auto profile = profile_data.cast<py::dict>();
    // A missing entry gives an empty text, which below means English for the language and this
    // device's picture for the avatar.
    const auto text = [&profile](const char* key) {
        std::string value;
        if (profile.contains(key)) kit::read(profile[key], value);
        return value;
    };
    const auto tell_server = [&](const std::string& avatar) {
        api_client.attr("update_profile_settings")("avatar"_a = avatar);
        kit::log_info("Updating profile avatar to: " + avatar);
    };

    // Kept before set_language overwrites it, so that the screen is redone only when the language
    // really changes.
    const std::string former_language = language;
    set_language(text("language") == "zh-hans" ? "CHN" : "ENG");
    params.language = language;
    if (language != former_language) kit::on_ui_thread("show the user's language", show_other_language);

    std::string avatar = text("avatar");
    if (avatar.empty()) {
        avatar = params.avatar_files.empty() ? avatar_files_default[0] : params.avatar_files[0];
        tell_server(avatar);
    } else {
        kit::log_info("Updating local params with avatar file: " + avatar);
    }
    // Stands outside the branches because a path can come from the profile or from this device;
    // either way the name that avatar_name gives is what gets stored.
    if (is_avatar_path(avatar)) {
        avatar = avatar_name(avatar);
        tell_server(avatar);
    }
    set_avatar(0, avatar);

    take_nickname(text("nickname"));
    save_params();
}

void upload_settings() {
    py::dict settings("language"_a = preferred_language, "nickname"_a = params.nickname);
    const std::string avatar = (params.avatar_files.empty() ? avatar_files_default : params.avatar_files)[0];
    // A path is a picture of this device, which the account has under another name.
    if (is_account_read() && !is_avatar_path(avatar)) settings["avatar"] = avatar;
    // The entries become keyword arguments, so an avatar left out above is not passed at all.
    api_client.attr("update_profile_settings")(**settings);
}

}  // namespace tessaly
