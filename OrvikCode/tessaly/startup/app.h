#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// AmbrelApp, the Kivy application: its window, its screens and its life.
pybind11::object make_app_class();

// keys.cpp: Esc closes the dialog on top, and nothing else.
void keep_escape_from_ending();

// life.cpp
void on_start();
bool on_pause();
bool on_resume();
void on_stop();

}  // namespace tessaly
