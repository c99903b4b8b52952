// The panels that lie over a table: the friends and the leaderboard.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// Shows the panel on top of the current table. Another one of its kind there gives way.
void lay_over_table(const pybind11::object& panel);

// Takes away the panels and closes the dialogs, but for those that wait for an answer.
void clear_tables();

}  // namespace tessaly
