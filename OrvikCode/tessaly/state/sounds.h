// The music and the sound effects: Kivy sounds, none until loaded or when they cannot be.
#pragma once

#include <pybind11/pybind11.h>

#include "kit/kept.h"

namespace tessaly {

namespace py = pybind11;

inline py::object& bg_music = kit::kept();
inline py::object& sound_deal_cards = kit::kept();
inline py::object& sound_call = kit::kept();
inline py::object& sound_anti_call = kit::kept();
inline py::object& sound_won = kit::kept();
inline py::object& sound_lost = kit::kept();
inline py::object& sound_level_up = kit::kept();
inline py::object& sound_tractor = kit::kept();
inline py::object& sound_flush = kit::kept();
inline py::object& sound_play_card = kit::kept();

// Plays an effect, if effects are on.
void play_sound(const py::object& sound);
void stop_sound(const py::object& sound);

// The deal sounds on and on until it is stopped.
void start_deal_sound();
void stop_deal_sound();

// Loads `music_file` and plays it, if music is on.
void load_music();

}  // namespace tessaly
