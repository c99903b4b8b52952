// Where the tour puts its panel of text, and the arrow from there to what the step frames.
// All numbers are pixels of the window, y upwards.
#pragma once

#include <array>
#include <vector>

namespace tessaly {

struct Frame {
    double x = 0, y = 0, width = 0, height = 0;

    double right() const { return x + width; }
    double top() const { return y + height; }
    bool touches(const Frame& other) const {
        return x < other.right() && other.x < right() && y < other.top() && other.y < top();
    }
    double center_x() const { return x + width / 2; }
    double center_y() const { return y + height / 2; }
};

struct TourView {
    Frame overlay;
    Frame target;
    bool panel_above;  // the target, if there is room
    double margin;     // of the panel, to the overlay's edges and to the target
    double font_size;
    double dp;                      // pixels in a density-independent one
    std::vector<Frame> texts = {};  // of the table, which stay readable if there is room
};

double panel_width(const TourView& view);
double text_width(const TourView& view);

struct Panel {
    Frame frame;
    double text_height;
    double button_width, button_height;
};

// `text_height` is that of the text when it is wrapped at text_width().
Panel place_panel(const TourView& view, double text_height);

struct Arrow {
    std::array<double, 4> shaft;  // both ends
    std::array<double, 6> head;   // its tip, then its two other corners
};

// From the middle of the panel's edge that faces the target to just short of the target's centre. Where there
// are texts it starts opposite the target, or as near to that as leaves them free. `unit` is a
// density-independent pixel at the table's scale.
Arrow arrow_to_target(const Frame& panel, const Frame& target, double unit,
                      const std::vector<Frame>& texts = {});

}  // namespace tessaly
