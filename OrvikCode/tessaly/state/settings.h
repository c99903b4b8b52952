// What the user chose on this device. The settings file holds `params`; the variables below hold the
// values in use.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "kit/language.h"
#include "kit/record.h"

namespace tessaly {

inline const std::vector<std::string> avatar_files_default = {"avatar_47.zip", "avatar_22.zip",
                                                              "avatar_48.zip", "avatar_26.zip"};
inline constexpr const char* SOUND_FILE_EXT = ".ogg";

struct Params {
    bool first_time_run = true;
    std::string language = "ENG";
    std::string theme_main = "Dark";
    std::string background_theme = "Default";
    std::vector<std::string> avatar_files = avatar_files_default;  // by player number
    std::string nickname = "Player";
    std::string music_file;
    bool music_on = false;
    bool sound_effect_on = true;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("first_time_run", self.first_time_run);
        f("language", self.language);
        f("theme_main", self.theme_main);
        f("background_theme", self.background_theme);
        f("avatar_files", self.avatar_files);
        f("nickname", self.nickname);
        f("music_file", self.music_file);
        f("music_on", self.music_on);
        f("sound_effect_on", self.sound_effect_on);
    }
};

inline Params params_default;  // complete once the assets are found
inline Params params;
void save_params();
void take_nickname(const std::string& nickname);  // as a line that fits; the default when there is none

inline bool IS_FIRST_TIME_RUN = true;  // of this run, whatever `params` says by now
inline std::vector<std::string> avatar_files = avatar_files_default;
void set_avatar(std::size_t player, const std::string& file);  // in use and in `params`
inline std::string music_file;
inline bool music_on = false, sound_effect_on = true;

// The code by which the server knows a language.
inline std::string server_language(std::string_view of_language) {
    return of_language == "CHN" ? "zh-hans" : "en";
}

// "CHN" or "ENG", and the code by which the server knows it. They change together.
inline std::string language = "ENG";
inline std::string preferred_language = "en";
void set_language(const std::string& to_language);

// A text in the language in use.
inline std::string tr(const char* chn, const char* eng) { return kit::Text{chn, eng}.in(language); }
inline std::string tr(const kit::Text& text) { return text.in(language); }

// Takes language, avatar and nickname from the signed-in user's profile, and shows the language.
void update_local_params(pybind11::object profile_data, pybind11::object api_client);

// Sends language, nickname and avatar to the user's account.
void upload_settings();

}  // namespace tessaly
