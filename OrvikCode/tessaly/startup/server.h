// Questions to the game server at the start.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

// Lets all connections trust certifi's certificates, unless the environment names others.
void ensure_ca_bundle();

// The version text, or none when it cannot be had.
pybind11::object fetch_server_version(const std::string& url);

// What the first table says when the server did not answer at the start.
void tell_offline();

// Tells the user about a version other than the running one.
void version_message(const std::string& server_version);

}  // namespace tessaly
