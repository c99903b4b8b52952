// Where the channels to the game server hand in their events; each on a thread of its own.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// "connected", "disconnected", or at last "refused".
void on_table_ws_status(const pybind11::object& status);
void on_ws_status(const pybind11::object& status);
void on_table_ws_event(const pybind11::object& event);  // of the table where the user sits
void on_ws_event(const pybind11::object& event);        // for the user alone
void on_ws_kicked();                                    // the user signed in elsewhere
void on_sign_in_lost();                                 // the server accepts or renews it no more

}  // namespace tessaly
