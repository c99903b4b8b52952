/*
 * Loads, plays and releases the music and the effects as Kivy sounds kept in shared variables.
 * load_sounds fills them one by one, each under a guard of its own, so that one failure does not
 * keep the rest from loading. The functions that play or stop a sound skip none, so they can be
 * called before loading has finished.
 */
#include "OrvikCode/tessaly/state/sounds.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/sounds.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {
namespace {

// Refers to the shared variable itself, so that assigning through an entry of the table fills the
// one that the game plays.
struct Effect {
    py::object& sound;
    const char* stem;
};

const Effect effects[] = {
    {sound_deal_cards, "deal"}, {sound_call, "call"},   {sound_anti_call, "anti_call"},
    {sound_won, "won"},         {sound_lost, "lost"},   {sound_level_up, "level_up"},
    {sound_tractor, "tractor"}, {sound_flush, "flush"}, {sound_play_card, "play_card"},
};

void release(const py::object& sound) {
    if (sound.is_none()) return;
    kit::guarded("Stopping a sound", [&sound] {
        sound.attr("stop")();
        if (py::hasattr(sound, "unload")) sound.attr("unload")();
    });
}

// The application may have moved since the path was stored; the music then lies under the same name.
std::string find_music() {
    if (kit::from("os.path", "isfile")(music_file).cast<bool>()) return music_file;
    // "/old/a.ogg" becomes "a.ogg". Without a separator find_last_of gives npos, and npos + 1 is
    // 0, so a bare name is kept whole.
    return must_find(bgmusic_path + "/" + music_file.substr(music_file.find_last_of("/\\") + 1));
}

}  // namespace

py::object preload_sound(const std::string& file_path) {
    return kit::from("kivy.core.audio", "SoundLoader").attr("load")(must_find(file_path));
}

void play_sound(const py::object& sound) {
    if (sound_effect_on && !sound.is_none()) sound.attr("play")();
}

void stop_sound(const py::object& sound) {
    if (!sound.is_none()) sound.attr("stop")();
}

void start_deal_sound() {
    if (!sound_effect_on || sound_deal_cards.is_none()) return;
    // A deal sound that is already playing is left alone instead of being started again.
    if (py::str("play").equal(sound_deal_cards.attr("state"))) return;
    sound_deal_cards.attr("loop") = true;
    sound_deal_cards.attr("play")();
}

void stop_deal_sound() { stop_sound(sound_deal_cards); }

void load_music() {
    bg_music = py::none();
    kit::guarded("Loading the music", [] {
        bg_music = preload_sound(find_music());
        // With music off the sound stays loaded but silent.
        if (bg_music.is_none() || !music_on) return;
        bg_music.attr("loop") = true;
        bg_music.attr("volume") = 0.8;
        bg_music.attr("play")();
    });
}

void load_sounds() {
    kit::log_info("Start loading sounds in background thread.");
    load_music();
    for (const auto& [sound, stem] : effects) {
        kit::guarded("Loading a sound",
                     [&] { sound = preload_sound(sound_path + "/" + stem + SOUND_FILE_EXT); });
    }
}

void stop_sounds() {
    release(bg_music);
    for (const Effect& effect : effects) release(effect.sound);
}

}  // namespace tessaly
