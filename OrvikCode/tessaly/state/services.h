// The game server and the objects that talk to it.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "kit/kept.h"

namespace tessaly {

namespace py = pybind11;

inline std::string SITE_BASE_URL;  // no "/" at its end
inline std::string API_BASE_URL, APP_VERSION_URL;

inline bool isConnected = false;        // the answer at start-up
bool is_connected(double timeout = 3);  // the answer now; lets other threads run while it waits

// The first line on a new table's status line: the first when it is not empty, else the second.
inline std::string app_version_msg, exp_award_msg;

inline py::object& token_manager = kit::kept();
inline py::object& api_client = kit::kept();
inline py::object& ws_mgr = kit::kept();    // presence channel
inline py::object& table_ws = kit::kept();  // channel of the table the user sits at, or none
inline bool is_table_connected = true;      // until that channel says otherwise
inline py::object& mobile_oauth = kit::kept();
inline py::object& apple_oauth = kit::kept();

}  // namespace tessaly
