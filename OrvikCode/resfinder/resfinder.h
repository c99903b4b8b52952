// Where the assets are: the base folder in every layout the game ships in, and the way to a single file.
#pragma once

#include "kit/kivy.h"
#include "kit/module_names.h"

namespace resfinder {

namespace py = pybind11;
using namespace pybind11::literals;

using kit::global;

py::object to_path(const py::object& value);
py::object resolved(const py::object& path);
bool is_named(const py::object& path, const py::object& name);

// `path` with the given folders below it.
template <class... Names>
py::object below(const py::object& path, const Names&... names) {
    return path.attr("joinpath")(names...);
}

// The folders that may be or hold the asset folder, the likeliest first.
py::list candidates();
py::object base_folder();

// The folder into which a frozen bundle was unpacked; None when there is none.
py::object bundle_folder();
py::object executable_folder();
bool on_ios();

py::object to_posix_text(const py::object& path);
py::object normalize(const py::object& path);
py::object join(const py::args& parts);
py::object must_find(const py::object& path);
void register_with_kivy(const py::object& app_name, const py::object& extra_paths);

}  // namespace resfinder
