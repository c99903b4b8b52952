// Captions that are never cut off: they keep their size while one line fits, then shrink a little, then wrap,
// then shrink on.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include "OrvikCode/widgetry/colour.h"

namespace parts {

// Sets how a Kivy label draws its text on a plate of this size, before it draws it. The label's own
// properties stay as they were set.
void fit_caption(pybind11::handle label, const Colour& colour, double width, double height);

// The same for a label whose text must stay on one line: it shrinks a little, and may be shortened after
// that.
void fit_line(pybind11::handle label);

}  // namespace parts
