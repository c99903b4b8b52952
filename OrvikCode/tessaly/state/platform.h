// The device, and the sizes that follow from it.
#pragma once

#include <array>
#include <string>

namespace tessaly {

inline std::string PLAT_FORM;  // "android", "ios" or a desktop system's name
inline bool IS_MOBILE = false, IS_ANDROID = false, IS_IOS = false;
inline std::string DEVICE_TYPE = "desktop";  // or "phone", "tablet"
inline bool NO_AUDIO_DRIVER = false;

using Size = std::array<double, 2>;

inline Size DESIRED_WINDOW_SIZE, INITIAL_WINDOW_SIZE;
inline Size RUNNING_WINDOW_SIZE = {800, 600};
inline double SIZE_SCALE = 0.5;

// Sizes at scale 1; the table's current ones are GameScreen's.
inline double CARD_DISPLAY_SCALE = 0.8;
inline double SPACING_SIZE;  // before dp()
inline double FONT_SIZE;
inline double CARD_WIDTH, CARD_HEIGHT;
inline double overlap_step_width, overlap_step_height;

// Kivy's density-independent and font pixels.
double dp(double size);
double sp(double size);

}  // namespace tessaly
