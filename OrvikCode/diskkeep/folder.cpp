#include <cstdlib>

#include "OrvikCode/diskkeep/diskkeep.h"
#include "kit/kivy.h"

namespace diskkeep {
namespace {

std::string variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// Where the platform wants an application's data.
std::string user_data_folder() {
    // The Android runtime tells the folder that belongs to the application alone.
    if (const std::string own = variable("ANDROID_PRIVATE"); !own.empty()) return own;

    const auto home = [](const char* folder) {
        return kit::from("os.path", "expanduser")(folder).cast<std::string>();
    };
    const auto platform = py::module_::import("sys").attr("platform").cast<std::string>();
    if (platform == "darwin" || platform == "ios") return home("~/Library/Application Support");
    // A relative folder there is to be ignored.
    if (const std::string data = variable("XDG_DATA_HOME"); data.starts_with('/')) return data;
    return home("~/.local/share");
}

std::string application = "Tessaly";

}  // namespace

std::string ensure_dir(const std::string& app_name) {
    if (!app_name.empty()) application = app_name;
    const std::string folder = user_data_folder() + "/" + application;
    kit::from("os", "makedirs")(folder, "mode"_a = 0700, "exist_ok"_a = true);
    return folder;
}

std::string path_of(const std::string& file) { return ensure_dir() + "/" + file; }

}  // namespace diskkeep
