#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// The class of the layer that lies over every screen: it dims the table, frames one part of it and says what
// that is for, with the buttons Skip and Next. Hidden until show_step().
pybind11::object make_tour_overlay_class();

}  // namespace tessaly
