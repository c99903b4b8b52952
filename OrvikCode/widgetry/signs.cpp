/*
 * Draws signs as smooth lines over whatever the canvas already holds. strokes() describes a sign
 * in a unit box, and draw() scales its points to the real box. The Kivy lines are made once, in
 * the constructor, and reused, so a redraw or a change of sign only replaces their points.
 */
#include "OrvikCode/widgetry/signs.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "kit/kivy.h"

namespace parts {
namespace {

struct Point {
    double x, y;
};
using Stroke = std::vector<Point>;

// The closed eye needs all four: two lids, the iris and the slash. Strokes beyond this number
// would not be drawn, so raise it with any larger sign.
constexpr std::size_t most_strokes = 4;

// Angles are in degrees, anticlockwise from the right. Both ends are included, which makes 17
// points.
Stroke arc(Point centre, double radius, double from, double to) {
    constexpr int steps = 16;
    Stroke points;
    for (int i = 0; i <= steps; ++i) {
        const double angle = (from + (to - from) * i / steps) * std::numbers::pi / 180;
        points.push_back({centre.x + radius * std::cos(angle), centre.y + radius * std::sin(angle)});
    }
    return points;
}

// In a box from (0, 0) below left to (1, 1).
std::vector<Stroke> strokes(Sign sign) {
    // Two shallow arcs that meet at the corners of the eye.
    const Stroke upper_lid = arc({0.5, 0.2}, 0.58, 31, 149), lower_lid = arc({0.5, 0.8}, 0.58, 211, 329);
    switch (sign) {
        case Sign::chevron:
            return {{{0.1, 0.68}, {0.5, 0.3}, {0.9, 0.68}}};
        case Sign::tick:
            return {{{0.08, 0.5}, {0.38, 0.18}, {0.94, 0.84}}};
        case Sign::cross:
            return {{{0.15, 0.15}, {0.85, 0.85}}, {{0.15, 0.85}, {0.85, 0.15}}};
        case Sign::up:
            return {{{0.15, 0.5}, {0.5, 0.88}, {0.85, 0.5}}, {{0.5, 0.84}, {0.5, 0.1}}};
        case Sign::eye:
            return {upper_lid, lower_lid, arc({0.5, 0.5}, 0.13, 0, 360)};
        case Sign::closed_eye:
            return {upper_lid, lower_lid, arc({0.5, 0.5}, 0.13, 0, 360), {{0.15, 0.12}, {0.85, 0.88}}};
    }
    return {};
}

}  // namespace

SignLayer::SignLayer(const py::object& canvas) : colour_(kit::from("kivy.graphics", "Color")(1, 1, 1, 1)) {
    // The colour goes in first because it tints the lines that follow it.
    canvas.attr("add")(colour_);
    for (std::size_t i = 0; i < most_strokes; ++i) {
        lines_.push_back(kit::from("kivy.graphics", "SmoothLine")());
        canvas.attr("add")(lines_.back());
    }
}

void SignLayer::draw(Sign sign, const Box& box, const Colour& colour, double width) {
    colour_.attr("rgba") = colour;
    const std::vector<Stroke> wanted = strokes(sign);
    for (std::size_t i = 0; i < lines_.size(); ++i) {
        // A line that this sign does not need gets an empty list, which clears what an earlier
        // sign left in it.
        py::list points;
        if (i < wanted.size()) {
            for (const Point& point : wanted[i]) {
                points.append(box.x + point.x * box.width);
                points.append(box.y + point.y * box.height);
            }
        }
        // A tiny box can ask for a width near 0; half a pixel is the least that is drawn.
        lines_[i].attr("width") = std::max(width, 0.5);
        lines_[i].attr("points") = points;
    }
}

}  // namespace parts
