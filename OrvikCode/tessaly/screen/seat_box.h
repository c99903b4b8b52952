#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// A Kivy box on a quiet plate, which lights up while `is_on_turn` is true. The plate is as high as the
// picture `avatar` that stands in the box.
const pybind11::object& SeatBox();

}  // namespace tessaly
