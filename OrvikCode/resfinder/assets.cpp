/*
 * Turns the name of an asset into a path and tells Kivy where to look. must_find first normalizes
 * the name, then tries Kivy's own search, the base folder, its parent and, on iOS, site-packages,
 * and raises FileNotFoundError if all fail. The base folder comes from the module attribute _BASE,
 * which has to be set before join, must_find or register_with_kivy runs.
 */
#include "OrvikCode/resfinder/resfinder.h"

namespace resfinder {
namespace {

bool begins_with(const py::object& text, const char* start) {
    return text.attr("startswith")(start).cast<bool>();
}

bool exists(const py::object& path) { return path.attr("exists")().cast<bool>(); }

// Used for the error text of must_find, so a folder that cannot be listed gives a placeholder and
// does not hide the real error.
py::object entries_of(const py::object& folder) {
    try {
        return py::str(", ").attr("join")(
            kit::from("builtins", "sorted")(kit::from("os", "listdir")(folder)));
    } catch (const py::error_already_set&) {
        return py::str("<unreadable>");
    }
}

}  // namespace

py::object to_posix_text(const py::object& path) {
    py::object text = kit::from("os", "fspath")(path);
    // With surrogateescape, bytes that are not UTF-8 survive the decoding and can be turned back
    // into the same file name.
    if (py::isinstance<py::bytes>(text)) text = text.attr("decode")("utf-8", "surrogateescape");
    // Backslashes are replaced first, so that doubled ones are merged too: images\\cards//x.png
    // becomes images/cards/x.png.
    return kit::from("re", "sub")("/{2,}", "/", text.attr("replace")("\\", "/")).attr("strip")();
}

py::object normalize(const py::object& path) {
    // Must come before to_posix_text, which would shorten the "//" of a web address to one slash.
    if (py::isinstance<py::str>(path) && begins_with(path, "http")) return path;
    py::object text = to_posix_text(path);
    if (!begins_with(text, "/") && global("WIN_DRIVE_RE").attr("match")(text).is_none()) return text;

    const py::list segments = text.attr("split")("/");
    const py::object package = global("PACKAGE_NAME");
    // An absolute path is cut after the first segment named like the package:
    // /opt/OrvikCode/images/a.png becomes images/a.png. Without such a segment it loses just its
    // leading slashes, so /opt/a.png becomes opt/a.png.
    if (segments.contains(package)) {
        const auto at = segments.attr("index")(package).cast<py::ssize_t>() + 1;
        const auto end = static_cast<py::ssize_t>(segments.size());
        text = py::str("/").attr("join")(segments[py::slice(at, end, 1)]);
    }
    return text.attr("lstrip")("/");
}

py::object join(const py::args& parts) { return resolved(global("_BASE").attr("joinpath")(*parts)); }

py::object must_find(const py::object& asked) {
    py::object name = normalize(asked);
    if (begins_with(name, "http")) return name;
    const py::object path = to_path(name);
    if (path.attr("is_absolute")().cast<bool>() && exists(path)) return py::str(path);

    // Kivy is asked for the name as the caller gave it, not the normalized one. An empty answer
    // leads on to the folders below.
    const py::object registered = global("resource_find")(py::str(asked));
    if (py::bool_(registered)) return registered;

    const py::object base = global("_BASE");
    const py::object in_base = resolved(below(base, path));
    if (exists(in_base)) return py::str(in_base);
    const py::object beside_base = resolved(below(base.attr("parent"), path));
    if (exists(beside_base)) return py::str(beside_base);

    if (on_ios()) {
        for (const py::handle entry : py::list(py::module_::import("sys").attr("path"))) {
            const py::object site = to_path(py::str(entry));
            if (!is_named(site, py::str("site-packages"))) continue;
            const py::object installed = resolved(below(site, global("PACKAGE_NAME"), path));
            if (exists(installed)) return py::str(installed);
        }
    }

    // Listing the folder where the file was expected makes a misspelt name easy to spot in the
    // message.
    const py::object folder = in_base.attr("parent");
    const py::object message = py::str("Asset not found: {}\nAlso tried: {}\nDirectory contents of {}:\n{}")
                                   .format(in_base, beside_base, folder, entries_of(folder));
    // error_already_set takes over the pending Python error, so it has to be set before the throw.
    PyErr_SetObject(PyExc_FileNotFoundError, message.ptr());
    throw py::error_already_set();
}

void register_with_kivy(const py::object& app_name, const py::object& extra_paths) {
    // This changes what later calls of candidates and base_folder look for; _BASE was worked out
    // at load and stays.
    if (py::bool_(app_name)) global("__dict__")["APP_NAME"] = app_name.attr("lower")();
    py::object add;
    try {
        add = py::module_::import("kivy.resources").attr("resource_add_path");
    } catch (const py::error_already_set&) {
        return;
    }
    const auto put = [&](const py::object& path) { add(py::str(path)); };

    const py::object base = global("_BASE");
    put(base);
    // Folders are handed to Kivy without a check that they exist, here as well as below.
    for (const py::handle folder : global("_SUBDIRS")) put(below(base, folder));
    if (const py::object bundle = bundle_folder(); !bundle.is_none()) {
        put(bundle);
        put(below(bundle, "_internal"));
        put(below(bundle, "_internal", global("PACKAGE_NAME")));
    }
    put(executable_folder());
    if (py::bool_(extra_paths))
        for (const py::handle path : extra_paths) put(to_path(py::reinterpret_borrow<py::object>(path)));
}

}  // namespace resfinder
