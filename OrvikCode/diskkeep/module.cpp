/*
 * Binds fixed file names to the storage functions and offers the result to Python, so callers pick
 * a function and do not pass a file name. The path, load and save functions of a file share one
 * constant, which keeps them on the same file. Paths are worked out by path_of at each call, not
 * when the module loads.
 */
#include "OrvikCode/diskkeep/diskkeep.h"

using namespace diskkeep;

namespace {

constexpr auto settings = "settings.json";
constexpr auto install = "install.json";
constexpr auto game = "saved_game.json";
constexpr auto records = "player_records.dat";
constexpr auto log_file = "tessaly.log";

}  // namespace

PYBIND11_MODULE(diskkeep, m) {
    m.doc() = "The application's files on this device.";

    m.def("ensure_dir", &ensure_dir, "app_name"_a = "");
    m.def("setup_file_logging", [] { log_to(path_of(log_file)); });

    m.def("params_path", [] { return path_of(settings); });
    m.def("meta_data_path", [] { return path_of(install); });
    m.def("player_record_path", [] { return path_of(records); });
    m.def("log_file_path", [] { return path_of(log_file); });

    m.def("load_params", [] { return load_record(settings); });
    m.def(
        "save_params", [](const py::object& params) { return save_record(settings, params); }, "params"_a);
    m.def("load_install_meta", [] { return load_record(install); });
    m.def(
        "save_install_meta", [](const py::object& meta) { return save_record(install, meta); },
        "install_meta"_a);
    m.def(
        "save_game_state", [](const py::object& state) { return save_record(game, state); }, "game_state"_a);
    m.def("load_game_state", []() -> py::object {
        py::object state = load_record(game);
        // An empty dict is falsy, so a missing, unreadable or empty saved game comes back as None,
        // while load_params and load_install_meta hand out the empty dict itself.
        return py::bool_(state) ? state : py::none();
    });
}
