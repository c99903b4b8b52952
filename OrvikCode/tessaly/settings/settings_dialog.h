#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

namespace py = pybind11;

void open_settings_popup(const py::object& instance);

// What the dialog's buttons do. `dialog` is its popup, which carries the controls by their names:
// name_input, music_toggle_switch, sound_effect_toggle_switch.
void choose_music(const py::object& dialog);
void default_settings(const py::object& dialog);
void apply_settings(const py::object& dialog);
void privacy_settings(const py::object& dialog);

}  // namespace tessaly
