// The soft rounded shape behind a widget: a shadow, a fill and an edge.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include "OrvikCode/widgetry/colour.h"

namespace parts {

namespace py = pybind11;

// How much darker a raised plate is at its foot.
constexpr double foot_shade = 0.14;

struct Box {
    double x, y, width, height;

    Box shrunk(double by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
};
Box box_of(py::handle widget);

enum class Edge {
    none,
    light,  // lit from above, and shaded below, as something raised
    line,
};

class Plate {
  public:
    // Drawn at this place among the canvas's instructions: 0 is beneath them all.
    explicit Plate(const py::object& canvas, int index = 0);

    // `corner` is in density-independent pixels; a small box gets rounder, never broken, corners.
    void place(const Box& box, double corner);
    void paint(const Colour& fill, Edge edge = Edge::none, const Colour& edge_colour = {1, 1, 1, 0.16},
               double shadow = 0);

  private:
    void shape();

    struct Layer {
        py::object colour, image;
    };
    static Layer layer(const py::object& group);

    Layer shadow_, fill_, edge_;
    Edge edge_kind_ = Edge::none;
    int corner_ = -1;
};

}  // namespace parts
