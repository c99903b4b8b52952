// The steps of the start-up, in the order in which module.cpp takes them.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

namespace py = pybind11;

// environment.cpp: before Kivy is loaded, and what it needs
void set_toolkit_environment();
void apply_style();
void check_audio_device();
void find_assets();
void prepare_local_files(py::module_& module);
void begin_log(py::module_& module);
void register_fonts();
void take_public_names(py::module_& module, const char* from);
void log_audio_providers();
void find_asset_files();

// installation.cpp
void read_platform();
void identify_installation();

// device.cpp
void detect_device();
void set_sizes();
void follow_window_size(py::module_& module);

// game_params.cpp
void set_up_game_params();

// settings.cpp
void load_settings();

// server.cpp
void connect_services(py::module_& module);

// sign_in.cpp
void wire_sign_in(py::module_& module);

// rooms.cpp
void add_rooms(py::module_& module);

// app.cpp
void run_application(py::module_& module);

}  // namespace tessaly
