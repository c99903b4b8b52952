#include "OrvikCode/tessaly/tour/geometry.h"

#include <algorithm>
#include <cmath>

namespace tessaly {
namespace {

// Like std::clamp, but the lower limit wins when there is no room between them.
double within(double value, double low, double high) { return std::max(low, std::min(value, high)); }

double panel_left(const TourView& view, double width) {
    return within(view.target.center_x() - width / 2, view.overlay.x + view.margin,
                  view.overlay.right() - width - view.margin);
}

// On the side asked for; on the other one when that lacks room.
double panel_bottom(const TourView& view, double height) {
    const double gap = view.margin + 10 * view.dp;
    const double below = view.target.y - height - gap, above = view.target.top() + gap;
    const double lowest = view.overlay.y + view.margin, highest = view.overlay.top() - height - view.margin;
    const bool is_above = view.panel_above ? above <= highest : below < lowest;
    return within(is_above ? above : below, lowest, highest);
}

}  // namespace

double panel_width(const TourView& view) {
    const double room = std::max(0.6 * view.overlay.width - 2 * view.margin, 40 * view.dp);
    return std::min(room, std::max(0.82 * room, 100 * view.dp));
}

double text_width(const TourView& view) { return std::max(panel_width(view) - 4 * view.dp, 2 * view.dp); }

Panel place_panel(const TourView& view, double text_height) {
    const double font_size = view.font_size, dp = view.dp, width = panel_width(view);
    Panel panel;
    panel.text_height = std::max(text_height, 2 * font_size);
    panel.button_height = std::min(1.2 * font_size, std::max(font_size, 0.06 * view.overlay.height));
    panel.button_width = std::min(4 * font_size, std::max(2 * font_size, 0.26 * width));

    const double top_padding = 4 * dp, bottom_padding = 8 * dp;
    const double spacing = std::min(4 * dp, std::max(2 * dp, 0.012 * view.overlay.height));
    const double height = top_padding + panel.text_height + spacing + panel.button_height + bottom_padding;
    panel.frame = {panel_left(view, width), panel_bottom(view, height), width, height};
    return panel;
}

Arrow arrow_to_target(const Frame& panel, const Frame& target, double unit) {
    const double gap = 6 * unit, head_length = 16 * unit, half_width = 8 * unit;
    const double start_x = within(target.center_x(), panel.x + half_width, panel.right() - half_width);
    const double start_y = target.center_y() > panel.center_y() ? panel.top() : panel.y;
    const double dx = target.center_x() - start_x, dy = target.center_y() - start_y;
    const double length = std::hypot(dx, dy);
    const bool has_direction = length >= 0.0001;
    const double ux = has_direction ? dx / length : 0, uy = has_direction ? dy / length : 1;

    const double tip_x = target.center_x() - ux * gap, tip_y = target.center_y() - uy * gap;
    const double base_x = tip_x - ux * head_length, base_y = tip_y - uy * head_length;
    return {
        .shaft = {start_x, start_y, base_x, base_y},
        .head = {tip_x, tip_y, base_x - uy * half_width, base_y + ux * half_width, base_x + uy * half_width,
                 base_y - ux * half_width},
    };
}

}  // namespace tessaly
