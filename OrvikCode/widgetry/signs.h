// Small drawn signs on buttons and switches: smooth strokes instead of letters that a font may lack.
#pragma once

#include <vector>

#include "OrvikCode/widgetry/plate.h"

namespace parts {

enum class Sign { chevron, tick, eye, closed_eye, cross, up };

class SignLayer {
  public:
    explicit SignLayer(const py::object& canvas);
    void draw(Sign sign, const Box& box, const Colour& colour, double width);

  private:
    py::object colour_;
    std::vector<py::object> lines_;
};

}  // namespace parts
