// Colours, and text that stays readable on them.
#pragma once

#include "kit/color.h"

namespace parts {

using Colour = kit::Color;

constexpr Colour white{1, 1, 1, 1};
constexpr Colour black{0, 0, 0, 1};

// `share` of `b` in `a`; the opacity is that of `a`.
Colour mix(const Colour& a, const Colour& b, double share);
Colour faded(const Colour& colour, double opacity);
Colour grey_of(const Colour& colour);

bool is_light(const Colour& colour);

// From 1 (the same) to 21 (black on white).
double contrast(const Colour& a, const Colour& b);

// The text colour itself when it reads well on the plate, else the nearest tint or shade of it that does.
Colour readable(const Colour& text, const Colour& plate);

}  // namespace parts
