// The one scale of corners, gaps and type sizes that all widgets share, in density-independent pixels.
#pragma once

#include "kit/kivy.h"

namespace parts::style {

constexpr double corner_small = 6;    // inputs, tiles, entries of a list
constexpr double corner_medium = 10;  // buttons, labels
constexpr double corner_large = 16;   // dialogs, panels

constexpr double gap_small = 4;
constexpr double gap_medium = 8;
constexpr double gap_large = 16;

constexpr double type_small = 13;
constexpr double type_normal = 15;
constexpr double type_title = 18;

// Never smaller than a fingertip needs.
constexpr double touch_height = 38;

inline double dp(double size) { return kit::from("kivy.metrics", "dp")(size).cast<double>(); }

}  // namespace parts::style
