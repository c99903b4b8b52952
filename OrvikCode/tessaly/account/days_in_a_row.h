// Signing in day after day earns experience.
#pragma once

#include <algorithm>
#include <optional>

namespace tessaly {

// The days in a row to be told to the server when the last counted sign-in lies `days_since` days back;
// nothing when today has been counted already.
constexpr std::optional<int> days_in_a_row(int days_since, int days_so_far) {
    if (days_since <= 0) return {};
    return days_since == 1 ? days_so_far + 1 : 0;
}

// In experience points.
constexpr int sign_in_bonus(int days_in_a_row) { return std::min(days_in_a_row, 50) * 100; }

}  // namespace tessaly
