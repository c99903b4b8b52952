// What the application keeps on this device: settings, install metadata, the saved game and the log.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

namespace diskkeep {

namespace py = pybind11;
using namespace pybind11::literals;

// The application's own folder, made when it is missing. A name, once given, holds for later calls too.
std::string ensure_dir(const std::string& app_name = "");

// The path of a file in that folder.
std::string path_of(const std::string& file);

// A record is a map kept as JSON. Nothing here throws. A file whose content is broken is set aside under
// another name; one that can't be opened stays as it is until it can. A record that can't be written leaves
// the earlier one in place.
py::dict load_record(const std::string& file);
bool save_record(const std::string& file, const py::object& record);

// Records of level info and above, of every logger, are appended to the file from now on.
void log_to(const std::string& path);

}  // namespace diskkeep
