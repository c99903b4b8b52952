// Captions that are never cut off: they shrink a little, then wrap, then shrink on.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include "OrvikCode/widgetry/colour.h"

namespace parts {

// Sets how a Kivy label draws its text, before it draws it. The label's own properties stay as they were set.
void fit_caption(pybind11::handle label, const Colour& colour, double room_x, double room_y);

}  // namespace parts
