// What is picked in a dialog and waits to be applied.
#pragma once

#include <optional>
#include <string>

#include "kit/language.h"

namespace tessaly {

inline std::optional<std::string> selected_music;    // the path of a music file
inline std::optional<std::string> avatar_file_name;  // without its folder

inline constexpr kit::Text music_button_text = {"选择音乐", "Music"};

}  // namespace tessaly
