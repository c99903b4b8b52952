// The tour of the single-player table.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

namespace py = pybind11;

// Begins half a second later. `overlay` is the application's TourOverlay, `screen` a SinglePlayerScreen.
void start_single_player_tour(const py::object& overlay, const py::object& screen,
                              const std::string& language);

// When another table takes this one's place.
void end_single_player_tour();

// The rectangle of the window around all of these widgets, with a margin; None when there is none.
py::object group_window_rect(const py::iterable& widgets, double pad);

}  // namespace tessaly
