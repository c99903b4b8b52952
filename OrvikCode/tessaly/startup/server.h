// Questions to the game server at the start.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

// The version text, or none when it cannot be had.
pybind11::object fetch_server_version(const std::string& url);

// Tells the user about a version other than the running one.
void version_message(const std::string& server_version);

}  // namespace tessaly
