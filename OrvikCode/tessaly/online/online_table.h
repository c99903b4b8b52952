// The user's seat at an online table: taking it, and giving it up.
#pragma once

#include <pybind11/pybind11.h>

#include <optional>

#include "OrvikCode/tessaly/state/table_seats.h"

namespace tessaly {

namespace py = pybind11;

// Sits down at the table; as a host at a new one, to which the friends in `together_list` (user id to
// nickname) are invited. Waits for the server's answer; any thread.
void on_enter_table(const py::object& table_id, bool is_host = false,
                    const py::object& together_list = py::none());

// Tells the server, if there is a table to leave, and closes the table's channel.
void give_up_seat();

// Back to the single-player table, whether or not the user still has a seat. UI thread only.
void on_leave_table();

// What the friends panel does: opens a table with the chosen friends, or asks to join one. UI thread only.
// Python finds both on GameScreen.
void create_table_callback(const py::object& together_list);
void join_table_callback(const py::object& table_id);

// The player who sits there, 0 being the local one; nothing while the user has no seat.
std::optional<int> seat_no_to_player_no(const SeatNo& seat_no);

}  // namespace tessaly
