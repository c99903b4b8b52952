/*
 * Prepares the surroundings of the game: Kivy's environment variables, local files, log, fonts and
 * asset paths, with the results left in globals and on the Python module. The order of the steps
 * matters. The environment variables must be set before Kivy is first imported, since Kivy reads
 * them at import. prepare_local_files must fill LOG_FILE before begin_log empties that file, and
 * begin_log must set APP_VERSION before the installation record is compared with it.
 */
#include <cstdlib>
#include <string_view>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/log.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

// Through Python's own environment: it was copied when the interpreter started.
void set_toolkit_environment() {
    const char* level = DEBUG ? "debug" : "warning";
    const py::object environment = from("os", "environ");
    // Kivy 2.1 knows the level under its second name only.
    environment.attr("update")("KIVY_LOG_LEVEL"_a = level, "KCFG_KIVY_LOG_LEVEL"_a = level,
                               "KIVY_NO_FILELOG"_a = "1", "KIVY_NO_CONSOLELOG"_a = "1",
                               "KIVY_IMAGE"_a = "sdl2");
    // Kivy's own first choice on Debian has no way out to the loudspeakers.
    environment.attr("setdefault")("KIVY_AUDIO", "sdl2");
}

void apply_style() { from("OrvikCode.styleprime", "apply")(); }

void check_audio_device() {
    const char* driver = std::getenv("SDL_AUDIODRIVER");
    // True for exactly "dummy". getenv gives null for an unset variable, and a string_view must
    // not be built from null, so the pointer is tested first.
    NO_AUDIO_DRIVER = driver && std::string_view(driver) == "dummy";
}

void find_assets() { from("OrvikCode.resfinder", "init_kivy_resources")(APP_NAME); }

void prepare_local_files(py::module_& module) {
    constexpr const char* names[] = {
        "ensure_dir",        "setup_file_logging", "save_params",     "load_params",
        "save_install_meta", "load_install_meta",  "save_game_state", "load_game_state",
        "params_path",       "log_file_path",      "meta_data_path",  "player_record_path",
    };
    for (const char* name : names) module.attr(name) = from("OrvikCode.diskkeep", name);

    module.attr("ensure_dir")(APP_NAME);
    module.attr("setup_file_logging")();
    // Both paths are kept as C++ strings for later steps: empty_the_log works on the first, the
    // player records on the second.
    LOG_FILE = module.attr("log_file_path")().cast<std::string>();
    PLAYER_RECORD_PATH = module.attr("player_record_path")().cast<std::string>();
}

namespace {

bool is_file(const std::string& path) { return from("os.path", "isfile")(path).cast<bool>(); }

// The handler of the log appends, so that it goes on after the line written here.
void empty_the_log() {
    // A log that does not exist yet is not created here.
    if (!is_file(LOG_FILE)) return;
    // Mode "w" cuts the file to nothing on opening. The explicit close writes the line out at
    // once, before the logging handler adds its own.
    const py::object file = from("builtins", "open")(LOG_FILE, "w", "encoding"_a = "utf-8");
    file.attr("write")("--- Starting the game GUI ---\n");
    file.attr("close")();
}

std::string read_version() {
    const std::string path = must_find("data/VERSION");
    if (!is_file(path)) return "1.1";
    // strip takes off the newline at the end of the file, which would otherwise go into the banner
    // and the stored installation record.
    return from("pathlib", "Path")(path)
        .attr("read_text")("encoding"_a = "utf-8")
        .attr("strip")()
        .cast<std::string>();
}

}  // namespace

void log_banner(const std::string& text) {
    // The text is passed as an argument to "%s", so a percent sign in it, for example in a path,
    // is not read as a format.
    from("logging", "getLogger")().attr("info")("%s", "==== " + text + " ====");
}

void begin_log(py::module_& module) {
    kit::guarded("Emptying the log", empty_the_log);
    APP_VERSION = read_version();
    module.attr("logger") = from("logging", "getLogger")();
    log_banner("Tessaly v" + APP_VERSION + " starting...");
    log_banner("Assets base resolved to: " +
               py::str(from("OrvikCode.resfinder", "_BASE")).cast<std::string>());
}

// Under Kivy's default name, so that Chinese shows in every widget.
void register_fonts() {
    font_regular = must_find("fonts/NotoSansSC-Regular.ttf");
    font_bold = must_find("fonts/NotoSansSC-Bold.ttf");
    // The regular file also serves italic and the bold file bold italic, so these styles find the
    // Chinese glyphs too.
    from("kivy.core.text", "LabelBase")
        .attr("register")("name"_a = "Roboto", "fn_regular"_a = font_regular, "fn_italic"_a = font_regular,
                          "fn_bold"_a = font_bold, "fn_bolditalic"_a = font_bold);
}

void take_public_names(py::module_& module, const char* from_module) {
    // Copies whatever the other module holds without a leading underscore, including names it has
    // itself imported; its __all__ is not consulted. An attribute of the same name on the target
    // is overwritten, so the order of several calls decides which value stays.
    for (const auto& [name, value] : py::module_::import(from_module).attr("__dict__").cast<py::dict>()) {
        if (!name.cast<std::string>().starts_with('_')) py::setattr(module, name, value);
    }
}

void log_audio_providers() {
    // Importing kivy.core.audio registers the providers, so the list is filled by the time it is
    // printed.
    const py::object loader = from("kivy.core.audio", "SoundLoader");
    kit::log_info("==== Audio providers: " + py::str(loader.attr("_classes")).cast<std::string>() + " ====");
}

void find_asset_files() {
    const auto folder = [](const char* name) {
        return py::str(from("OrvikCode.resfinder", "join")(name)).cast<std::string>();
    };
    card_path = folder("cards");
    img_path = folder("images");
    avatar_path = folder("avatars");
    sound_path = folder("sound");
    bgmusic_path = folder("bgmusic");
    language_file = must_find("locales/language.json");
    language_file_eng = must_find("locales/language_eng.json");
    language_file_chn = must_find("locales/language_chn.json");
    // The pictures are looked up below img_path, which therefore has to be set above.
    icon_file = must_find(img_path + "/icon_l.png");
    EMPTY_IMAGE = must_find(img_path + "/empty.png");
    CARD_BACK = must_find(img_path + "/cardback.png");
}

}  // namespace tessaly
