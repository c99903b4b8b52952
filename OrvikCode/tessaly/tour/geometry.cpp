/*
 * Works out where the tour's panel stands and how the arrow runs from it to the target, without
 * keeping any state. The width comes first, from the overlay alone; the caller wraps its text at
 * text_width() and passes the resulting height to place_panel. The panel is then centred on the
 * target, held within the overlay's margins and moved up or down off the table's texts.
 * arrow_to_target needs the finished frame, so it comes last.
 */
#include "OrvikCode/tessaly/tour/geometry.h"

#include <algorithm>
#include <cmath>

namespace tessaly {
namespace {

// Like std::clamp, but the lower limit wins when there is no room between them.
double within(double value, double low, double high) { return std::max(low, std::min(value, high)); }

double panel_left(const TourView& view, double width) {
    // With an overlay from 0 to 400, a margin of 12 and a width of 300, a target centred at 50
    // asks for -100 and gets 12.
    return within(view.target.center_x() - width / 2, view.overlay.x + view.margin,
                  view.overlay.right() - width - view.margin);
}

// Further from the target until no text is covered, or where it was when there is no such place.
double clear_of_texts(const TourView& view, Frame panel, double lowest, double highest) {
    const double start = panel.y;
    const bool is_above = panel.center_y() > view.target.center_y();
    const auto covered = [&] {
        return std::ranges::find_if(view.texts, [&](const Frame& text) { return panel.touches(text); });
    };
    // Each pass moves the panel past the text it found, in one direction only, so the loop ends
    // with nothing covered or a limit passed.
    for (auto text = covered(); text != view.texts.end(); text = covered()) {
        const double gap = 0.7 * text->height;  // leaves room for the button around it
        // For a text at 100 with height 20 the gap is 14: a panel of height 50 goes to 134 when
        // above, or to 36 when below.
        panel.y = is_above ? text->top() + gap : text->y - panel.height - gap;
        if (panel.y < lowest || panel.y > highest) return start;
    }
    return panel.y;
}

// On the side asked for; on the other one when that lacks room.
double panel_bottom(const TourView& view, double width, double height) {
    const double gap = view.margin + 10 * view.dp;
    const double below = view.target.y - height - gap, above = view.target.top() + gap;
    const double lowest = view.overlay.y + view.margin, highest = view.overlay.top() - height - view.margin;
    // Only the side asked for is tested. With a gap of 22, a height of 100 and a target at 100,
    // below would be -22, so the panel goes above.
    const bool is_above = view.panel_above ? above <= highest : below < lowest;
    // When the other side is too small as well, this keeps the panel inside the overlay, even if
    // it then covers the target.
    const double bottom = within(is_above ? above : below, lowest, highest);
    return clear_of_texts(view, {panel_left(view, width), bottom, width, height}, lowest, highest);
}

}  // namespace

double panel_width(const TourView& view) {
    const double room = std::max(0.6 * view.overlay.width - 2 * view.margin, 40 * view.dp);
    // The room wins over the minimum of 100 dp: with 40 dp of room the panel is 40 dp wide.
    return std::min(room, std::max(0.82 * room, 100 * view.dp));
}

double text_width(const TourView& view) { return std::max(panel_width(view) - 4 * view.dp, 2 * view.dp); }

Panel place_panel(const TourView& view, double text_height) {
    const double font_size = view.font_size, dp = view.dp, width = panel_width(view);
    Panel panel;
    panel.text_height = std::max(text_height, 2 * font_size);
    // At font size 20 an overlay 600 high asks for 36 and gets 24; one 300 high asks for 18 and
    // gets 20.
    panel.button_height = std::min(1.2 * font_size, std::max(font_size, 0.06 * view.overlay.height));
    panel.button_width = std::min(4 * font_size, std::max(2 * font_size, 0.26 * width));

    const double top_padding = 4 * dp, bottom_padding = 8 * dp;
    const double spacing = std::min(4 * dp, std::max(2 * dp, 0.012 * view.overlay.height));
    const double height = top_padding + panel.text_height + spacing + panel.button_height + bottom_padding;
    panel.frame = {panel_left(view, width), panel_bottom(view, width, height), width, height};
    return panel;
}

namespace {

Arrow arrow_from(double start_x, double start_y, const Frame& target, double unit) {
    const double gap = 6 * unit, head_length = 16 * unit, half_width = 8 * unit;
    const double dx = target.center_x() - start_x, dy = target.center_y() - start_y;
    const double length = std::hypot(dx, dy);
    // When the start lies on the target's centre there is no direction to divide out, and the
    // arrow points straight up.
    const bool has_direction = length >= 0.0001;
    const double ux = has_direction ? dx / length : 0, uy = has_direction ? dy / length : 1;

    // Pointing straight up at (100, 200) with unit 1, the tip is at (100, 194), the shaft ends at
    // (100, 178) and the head's corners are at (92, 178) and (108, 178).
    const double tip_x = target.center_x() - ux * gap, tip_y = target.center_y() - uy * gap;
    const double base_x = tip_x - ux * head_length, base_y = tip_y - uy * head_length;
    return {
        .shaft = {start_x, start_y, base_x, base_y},
        .head = {tip_x, tip_y, base_x - uy * half_width, base_y + ux * half_width, base_x + uy * half_width,
                 base_y - ux * half_width},
    };
}

// Whether it crosses a text other than the target's own.
bool crosses_text(const Arrow& arrow, const Frame& target, const std::vector<Frame>& texts) {
    constexpr int points = 50;
    const double x = arrow.shaft[0], y = arrow.shaft[1], dx = arrow.head[0] - x, dy = arrow.head[1] - y;
    for (int i = 0; i <= points; ++i) {
        // A frame without size still touches any frame it lies strictly inside, so it serves as a
        // point.
        const Frame point{x + dx * i / points, y + dy * i / points};
        const auto lies_on = [&point](const Frame& place) { return place.touches(point); };
        // The target's own caption may be among the texts, so points on the target do not count.
        if (!lies_on(target) && std::ranges::any_of(texts, lies_on)) return true;
    }
    return false;
}

}  // namespace

Arrow arrow_to_target(const Frame& panel, const Frame& target, double unit, const std::vector<Frame>& texts) {
    const double edge = target.center_y() > panel.center_y() ? panel.top() : panel.y;
    if (texts.empty()) return arrow_from(panel.center_x(), edge, target, unit);

    // Before it is held within the panel, the start moves sideways no further than the arrow is
    // high, which is a slope of 45 degrees.
    const double corner = 8 * unit, steepest = std::abs(target.center_y() - edge);
    const auto arrow_beside = [&](double offset) {
        const double start = within(target.center_x() + offset, panel.x + corner, panel.right() - corner);
        return arrow_from(start, edge, target, unit);
    };
    // Tries 0, then 2 units right and left, then 4, so the first free arrow is the one nearest to
    // the target.
    for (double offset = 0; offset <= steepest; offset += 2 * unit) {
        for (const double side : {offset, -offset}) {
            const Arrow arrow = arrow_beside(side);
            if (!crosses_text(arrow, target, texts)) return arrow;
        }
    }
    // No start leaves the texts free, so the arrow crosses one from opposite the target.
    return arrow_beside(0);
}

}  // namespace tessaly
