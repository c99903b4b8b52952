#pragma once

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// Each a caption over a tile that shows something.
py::object called_box(const Table& table);
py::object trump_box(const Table& table);
py::object score_box(const Table& table);

}  // namespace tessaly
