// Loading the module is the whole start-up of the application.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/rules_log.h"

// Set by the host before the import: run the application, do not only set it up.
extern "C" __attribute__((visibility("default"))) int tessaly_is_main;
int tessaly_is_main = 0;

PYBIND11_MODULE(tessaly, module) {
    using namespace tessaly;
    module.doc() = "The card game Tessaly.";
    module.attr("__name__") = tessaly_is_main ? "__main__" : "OrvikCode.tessaly";
    // The import ends only when the application does; whoever asks for the module until then gets it here.
    py::module_::import("sys").attr("modules")["OrvikCode.tessaly"] = module;

    add_globals(module);
    add_round_globals(module);
    set_toolkit_environment();
    apply_style();
    check_audio_device();
    find_assets();
    prepare_local_files(module);
    begin_log(module);
    register_fonts();
    read_platform();
    identify_installation();
    detect_device();
    set_up_game_params();
    take_public_names(module, "OrvikCode.widgetry");
    take_public_names(module, "OrvikCode.rulecraft");
    kit::log_rules();
    log_audio_providers();
    find_asset_files();
    load_settings();
    connect_services(module);
    set_gui_language(language, true);
    set_sizes();
    add_common(module);
    add_rooms(module);
    follow_window_size(module);
    wire_sign_in(module);

    if (tessaly_is_main) run_application(module);
}
