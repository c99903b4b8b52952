// How much larger the window is than the one that the sizes are made for.
#pragma once

#include <algorithm>
#include <array>

namespace tessaly {

struct WindowScale {
    double x, y;
    double overall;
};

// A window too small in either direction goes by the tighter one, a large one by the wider.
inline WindowScale window_scale(const std::array<double, 2>& window, const std::array<double, 2>& initial) {
    const double x = window[0] / initial[0], y = window[1] / initial[1];
    return {x, y, std::min(x, y) < 1 ? std::min(x, y) : std::max(x, y)};
}

}  // namespace tessaly
