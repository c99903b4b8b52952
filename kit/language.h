// A text that the user sees, in both languages.
#pragma once

#include <string_view>

namespace kit {

struct Text {
    const char* chn;
    const char* eng;

    // `language` is "CHN" or "ENG".
    constexpr const char* in(std::string_view language) const { return language == "CHN" ? chn : eng; }
};

}  // namespace kit
