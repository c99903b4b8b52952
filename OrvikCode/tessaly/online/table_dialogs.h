// What the players of an online table ask and tell one another. All of it on the UI thread.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

namespace py = pybind11;

// Asks whether to join the table of a player who invites the user. Closes by itself after a minute.
void on_table_invite_popup(const py::object& host_id, const py::object& host_name,
                           const py::object& table_id);

// Asks whether somebody may join the user's own table. Closes by itself after half a minute.
void on_join_request_popup(const py::object& request_id, const py::object& requester_nickname);

// A short notice to the other players at the table.
void open_chat_popup();

// Lets the table's host choose a player whose notices are not shown any more.
void open_mute_popup();

// Puts the four on the module; for add_online().
void add_table_dialogs(py::module_& module);

}  // namespace tessaly
