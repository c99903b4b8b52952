#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace tessaly {

// Scheme and host, for the log; the rest of an address may hold a secret.
std::string site_of(const std::string& url);

// The environment for a program of the system: without what this application's own libraries need.
pybind11::dict clean_env_for_external_gui();

}  // namespace tessaly
