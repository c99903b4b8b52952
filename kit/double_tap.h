// The second half of a double tap may meet what the first half has brought up, and is not meant for it.
#pragma once

#include <pybind11/pybind11.h>

#include <chrono>

namespace kit {

inline double seconds_now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// For widgets with a `changed_at`: they show something new from now on.
inline void mark_change(pybind11::handle widget) { widget.attr("changed_at") = seconds_now(); }

// Whether a tap may still be meant for what was there before.
inline bool has_just_changed(pybind11::handle widget) {
    constexpr double double_tap = 0.4;  // seconds
    return seconds_now() - widget.attr("changed_at").cast<double>() < double_tap;
}

}  // namespace kit
