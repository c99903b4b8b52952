/*
 * Publishes the start-up functions and the two Kivy classes in the Python module, where callers
 * look them up by name. It has to run before run_application, which takes AmbrelApp from the
 * module.
 */
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/account_records.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/startup/app.h"
#include "OrvikCode/tessaly/startup/server.h"
#include "OrvikCode/tessaly/startup/splash.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;

void add_startup(py::module_& module) {
    // Defaults given here, such as a timeout of 3, serve Python callers; a C++ call does not see
    // them.
    module.def("is_connected", &is_connected, "timeout"_a = 3);
    module.def("ensure_ca_bundle", &ensure_ca_bundle);
    module.def("fetch_server_version", &fetch_server_version, "url"_a);
    module.def("version_message", &version_message, "server_version"_a);
    module.def("set_game_parameters", &set_game_parameters, "apiclient"_a);
    module.def("update_local_params", &update_local_params, "profile_data"_a, "api_client"_a);
    module.def("update_local_records", &update_local_records, "profile_data"_a);
    module.def("detect_default_language", &detect_default_language);
    module.def("set_gui_language", &set_gui_language, "to_language"_a, "is_initialization"_a = false);
    module.attr("check_ad_reward") = check_ad_reward;
    // The classes are built during this call, so the Kivy modules they derive from are imported
    // now.
    module.attr("SplashScreen") = make_splash_class();
    module.attr("AmbrelApp") = make_app_class();
}

}  // namespace tessaly
