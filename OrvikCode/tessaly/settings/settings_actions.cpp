// What the buttons of the settings dialog do.
#include <filesystem>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/choices.h"
#include "OrvikCode/tessaly/settings/last_choice.h"
#include "OrvikCode/tessaly/settings/settings_dialog.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/worker.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

std::string file_name(const std::string& path) { return std::filesystem::path(path).filename(); }

void show_nickname() { GameScreen::root().attr("player0_nickname_label").attr("text") = params.nickname; }

void start_music() {
    bg_music.attr("loop") = true;
    bg_music.attr("play")();
    kit::pause(0.5);
}

void apply_sound_effects(bool on) {
    // Without this check the dealing sound would be heard each time the settings are applied with
    // sounds on.
    if (sound_effect_on == on) return;
    sound_effect_on = on;
    if (on) play_sound(sound_deal_cards);
    else stop_sound(sound_deal_cards);
}

// A file that has gone since it was picked leaves the music as it was.
void apply_music_file() {
    // Only the last part of the paths is compared: "music/a.ogg" and "/other/a.ogg" count as the
    // same file, and the music plays on.
    if (!selected_music || file_name(*selected_music) == file_name(music_file)) return;
    kit::guarded("Changing the music", [] {
        // The search comes before any change, so that a failure here leaves the old file name and
        // the old sound in place.
        const std::string path = must_find(*selected_music);
        music_file = params.music_file = *selected_music;
        stop_sound(bg_music);
        bg_music = kit::from("kivy.core.audio", "SoundLoader").attr("load")(path);
        // Kivy's loader returns None for a file that it cannot play. With the music off the file
        // is loaded but stays silent until apply_music() starts it.
        if (music_on && !bg_music.is_none()) start_music();
    });
}

void apply_music(bool on) {
    if (music_on == on) return;
    // Noted even when no music is loaded, since apply_settings() saves this value afterwards.
    music_on = on;
    if (bg_music.is_none()) return;
    if (on) start_music();
    else stop_sound(bg_music);
}

bool is_on(const py::object& dialog, const char* name) {
    return dialog.attr(name).attr("active").cast<bool>();
}

}  // namespace

void apply_settings(const py::object& dialog) {
    const py::object name_input = dialog.attr("name_input");
    // An emptied field means no change: the saved nickname is put back before take_nickname()
    // reads the field below.
    if (py::len(name_input.attr("text")) == 0) name_input.attr("text") = params.nickname;

    // A theme picked a moment ago may still be waiting. It has to take effect now, because
    // theme_main and background_theme are copied into `params` below.
    for (const char* themes : {"theme_main_spinner", "theme_spinner"}) finish_choice(dialog.attr(themes));
    apply_sound_effects(is_on(dialog, "sound_effect_toggle_switch"));
    params.language = language;
    params.theme_main = theme_main;
    params.background_theme = background_theme;
    take_nickname(name_input.attr("text").cast<std::string>());
    // The file goes before the switch, so that music turned on in the same step starts with the
    // newly picked file.
    apply_music_file();
    apply_music(is_on(dialog, "music_toggle_switch"));
    params.music_on = music_on;
    params.sound_effect_on = sound_effect_on;
    save_params();

    if (IS_LOGGED_IN) upload_settings();
    show_nickname();
    dialog.attr("dismiss")();
}

// The themes in use stay until the next start.
void default_settings(const py::object& dialog) {
    avatar_files = avatar_files_default;
    music_file = params_default.music_file;
    music_on = sound_effect_on = false;

    // Language and nickname are not reset: the language in use and the name typed in the dialog
    // are saved.
    params.language = language;
    params.theme_main = "dark";
    params.background_theme = "Default";
    take_nickname(dialog.attr("name_input").attr("text").cast<std::string>());
    params.avatar_files = avatar_files;
    params.music_file = music_file;
    params.music_on = music_on;
    params.sound_effect_on = sound_effect_on;
    save_params();

    stop_sound(bg_music);
    show_nickname();
    dialog.attr("dismiss")();
}

void privacy_settings(const py::object& dialog) {
    AdMob.attr("showPrivacyOptionsForm")();
    dialog.attr("dismiss")();
}

}  // namespace tessaly
