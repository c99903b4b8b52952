// Colours: two colour themes for windows and dialogs, six background themes for the buttons.
#pragma once

#include <string>
#include <string_view>

#include "kit/color.h"

namespace tessaly {

using kit::Color;

struct ButtonTheme {
    const char* name;
    Color button_bg, bn_text_color;
};

inline constexpr ButtonTheme THEMES[] = {
    {"Default", {0.26, 0.32, 0.61, 1}, {0.9, 0.9, 0.9, 1}},
    {"Morning", {0.3, 0.5, 0.3, 1}, {0.9, 0.1, 0.1, 1}},
    {"Noon", {0.3, 0.6, 0.7, 1}, {0.9, 0.1, 0.1, 1}},
    {"Afternoon", {0.45, 0.35, 0.25, 1}, {0.9, 0.9, 0.9, 1}},
    {"Evening", {0.2, 0.4, 0.7, 1}, {0.9, 0.9, 0.1, 1}},
    {"Night", {0.4, 0.4, 0.3, 1}, {1, 1, 1, 1}},
};

// Null for a name that is none of them.
const ButtonTheme* find_theme(std::string_view name);

struct DarkLight {
    Color dark, light;

    constexpr Color in(std::string_view theme) const { return theme == "Light" ? light : dark; }
};

inline constexpr DarkLight window_text_color_both = {{1, 1, 1, 1}, {0, 0, 0, 1}};
inline constexpr DarkLight input_bg_color_both = {{0.2, 0.2, 0.2, 0.8}, {0.8, 0.8, 0.8, 0.8}};
inline constexpr DarkLight input_text_color_both = {{1, 1, 1, 1}, {0, 0, 0, 1}};

inline constexpr Color flat_img_disabled_color = {0.9, 0.9, 0.9, 0.9};
inline constexpr Color score_label_color = {0.9, 0.1, 0.1, 1};

inline std::string theme_main = "Dark";           // or "Light"
inline std::string background_theme = "Default";  // a name of THEMES

// The colours in use.
inline Color window_text_color, input_bg_color, input_text_color;
inline Color button_color, bn_text_color;
inline Color background_color;  // of the window and of dialogs

// Sets the colours above from the two themes.
void apply_color_theme();
void apply_button_theme();

}  // namespace tessaly
