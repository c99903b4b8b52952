/*
 * Sets up the Python module of the asset finder. The constants become module attributes because
 * the C++ functions read them back by name at run time, which makes the order here matter: names
 * first, base folder last. Importing Kivy's resource search is part of loading, so without Kivy
 * the module does not load.
 */
#include "OrvikCode/resfinder/resfinder.h"

PYBIND11_MODULE(resfinder, m) {
    using namespace resfinder;
    kit::remember_module(m);
    m.doc() = "Finds the game's assets.";

    const py::object compile = kit::from("re", "compile");
    const py::module_ builtins = py::module_::import("builtins");
    m.attr("PACKAGE_NAME") = "OrvikCode";
    // The starting value; init_kivy_resources replaces it with the lower-case name it is given.
    m.attr("APP_NAME") = "calvora";
    py::list folders;
    for (const char* folder :
         {"OrvikCode", "fonts", "images", "cards", "avatars", "bgmusic", "sound", "locales", "data", "logs"})
        folders.append(folder);
    m.attr("_SUBDIRS") = folders;
    m.attr("MOUNT_RE") = compile(R"(^/tmp/\.mount_[^/]+)");
    m.attr("WIN_DRIVE_RE") = compile(R"(^[A-Za-z]:[\\/])");
    m.attr("Path_Like") =
        kit::from("typing", "Union")[py::make_tuple(builtins.attr("str"), kit::from("os", "PathLike"),
                                                    builtins.attr("bytes"), builtins.attr("bytearray"))];
    m.attr("resource_find") = py::module_::import("kivy.resources").attr("resource_find");

    m.def("_candidates", &candidates);
    m.def("get_base_dir", &base_folder);
    m.def("_to_posix_str", &to_posix_text, "p"_a);
    m.def("_normalize", &normalize, "rel_or_abs"_a);
    m.def("join", &join);
    m.def("must_find", &must_find, "relpath"_a);
    m.def("init_kivy_resources", &register_with_kivy, "app_name"_a = py::none(),
          "extra_paths"_a = py::none());

    // Has to stay after the names above, which the search reads. It is worked out once here, while
    // get_base_dir searches again at each call.
    m.attr("_BASE") = base_folder();
}
