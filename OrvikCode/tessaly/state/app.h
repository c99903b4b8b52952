// The application itself: its name, version, files and installation.
#pragma once

#include <string>

#include "kit/record.h"

namespace tessaly {

inline constexpr const char* APP_NAME = "Tessaly";
inline bool DEBUG = false;

inline constexpr int NUM_DECKS = 2;
inline constexpr int NUM_DEAL_ROUNDS = 25;

// What the server is told about this installation.
struct InstallMeta {
    std::string install_id;  // also the device id of a session
    std::string first_seen;
    std::string app_version;
    std::string platform;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("install_id", self.install_id);
        f("first_seen", self.first_seen);
        f("app_version", self.app_version);
        f("platform", self.platform);
    }
};

inline InstallMeta install_meta;
inline std::string INSTALL_ID;
inline std::string APP_VERSION = "1.1";
inline std::string LOG_FILE;
inline std::string PLAYER_RECORD_PATH;

// Asset folders and files, complete paths.
inline std::string card_path, img_path, avatar_path, sound_path, bgmusic_path;
inline std::string language_file, language_file_eng, language_file_chn;
inline std::string icon_file, EMPTY_IMAGE, CARD_BACK;
inline std::string font_regular, font_bold;

}  // namespace tessaly
