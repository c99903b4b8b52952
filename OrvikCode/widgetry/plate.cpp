/*
 * Draws a plate as three stretched pictures, from back to front a shadow, a fill and an edge. The
 * pictures hold shape in their alpha and are white apart from the shading of a raised one, so a
 * Color instruction before each gives the tint. place() sets the geometry and asks for new
 * pictures only when the corner changes; paint() sets the colours and does so only when the kind
 * of edge changes. Textures are kept by shape and corner and shared between plates, so resizing or
 * recolouring rarely computes pixels.
 */
#include "OrvikCode/widgetry/plate.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <utility>

#include "OrvikCode/widgetry/style.h"
#include "kit/kivy.h"

namespace parts {
namespace {

using namespace pybind11::literals;

enum class Shape { fill, raised, line, light, shadow };

// How far the shadow reaches beyond its plate, and how far it falls, in density-independent pixels.
constexpr double shadow_reach = 5;
constexpr double shadow_drop = 1.5;

// A shape is a small square picture whose middle is stretched; these are its measures in pixels.
struct Measures {
    int corner;
    int border;  // what is not stretched, on each side
    int middle;  // what is
    double line;
    double reach;
};

// Eases from 0 to 1 with a flat start and end, so the shadow and the lit edge fade without a
// visible seam; 0.25 gives about 0.16.
double smooth(double t) {
    t = std::clamp(t, 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

// How strongly the pixel is covered: 0 to 1. `inside` is its distance from the outline, `up` from 0 to 1.
double coverage(Shape shape, const Measures& m, double inside, double up) {
    // Half a pixel is added so that a pixel centred on the outline is half covered, which smooths
    // the curve.
    const double fill = std::clamp(inside + 0.5, 0.0, 1.0);
    // With a line of 1, the outermost pixel of a straight side has `inside` 0.5 and is fully
    // covered; the next has 1.5 and gets 0.
    const double rim = fill * std::clamp(m.line - inside + 0.5, 0.0, 1.0);
    switch (shape) {
        case Shape::fill:
        case Shape::raised:
            return fill;
        case Shape::line:
            return rim;
        case Shape::light:
            return rim * smooth(up);
        case Shape::shadow:
            // The fade is centred on the outline: 0 at `reach` outside it, 0.5 on it and 1 at
            // `reach` inside.
            return smooth((inside + m.reach) / (2 * m.reach));
    }
    return 0;
}

std::string pixels(Shape shape, const Measures& m) {
    const int side = 2 * m.border + m.middle;
    const double margin = shape == Shape::shadow ? m.reach : 0;
    // The shadow's outline is drawn `reach` inside the picture's border, which leaves room for the
    // outer half of its fade.
    const double half = side / 2.0 - margin;
    const double corner = std::min<double>(std::max<double>(m.corner, margin), half);
    std::string bytes;
    bytes.reserve(4u * static_cast<std::size_t>(side) * static_cast<std::size_t>(side));
    for (int row = 0; row < side; ++row) {
        for (int column = 0; column < side; ++column) {
            // Distance to a rounded box, measured from the centre of the corner's circle and
            // folded by symmetry into one quarter. For a fill with corner 10 and side 26, column 0
            // in a middle row has x = 12.5 - 3 = 9.5 and y below 0, so it lies 10 - 9.5 = 0.5
            // inside.
            const double x = std::abs(column + 0.5 - side / 2.0) - (half - corner);
            const double y = std::abs(row + 0.5 - side / 2.0) - (half - corner);
            const double outside =
                std::hypot(std::max(x, 0.0), std::max(y, 0.0)) + std::min(std::max(x, y), 0.0);
            const double up = (row + 0.5) / side;
            const double alpha = coverage(shape, m, corner - outside, up);
            // The tone changes in the middle alone, which is stretched over most of the plate.
            const double rise = std::clamp((row + 0.5 - m.border) / m.middle, 0.0, 1.0);
            // Only a raised plate is shaded: 1 - 0.14 = 0.86 at the foot, stored as 219, up to 255
            // at the top.
            const double tone = shape == Shape::raised ? 1 - foot_shade * (1 - rise) : 1;
            bytes.append(3, static_cast<char>(std::lround(255 * tone)));
            bytes.push_back(static_cast<char>(std::lround(255 * alpha)));
        }
    }
    return bytes;
}

// The border must hold the whole corner and the line, or stretching would distort them. At one
// pixel per dp, a corner of 10 gives a fill a border of 10 + 1 + 1 = 12 and a shadow one of 5 + 10
// = 15. A raised plate has a middle of 24 pixels so that its shading has steps to run through.
Measures measures(Shape shape, int corner) {
    const double line = std::max(1.0, style::dp(1));
    const double reach = style::dp(shadow_reach);
    const int border = shape == Shape::shadow
                           ? static_cast<int>(std::ceil(reach + std::max<double>(corner, reach)))
                           : corner + static_cast<int>(std::ceil(line)) + 1;
    return {corner, border, shape == Shape::raised ? 24 : 2, line, reach};
}

const py::object& texture(Shape shape, int corner) {
    // Made once for each corner; never freed, since the interpreter goes first.
    static auto* made = new std::map<std::pair<Shape, int>, py::object>;
    // A new key inserts a null object, which tests false and so marks a texture still to be made.
    // Map entries do not move, so the returned reference stays valid as others are added.
    py::object& texture = (*made)[{shape, corner}];
    if (texture) return texture;
    const Measures m = measures(shape, corner);
    const int side = 2 * m.border + m.middle;
    texture = kit::from("kivy.graphics.texture", "Texture")
                  .attr("create")("size"_a = py::make_tuple(side, side), "colorfmt"_a = "rgba");
    texture.attr("wrap") = "clamp_to_edge";
    // Phones drop their textures when the game goes to the background.
    const auto fill = [shape, m](py::object into) {
        // The pixels are computed afresh on each call, from a shape and measures captured by
        // value, because a reload comes long after texture() has returned.
        into.attr("blit_buffer")(py::bytes(pixels(shape, m)), "colorfmt"_a = "rgba", "bufferfmt"_a = "ubyte");
    };
    fill(texture);
    texture.attr("add_reload_observer")(py::cpp_function(fill, py::name("fill_plate")));
    return texture;
}

void set_image(const py::object& image, Shape shape, int corner) {
    // Must come from the same measures as the texture, so that Kivy cuts the picture exactly where
    // its middle begins.
    const int border = measures(shape, corner).border;
    image.attr("texture") = texture(shape, corner);
    image.attr("border") = py::make_tuple(border, border, border, border);
}

void set_box(const py::object& image, const Box& box) {
    image.attr("pos") = py::make_tuple(box.x, box.y);
    image.attr("size") = py::make_tuple(std::max(box.width, 0.0), std::max(box.height, 0.0));
}

}  // namespace

Box box_of(py::handle widget) {
    const auto [x, y] = widget.attr("pos").cast<std::pair<double, double>>();
    const auto [width, height] = widget.attr("size").cast<std::pair<double, double>>();
    return {x, y, width, height};
}

// A Color applies to what is drawn after it, so it goes in before its image. Its alpha of 0 keeps
// the layer invisible until paint() is called.
Plate::Layer Plate::layer(const py::object& group) {
    Layer made{kit::from("kivy.graphics", "Color")(1, 1, 1, 0),
               kit::from("kivy.graphics", "BorderImage")("auto_scale"_a = "both_lower")};
    group.attr("add")(made.colour);
    group.attr("add")(made.image);
    return made;
}

Plate::Plate(const py::object& canvas, int index) {
    const py::object group = kit::from("kivy.graphics", "InstructionGroup")();
    shadow_ = layer(group);
    fill_ = layer(group);
    edge_ = layer(group);
    canvas.attr("insert")(index, group);
}

void Plate::place(const Box& box, double corner) {
    // Whole pixels keep the edges sharp.
    const double x = std::round(box.x), y = std::round(box.y);
    // The far edges are rounded, not the size: x 10.4 and width 20.3 run from 10 to 31, so boxes
    // that share an edge still meet.
    const Box sharp{x, y, std::round(box.x + box.width) - x, std::round(box.y + box.height) - y};
    const double room = std::max(0.0, std::min(sharp.width, sharp.height));
    // A box 15 pixels high allows at most 7. `corner_` starts at -1, so the first call always
    // makes the pictures.
    const int wanted = static_cast<int>(std::min(style::dp(corner), room / 2));
    if (wanted != corner_) {
        corner_ = wanted;
        shape();
    }
    set_box(fill_.image, sharp);
    set_box(edge_.image, sharp);
    // Grown by the same reach that pixels() leaves as a margin, so the shadow's outline matches
    // the plate before it is dropped.
    Box below = sharp.shrunk(-style::dp(shadow_reach));
    below.y -= style::dp(shadow_drop);
    set_box(shadow_.image, below);
}

void Plate::shape() {
    set_image(fill_.image, edge_kind_ == Edge::light ? Shape::raised : Shape::fill, corner_);
    set_image(edge_.image, edge_kind_ == Edge::light ? Shape::light : Shape::line, corner_);
    set_image(shadow_.image, Shape::shadow, corner_);
}

void Plate::paint(const Colour& fill, Edge edge, const Colour& edge_colour, double shadow) {
    if (edge != edge_kind_) {
        edge_kind_ = edge;
        // Before the first place() there is no corner to draw with; place() will then use the kind
        // stored here. The two may therefore be called in either order.
        if (corner_ >= 0) shape();
    }
    fill_.colour.attr("rgba") = fill;
    edge_.colour.attr("rgba") = edge == Edge::none ? Colour{0, 0, 0, 0} : edge_colour;
    shadow_.colour.attr("rgba") = Colour{0, 0, 0, shadow};
}

}  // namespace parts
