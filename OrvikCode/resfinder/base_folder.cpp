/*
 * Works out the folder that holds the assets. candidates lists possible places for a frozen
 * bundle, a macOS app, iOS, an AppImage and a plain checkout, without checking that they exist;
 * base_folder then walks the list and takes the first that fits. PACKAGE_NAME and APP_NAME are
 * read from the module, so they must be set before either function is called.
 */
#include <dlfcn.h>

#include <cstdlib>
#include <string>

#include "OrvikCode/resfinder/resfinder.h"

namespace resfinder {
namespace {

// Any one of these inside a folder is enough for the second pass of base_folder to accept it.
constexpr const char* asset_folders[] = {"fonts",   "images", "cards",  "avatars",
                                         "bgmusic", "sound",  "locales"};

// `__file__` is not set yet while a native module loads.
py::object module_folder() {
    Dl_info info{};
    // dladdr names the shared library that contains the given address, and the address of this
    // function lies in this very module.
    dladdr(reinterpret_cast<const void*>(&module_folder), &info);
    return resolved(to_path(kit::from("os", "fsdecode")(py::bytes(info.dli_fname)))).attr("parent");
}

bool is_folder(const py::object& path) { return path.attr("is_dir")().cast<bool>(); }

// The program's folder in a macOS bundle: the part of `folder` up to "MacOS"; None elsewhere.
py::object macos_folder(const py::object& folder) {
    // For /Applications/X.app/Contents/MacOS/bin this gives /Applications/X.app/Contents/MacOS;
    // the first part with that name ends the walk.
    py::list parts;
    for (const py::handle part : folder.attr("parts")) {
        parts.append(part);
        if (part.equal(py::str("MacOS"))) return kit::from("pathlib", "Path")(*py::tuple(parts));
    }
    return py::none();
}

}  // namespace

py::object to_path(const py::object& value) { return kit::from("pathlib", "Path")(value); }
py::object resolved(const py::object& path) { return path.attr("resolve")(); }

py::object bundle_folder() {
    // PyInstaller sets _MEIPASS in a frozen program; elsewhere it is missing and the default
    // applies.
    const py::object folder = py::getattr(py::module_::import("sys"), "_MEIPASS", py::none());
    return py::bool_(folder) ? to_path(folder) : py::none();
}

py::object executable_folder() {
    return resolved(to_path(py::module_::import("sys").attr("executable"))).attr("parent");
}

bool on_ios() { return py::module_::import("sys").attr("platform").cast<std::string>() == "ios"; }

bool is_named(const py::object& path, const py::object& name) {
    const py::object own = path.attr("name");
    return own.equal(name);
}

py::list candidates() {
    const py::object package = global("PACKAGE_NAME");
    py::list found;
    // The deepest place goes first, so a package folder inside _internal is preferred to the
    // folder around it.
    const auto bundle_at = [&](const py::object& folder) {
        found.append(below(folder, "_internal", package));
        found.append(below(folder, "_internal"));
        found.append(below(folder, package));
        found.append(folder);
    };

    if (const py::object bundle = bundle_folder(); !bundle.is_none()) bundle_at(bundle);

    const py::object program = executable_folder();
    bundle_at(program);

    if (const py::object macos = macos_folder(program); !macos.is_none()) {
        // Beside Contents/MacOS lies Contents/Resources. If the program sits directly in MacOS,
        // the first three entries below repeat those of bundle_at(program), and the repeats are
        // dropped at the end.
        const py::object resources = below(macos.attr("parent"), "Resources");
        found.append(below(macos, "_internal", package));
        found.append(below(macos, "_internal"));
        found.append(below(macos, package));
        found.append(below(resources, package));
        found.append(below(resources, "_internal", package));
        found.append(below(resources, "_internal"));
        found.append(resources);
    }

    if (on_ios()) {
        for (const py::handle entry : py::list(py::module_::import("sys").attr("path"))) {
            py::object path;
            // sys.path may hold entries that pathlib does not accept; one of those is passed over
            // and does not end the search.
            try {
                path = to_path(py::reinterpret_borrow<py::object>(entry));
            } catch (const py::error_already_set&) {
                continue;
            }
            if (is_named(path, py::str("site-packages"))) {
                found.append(below(path, package));
                found.append(path);
            }
            if (is_named(path, package)) found.append(path);
        }
        // A fixed place below the program, added whether or not sys.path mentions it. The Python
        // version is part of the path and has to match the Python that is shipped.
        const py::object site = below(program, "lib", "python3.11", "site-packages");
        found.append(below(site, package));
        found.append(site);
    }

    const py::object own = module_folder();
    found.append(own);
    found.append(below(own, package));

    found.append(kit::from("pathlib", "Path").attr("cwd")());

    // The AppImage runtime puts the path of the image file here. The places below lie beside that
    // file, not inside the mounted image: for /home/me/game.AppImage and the name calvora, the
    // first is in /home/me/usr/lib/calvora.
    if (const char* image = std::getenv("APPIMAGE"); image && *image) {
        const py::object folder =
            resolved(to_path(kit::from("os", "fsdecode")(py::bytes(image)))).attr("parent");
        const py::object installed = below(folder, "usr", "lib", global("APP_NAME"));
        found.append(below(installed, "_internal", package));
        found.append(below(installed, "_internal"));
        found.append(installed);
        found.append(folder);
    }

    // Each one once, at its first place.
    return py::list(kit::from("builtins", "dict").attr("fromkeys")(found));
}

// Goes through the candidates twice. A package folder anywhere in the list beats a mere asset
// folder, even one that stands earlier, and the module's own folder is the last resort.
py::object base_folder() {
    const py::object package = global("PACKAGE_NAME");
    for (const py::handle item : candidates()) {
        const auto folder = py::reinterpret_borrow<py::object>(item);
        // Looking inside comes before looking at the folder's own name, so of two nested package
        // folders the inner one is chosen.
        if (const py::object inside = below(folder, package); is_folder(inside)) return resolved(inside);
        if (is_named(folder, package) && is_folder(folder)) return resolved(folder);
    }
    for (const py::handle item : candidates()) {
        const auto folder = py::reinterpret_borrow<py::object>(item);
        for (const char* assets : asset_folders)
            if (below(folder, assets).attr("exists")().cast<bool>()) return resolved(folder);
    }
    return module_folder();
}

}  // namespace resfinder
