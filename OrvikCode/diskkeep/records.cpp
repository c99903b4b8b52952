/*
 * Keeps Python dicts as JSON files. Loading gives an empty dict when there is no usable file, and
 * a file whose content is not a JSON map is renamed, so a later save cannot overwrite it. Both
 * directions run inside kit::guarded, which turns an exception into a false result.
 */
#include "OrvikCode/diskkeep/diskkeep.h"
#include "kit/files.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace diskkeep {
namespace {

bool exists(const std::string& path) { return kit::from("os.path", "lexists")(path).cast<bool>(); }

void set_aside(const std::string& path) {
    std::string aside = path + ".broken";
    // The first free name wins: x.json.broken, then x.json.broken2, then x.json.broken3, so
    // earlier kept files are not replaced.
    for (int n = 2; exists(aside); ++n) aside = path + ".broken" + std::to_string(n);
    kit::from("os", "rename")(path, aside);
    kit::log_warning("Kept the unreadable file as " + aside);
}

}  // namespace

py::dict load_record(const std::string& file) {
    py::dict record;
    kit::guarded("Reading a local record", [&] {
        const std::string path = path_of(file);
        if (!exists(path)) {
            kit::log_info("No local record yet: " + path);
            return;
        }
        const py::bytes text(kit::read_before_saving(path));
        // This inner guard covers parsing alone. If reading the file fails, the outer guard ends
        // the load and the file keeps its name.
        const bool sound = kit::guarded(path.c_str(), [&] {
            const py::object content = kit::from("json", "loads")(text);
            if (!py::isinstance<py::dict>(content)) throw py::type_error("not a record");
            record = content;
        });
        if (!sound) set_aside(path);
    });
    return record;
}

bool save_record(const std::string& file, const py::object& record) {
    return kit::guarded("Saving a local record", [&] {
        if (!py::isinstance<py::dict>(record)) throw py::type_error("a record is a map");
        // Paths, among others, are kept as their text.
        const py::object text =
            kit::from("json", "dumps")(record, "default"_a = kit::from("builtins", "str"), "indent"_a = 1);
        // The text is complete before the file is touched, so a record that cannot be turned into
        // JSON, such as one that contains itself, leaves the old file as it was.
        const std::string path = path_of(file);
        kit::check_seen(path);
        kit::write_file(path, text.cast<std::string>());
    });
}

}  // namespace diskkeep
