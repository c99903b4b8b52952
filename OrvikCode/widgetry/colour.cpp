/*
 * Mixes colours and measures how far apart two of them are in brightness. readable builds on the
 * rest: is_light chooses black or white as the end to move toward, mix takes the text there in
 * steps, and contrast decides when to stop. No state is kept between calls.
 */
#include "OrvikCode/widgetry/colour.h"

#include <algorithm>
#include <cmath>

namespace parts {
namespace {

constexpr double readable_contrast = 4.6;  // 4.5 with room for rounding to bytes

double luminance(const Colour& colour) {
    const auto linear = [](double c) {
        return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(colour.red) + 0.7152 * linear(colour.green) + 0.0722 * linear(colour.blue);
}

}  // namespace

Colour mix(const Colour& a, const Colour& b, double share) {
    const auto between = [share](double from, double to) { return from + (to - from) * share; };
    return {between(a.red, b.red), between(a.green, b.green), between(a.blue, b.blue), a.alpha};
}

Colour faded(const Colour& colour, double opacity) {
    return {colour.red, colour.green, colour.blue, opacity};
}

Colour grey_of(const Colour& colour) {
    const double grey = 0.3 * colour.red + 0.59 * colour.green + 0.11 * colour.blue;
    return {grey, grey, grey, colour.alpha};
}

double contrast(const Colour& a, const Colour& b) {
    const double one = luminance(a), other = luminance(b);
    return (std::max(one, other) + 0.05) / (std::min(one, other) + 0.05);
}

bool is_light(const Colour& colour) { return contrast(colour, black) > contrast(colour, white); }

Colour readable(const Colour& text, const Colour& plate) {
    const Colour& far_end = is_light(plate) ? black : white;
    for (double share = 0; share < 1; share += 0.05) {
        const Colour candidate = mix(text, far_end, share);
        if (contrast(candidate, plate) >= readable_contrast) return faded(candidate, 1);
    }
    // On a plate where black and white do equally well, each reaches only about 4.58, so no step
    // may pass. The far end is then the best there is.
    return far_end;
}

}  // namespace parts
