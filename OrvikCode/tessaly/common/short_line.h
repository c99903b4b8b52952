// Texts from outside that are to stand on one line: names, a version.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace tessaly {

inline constexpr std::ptrdiff_t LONGEST_LINE = 40;  // characters

inline bool is_control(char c) { return (c >= 0 && c < ' ') || c == '\x7f'; }
inline bool begins_character(char c) { return (c & 0xC0) != 0x80; }  // of UTF-8

inline bool is_short_line(std::string_view text) {
    return !text.empty() && std::ranges::none_of(text, is_control) &&
           std::ranges::count_if(text, begins_character) <= LONGEST_LINE;
}

// The beginning of the text, without line breaks and other signs that nobody can read.
inline std::string short_line(std::string_view text) {
    std::string line;
    std::ptrdiff_t characters = 0;
    for (const char c : text) {
        if (is_control(c)) continue;
        if (begins_character(c) && ++characters > LONGEST_LINE) break;
        line += c;
    }
    return line;
}

}  // namespace tessaly
