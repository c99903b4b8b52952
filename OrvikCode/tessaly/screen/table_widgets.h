// What the table screens are put together from. They are written as trees of these.
#pragma once

#include <pybind11/pybind11.h>

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "OrvikCode/widgetry/parts.h"
#include "kit/kivy.h"

namespace tessaly {

namespace py = pybind11;
using namespace pybind11::literals;
using kit::from;
using kit::tree;
using parts::Hint;

// The table under construction. The whole application reaches its widgets by the names kept here.
class Table {
  public:
    explicit Table(py::object root) : root_(std::move(root)) {}

    const py::object& root() const { return root_; }

    py::object keep(const std::string& name, py::object widget) const {
        root_.attr(name.c_str()) = widget;
        return widget;
    }

    // Also makes it this player's entry in a list that goes by player number.
    py::object keep_for_player(const char* list, int player, const std::string& name,
                               py::object widget) const {
        root_.attr(list)[py::int_(player)] = widget;
        return keep(name, std::move(widget));
    }

  private:
    py::object root_;
};

// The width of the gaps between the table's parts, in pixels: one hundredth of the window's shorter side.
double table_gap();

// A place on its parent: pos({"center_x", 0.5}, {"y", 0.2}).
struct At {
    const char* side;
    double share;
};
py::object placed(py::object widget, std::initializer_list<At> hints);

py::object spacer(Hint size_hint);

// Members side by side, or one above the other.
py::object strip(int columns, Hint size_hint);
py::object column(Hint size_hint);

py::object text_button(const std::string& text, Hint size_hint);

// Buttons without a plate of the theme's colour: a picture or a text on a light ground.
py::object display_tile(py::dict content, Hint size_hint);

// A picture that keeps its shape.
py::object picture(const std::string& source);

}  // namespace tessaly
